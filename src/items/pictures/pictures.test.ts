/*
 * Drives the picture services of a signed-in device against a fake Drive and a folder with real
 * files. `desktop` prepares the device: it places the credentials, stores settings with or without
 * the Drive integration, and hands back what the tests look at. The tests then save, upload,
 * download and share pictures and compare the item's record, the files on disk and the content of
 * the fake Drive. The second test is one long sequence, in which each step builds on the
 * authorisation and the files of the steps before it.
 */
import { statSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it, vi } from 'vitest'
import { fakeDrive, GOOD_CODE } from '../../../test/harness/fakeDrive'
import { folderShell } from '../../../test/harness/folderShell'
import { signedInDevice } from '../../../test/harness/openScreen'

/**
 * These paths result from the folder settings in `desktop` and the app type in capitals.
 */
const PICTURES = 'shop/files/RETAIL/pictures/'
const TOKEN = 'shop/files/RETAIL/info/token.json'
const CREDENTIALS = { installed: { client_id: 'id', client_secret: 'secret', redirect_uris: ['urn:code'] } }

/**
 * The picture comes as a data address and the thumbnail as bare base64, so both forms pass through
 * the decoding.
 */
const picture = (text: string) => ({
  localImage: `data:image/png;base64,${btoa(text)}`,
  localThumbnail: btoa(`small ${text}`)
})
const item = (...images: object[]) => ({ _id: 'item_17', item_id: 17, images })

async function desktop(hasDrive: boolean) {
  const drive = await fakeDrive()
  const openWithDefaultProgram = vi.fn(async (_address: string) => {})
  const { desktopShell, folder } = folderShell({ openWithDefaultProgram })
  // The Drive service copies this file into the info folder when it starts, so it has to exist
  // before that.
  await desktopShell.writeFile('Tendrik/CommonResources/credentials.json', JSON.stringify(CREDENTIALS))
  const device = await signedInDevice({ replaced: { desktopShell, driveAddresses: drive.driveAddresses } })
  const { appState, settingsDataSvc } = device.services
  const googleDriveIntegration = {
    enable: hasDrive,
    scopes: ['drive'],
    tokenFile: 'token.json',
    credentialFile: 'id.json'
  }
  const folders = { rootFolder: 'shop/', resourceFolder: 'files/', infoFolder: 'info/', itemImageFolder: 'pictures/' }
  const resources = { ...folders, images: { enable: true, googleDriveIntegration } }
  await settingsDataSvc.updateSettings({ ...appState.ConfigurationsData, resources })
  await device.caughtUp()

  async function storedImages() {
    // The record is read only after the device has caught up, or the old list might be compared.
    await device.caughtUp()
    return device.services.itemDataSvc.getItemByItemId(17)!.images
  }
  return { ...device, drive, desktopShell, folder, openWithDefaultProgram, storedImages }
}

it('saves pictures under free names and reports them; without Drive nothing is uploaded', async () => {
  const { services, desktopShell, drive, storedImages } = await desktop(false)
  // This entry stands first but holds number 2. The new picture in second place must therefore
  // move on to 3.
  const saved = { created: true, localImage: '17-2.jpeg', localThumbnail: 'thumbnail-17-2.jpeg' }
  await services.itemsCommonDataSvc.itemImageUploadHandler(item(saved, { ...picture('tea'), autoAdded: true }))

  const images = await storedImages()
  const { timestamp } = images[1]
  expect(images).toEqual([
    saved,
    { created: true, timestamp, localImage: '17-3.jpeg', localThumbnail: 'thumbnail-17-3.jpeg' }
  ])
  expect([await desktopShell.readTextFile(`${PICTURES}thumbnail-17-3.jpeg`), drive.files.size]).toEqual([
    'small tea',
    0
  ])
  // Of the two entries the last one is shown, by its thumbnail.
  expect(services.appState.getItemImage?.({ images })).toBe(`${PICTURES}thumbnail-17-3.jpeg?${timestamp}`)
})

