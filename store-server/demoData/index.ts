export { demoDocuments } from './demoDocuments'
export { generate, type Amounts } from './generate'
export { demonstrationOf } from './demonstrations'
