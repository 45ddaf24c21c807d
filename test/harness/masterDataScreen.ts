/** A screen with the kit, and a store server whose answers the test gives. */
import { vi } from 'vitest'
import { reactive } from 'vue'
import { documentFeed } from './documentFeed'
import { createTestServices } from './testServices'
import type { Services } from '../../src/core/services'
import type { Database } from '../../src/platform/localDatabases'
import type { SettingsDocument } from '../../src/settings/settingsDocument'
import type { StoredDocument } from '../../src/store-link/databases/storedDocument'
import type { AppSettingServerApis } from '../../src/master-data/AppSettingServerApis'
import type { MasterDataKit } from '../../src/master-data/kit/applicationCommonSettingsSvc'

interface Sent {
  operation: string
  record: unknown
  /**
   * This and `refuse` resolve after the screen's promise callbacks have had their turn, so a test
   * can check the outcome right after awaiting them.
   */
  answer(statusText?: string): Promise<void>
  refuse(error: unknown): Promise<void>
}

export interface TestScreen {
  services: Services
  screen: MasterDataKit
  sent: Sent[]
  /** Whether a window is on show. */
  isWindowOpen(): boolean
}

/**
 * A timer fires only after the promise callbacks that are already queued, and those they queue in
 * turn.
 */
const settled = () => new Promise<void>(resolve => setTimeout(resolve))

export function openKit(documents: StoredDocument[] = [], settings?: SettingsDocument): TestScreen {
  const sent: Sent[] = []
  const { pouchPreChangesHelper, hand, endBatch } = documentFeed()
  const services = createTestServices({ pouchPreChangesHelper, AppSettingServerApis: answeredByTest(sent) })
  // An id that is not among the documents gives undefined, not a rejection.
  const get = async (id: string) => documents.find(({ _id }) => _id === id)
  vi.spyOn(services.tendrikPouchSvc, 'getThisRemotePouchDB').mockReturnValue({ get } as unknown as Database)
  // Reading these services creates them, so that they listen to the feed. It has to come before
  // the first `hand`, which drops documents that have no listener.
  void [services.AppSettingDataSvc, services.settingsDataSvc]
  services.appState.appType = 'retail'
  if (settings) hand({ _id: 'tendrikApplicationSettings_', ...settings })
  documents.forEach(hand)
  // Tells each listener that was handed something that its batch is complete, before the screen is
  // loaded.
  endBatch()

  const screen = reactive({}) as MasterDataKit
  services.applicationCommonSettingsSvc.loadScopeWithApplicationCommonSettingsSvc(screen)
  return { services, screen, sent, isWindowOpen: () => services.modalViews.modals.length > 0 }
}

function answeredByTest(sent: Sent[]): AppSettingServerApis {
  const operations = Object.keys(createTestServices().AppSettingServerApis).map(operation => {
    const send = (record: unknown) =>
      new Promise((resolve, reject) => {
        // The call stays pending until the test answers or refuses it. The record is copied
        // through JSON, so later edits on the screen don't change what was noted, and fields that
        // are undefined vanish.
        sent.push({
          operation,
          record: JSON.parse(JSON.stringify(record)) as unknown,
          // Each success carries the id 50, whatever the operation; only the status text can be
          // chosen.
          answer: (statusText = 'OK') => (resolve({ statusText, data: { id: 50 } }), settled()),
          refuse: error => (reject(error), settled())
        })
      })
    return [operation, send]
  })
  return Object.fromEntries(operations) as AppSettingServerApis
}
