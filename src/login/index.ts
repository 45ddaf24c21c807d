import type { Controller } from '../app/controllers'
import { DashboardCntrlr } from './DashboardCntrlr'
import { dbManagersAndTimeMachine } from './demo/dbManagersAndTimeMachine'
import { DemoLoginCntrlr } from './demo/DemoLoginCntrlr'
import { employeeCntrl } from './employees/employeeCntrl'
import { employeeDataSvc } from './employees/employeeDataSvc'
import { employeesServerApis } from './employees/employeesServerApis'
import { LoginCntrlr } from './LoginCntrlr'
import { loginServerApis } from './loginServerApis'
import { NotesCntrlr } from './notes/NotesCntrlr'
import { notesDataSvc } from './notes/notesDataSvc'
import { rememberedLogins } from './rememberedLogins'
import { shell } from './shell'
import { supportCntlr } from './support/supportCntlr'

export const services = { employeeDataSvc, employeesServerApis, loginServerApis, notesDataSvc, rememberedLogins, shell }

export const controllers: Record<string, Controller> = {
  DashboardCntrlr,
  DemoLoginCntrlr,
  LoginCntrlr,
  NotesCntrlr,
  dbManagersAndTimeMachine,
  employeeCntrl,
  supportCntlr
}
