/*
 * Runs the page-age check against a stubbed page and a stubbed server answer, with no browser or
 * network. The page always names index-1, so only the script in the fetched HTML decides the
 * result.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import type { Services } from '../core/services'
import { checkPageAge } from './pageAge'

// Stubbed globals would otherwise outlive their case.
afterEach(() => void vi.unstubAllGlobals())

it.each([
  ['./assets/index-1.js', false],
  ['./assets/index-2.js', true]
])('a page with index-1 is outdated when the server has %s: %s', async (program, isOutdated) => {
  vi.stubGlobal('location', { pathname: '/' })
  vi.stubGlobal('document', { querySelector: () => ({ getAttribute: () => './assets/index-1.js' }) })
  const httpClient = { get: async () => ({ data: `<script type="module" src="${program}"></script>` }) }
  const services = createTestServices({ httpClient: httpClient as unknown as Services['httpClient'] })
  await checkPageAge(services)
  expect(services.appState.isPageOutdated).toBe(isOutdated)
})
