import type { Controller } from '../app/controllers'

export const services = {}

export const controllers: Record<string, Controller> = {}
