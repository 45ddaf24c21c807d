/** The folders below src/, from the ground up. A file uses its own floor and those below, by import or by service. */
export const FLOORS = [
  ['core', 'platform'],
  ['common', 'store-link'],
  ['settings', 'master-data', 'catalogue', 'people', 'transactions', 'printing', 'exchange'],
  ['cart', 'till', 'customers', 'suppliers', 'credit', 'bills', 'return-lookup'],
  [
    'sales',
    'restaurant',
    'purchasing',
    'returns',
    'reports',
    'items',
    'production',
    'crm',
    'home-delivery',
    'marketplace',
    'employees',
    'notes',
    'support',
    'demo'
  ],
  ['shell', 'login'],
  ['app']
]

/**
 * The files that may use a service of a higher floor, because the system needs it there. Try an event before you add a
 * row.
 */
export const EXCEPTIONS: { file: string; service: string; reason: string }[] = [
  { file: 'core/useScreen.ts', service: 'shell', reason: 'Every template may reach the frame around it.' },
  { file: 'platform/httpClient.ts', service: 'timestampMarker', reason: 'No request may go past the interceptor.' },
  {
    file: 'common/screenKit/importReports.ts',
    service: 'exportImportDataSvc',
    reason: 'The screen kit saves what an import refused.'
  },
  {
    file: 'common/screenKit/uniqueNumberKit.ts',
    service: 'itemsServerApis',
    reason: 'The screen kit waits for the answer whether a serial number is free.'
  },
  {
    file: 'store-link/databases/tendrikPouchSvc/terminalName.ts',
    service: 'settingsServerApis',
    reason: "A terminal keeps its name only once the shop's settings have it."
  },
  {
    file: 'cart/salesControllerCommonSvc/walkIn.ts',
    service: 'quorvCommonSvc',
    reason: 'The cart asks for a nickname.'
  },
  { file: 'printing/mail/html2PdfSvc.ts', service: 'customerDataSvc', reason: 'An invoice is mailed to its customer.' },
  { file: 'cart/salesControllerCommonSvc/kotReceipt.ts', service: 'employeeDataSvc', reason: 'A KOT names its waiter.' }
]