it('authorises, uploads each picture once, and fetches what the device lacks', async () => {
  const { services, desktopShell, drive, folder, openWithDefaultProgram, storedImages, answer } = await desktop(true)
  const { appEvents, appState, googleDriveSvc: store, itemsCommonDataSvc, modalViews } = services
  // The consent page is opened in the background, so the test waits for it.
  await vi.waitFor(() => expect(openWithDefaultProgram.mock.calls[0][0]).toContain('access_type=offline'))
  // Nothing is authorised yet, so there is no folder id. The caller's popups are hidden, but the
  // Drive service still shows its own, which is answered next.
  await expect(itemsCommonDataSvc.itemImageUploadHandler(item(picture('tea')), true)).rejects.toContain(
    'not integrated'
  )
  expect(await answer('Okay')).toContain('Image folder id is not available yet.')

  // A wrong code gives false and leaves the popup open for another try; the good one closes it.
  expect([await store.saveGoogleAuthToken('wrong'), modalViews.modals.length]).toEqual([false, 1])
  expect([await store.saveGoogleAuthToken(GOOD_CODE), modalViews.modals.length]).toEqual([true, 0])
  // The mask picks out the rights of the group and of others: mode 0o600 gives 0, whereas 0o644
  // would give 0o044.
  expect(statSync(join(folder, TOKEN)).mode & 0o077).toBe(0)
  // The folder is the first thing created in the fake Drive. The slash in its name comes from
  // `appFolder`, which ends with one.
  expect(drive.files.get('file1')).toMatchObject({
    name: 'TK_RETAIL/',
    permissions: [{ type: 'anyone', role: 'reader' }]
  })

  // The upload that follows can succeed only if the client renews its access token and repeats the
  // request.
  drive.expireToken()
  await itemsCommonDataSvc.itemImageUploadHandler(item(picture('tea')))
  const [{ driveImage = '' }] = await storedImages()
  expect(drive.files.get(driveImage)).toMatchObject({ name: '17-1.jpeg', parents: ['file1'], content: 'tea' })
  appEvents.emit('uploadPendingImagesOnline', { hidePopup: true })
  await vi.waitFor(() => expect(appState.SSENotifications?.[0].type).toBe('uploadPendingImagesOnlineSuccess'))
  // Still three files, the folder, the picture and its thumbnail: the second run found the entry
  // marked as uploaded.
  expect([drive.files.size, appState.disableRestApiLoading]).toEqual([3, false])

  // Only the picture is removed, so the thumbnail is the case of a file that need not be fetched.
  await desktopShell.deleteFile(`${PICTURES}17-1.jpeg`)
  await store.downloadImagesForItems()
  // Downloads go on after the call has returned, hence the polling. The exact list also shows that
  // no `.part` file remains.
  await expect.poll(() => desktopShell.listFolder(PICTURES)).toEqual(['17-1.jpeg', 'thumbnail-17-1.jpeg'])
  expect(await desktopShell.readTextFile(`${PICTURES}17-1.jpeg`)).toBe('tea')

  await store.giveDriveFolderWritePermissionToUser('helper@example.com')
  // The first permission is the one for anyone, given when the folder was created.
  expect(await store.getSharingInfo('file1')).toMatchObject([
    {},
    { emailAddress: 'helper@example.com', role: 'writer' }
  ])
  await store.deleteFileFromItemImageFolder(driveImage)
  await store.deleteAuth()
  expect([drive.files.has(driveImage), await desktopShell.fileExists(TOKEN)]).toEqual([false, false])
})

it('lets no name in a document lead to another file', async () => {
  const { services, desktopShell, drive } = await desktop(true)
  await desktopShell.writeFile(TOKEN, JSON.stringify({ access_token: 'access1' }))
  // Marked as created, the entry skips saving, and its names go directly to the upload.
  const sneaking = { created: true, localImage: '../info/token.json', localThumbnail: '../info/id.json' }
  await services.googleDriveSvc.initAuth()
  await expect(services.itemsCommonDataSvc.itemImageUploadHandler(item(sneaking), true)).rejects.toThrow('not the name')
  // The folder alone is in the Drive, so neither of the two files was sent.
  expect([...drive.files.values()].map(({ name }) => name)).toEqual(['TK_RETAIL/'])
})

it('leaves an unsaved picture to a desktop terminal, and says when there are none', async () => {
  const { services, answer } = await signedInDevice()
  await expect(services.itemsCommonDataSvc.itemImageUploadHandler(item(picture('tea')))).rejects.toBe(
    'Electron not found'
  )
  expect(await answer('Close')).toBe('Error\nPlease use electron for file upload')
  // Sent without a request, so the popup is not hidden.
  services.appEvents.emit('uploadPendingImagesOnline')
  expect(await answer('Close')).toBe('Alert\nNo Item Images Found to Upload')
})
