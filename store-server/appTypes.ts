/** The kinds of business that this server can run. Each has its own permission map and demonstration data. */
export const APP_TYPES = ['retail', 'restaurant'] as const

export type AppType = (typeof APP_TYPES)[number]

export const isAppType = (name: string): name is AppType => APP_TYPES.some(appType => appType === name)
