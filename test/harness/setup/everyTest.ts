import { afterEach, vi } from 'vitest'
import { takeFaults } from '../faults'
import { PATIENCE_MS } from '../patience'

afterEach(() => {
  const faults = takeFaults()
  if (faults.length > 0) throw new Error(`The client had errors or warnings:\n\n${faults.join('\n\n')}`)
})

// These two give up after a second, and have no setting for it. Files that share a worker share them too.
if (vi.waitFor.name !== 'patientWait') {
  vi.waitFor = patient(vi.waitFor)
  vi.waitUntil = patient(vi.waitUntil) as typeof vi.waitUntil
}

function patient(wait: typeof vi.waitFor): typeof vi.waitFor {
  return function patientWait(check, options = {}) {
    return wait(check, typeof options === 'number' ? options : { timeout: PATIENCE_MS, ...options })
  }
}
