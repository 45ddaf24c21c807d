export * from './storedDocument'
export * from './masterData'
export * from './items'
export * from './people'
