/** The client's services on a device of their own, for tests that need no page. */
import { createServices } from '../../src/app/services'
import type { Services } from '../../src/core/services'
import { memoryDatabases } from './memoryDatabases'
import { memoryLogFolder } from './memoryLogFolder'

/** The back button needs a page. */
const { phoneDevice } = createServices()
const phoneWithoutButtons = { ...phoneDevice, onBackButton: () => () => {} }

export function createTestServices(replaced: Partial<Services> = {}): Services {
  return createServices({
    localDatabases: memoryDatabases(),
    logFolder: memoryLogFolder(),
    phoneDevice: phoneWithoutButtons,
    ...replaced
  })
}
