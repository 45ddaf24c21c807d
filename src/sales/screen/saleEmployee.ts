/** @unused Booking the sale to another employee than the one who is logged in. */
import type { Services } from '../../core/services'
import type { SalesScreen } from '../SalesCntrlr'

export interface SaleEmployee {
  addEmployee2Sale(loginName: string): Promise<void>
}

export function installSaleEmployee(screen: SalesScreen, services: Services): void {
  screen.addEmployee2Sale = loginName =>
    screen.runAlone(async () => {
      const { COMMONFUNC, employeeDataSvc, salesServerApis } = services
      const [employee] = COMMONFUNC.validateEmp(loginName, employeeDataSvc.getAllEmployees())
      if (employee) await salesServerApis.addEmployee2SaleRestApi({ employee_id: loginName })
      else screen.showErrorPopUp("Employee does't Exist")
    })
}
