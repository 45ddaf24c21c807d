/**
 * Where the item pictures of a desktop terminal are kept: in a folder of the device and, when the
 * shop wants it, in a folder of its Google Drive that anyone may read.
 */
import type { Services } from '../../core/services'
import type { ItemImage } from '../../catalogue/itemDocuments'
import type { ItemResources } from '../../settings/settingsDocument'
import { driveAccess, showDrivePopup, type DriveAccess } from './driveAccess'
import type { DriveClient } from './driveClient'
import { isPictureName } from './pictureNames'

export interface DriveOnScreens extends Pick<DriveAccess, 'saveGoogleAuthToken' | 'closeGoogleAuthPopUp'> {
  /** The address under which a screen shows the item's picture; empty for none. */
  getItemImage(item: { images?: ItemImage | readonly ItemImage[] }): string
}

export interface GoogleDriveSvc extends DriveOnScreens {
  /** Ends with a separator; empty where the settings name none. */
  getItemImageFolder(): string
  /**
   * Tells what the settings said when the service was made; a later change of them does not show
   * here.
   */
  isGoogleDriveEnabled(): boolean
  /**
   * With `force` it authorises even where the settings leave the integration off. Without files on
   * this device it does nothing.
   */
  initAuth(force?: boolean): Promise<void>
  /** @unused The next start asks for authorisation again. */
  deleteAuth(): Promise<void>
  /** Gives the file's id in the Drive. */
  uploadFileInItemImageFolder(name: string): Promise<string>
  downloadFile(drive: DriveClient, fileId: string, path: string): Promise<string>
  /** @unused Fetches the pictures that this device lacks. */
  downloadImagesForItems(): Promise<void>
  /** @unused */
  giveDriveFolderWritePermissionToUser(emailAddress?: string): Promise<void>
  /** @unused */
  getSharingInfo(fileId: string): Promise<unknown>
  /** @unused */
  deleteFileFromItemImageFolder(fileId: string): Promise<unknown>
}

declare module '../../core/appState' {
  interface AppState extends Partial<DriveOnScreens> {}
}

const INSTALLED_CREDENTIALS = 'Tendrik/CommonResources/credentials.json'

/**
 * Folders, scopes and the enabled flag are read from the settings once, when the service is made.
 * The Drive folder's id is read anew at each use, because it comes into being later.
 */
export function googleDriveSvc(services: Services): GoogleDriveSvc {
  const { appState, configDataSvc, desktopShell, loggerSvc } = services
  const resources = appState.mergedConfigurationsData?.resources
  // Goes through `appState` on each call, so it also finds settings that were replaced in the
  // meantime.
  const driveSettings = () => appState.mergedConfigurationsData?.resources?.images?.googleDriveIntegration
  const { enable: isEnabled = false, scopes = [] } = driveSettings() ?? {}
  const paths = pathsOf(resources ?? {}, appState.setType ?? appState.appType ?? '')
  const imageFolder = resources ? paths.imageFolder : ''
  // Guards the work on files: it needs both the settings that name the folders and the desktop
  // shell.
  const hasFiles = Boolean(resources) && configDataSvc.isElectron()
  const access = driveAccess(services, paths, scopes, createFolderOnce)
  const { saveGoogleAuthToken, closeGoogleAuthPopUp } = access
  // Failures end in the log, so `started` does not reject, and the methods that wait for it go on
  // after a failed start. Where there are no files it is undefined, which can be awaited just as
  // well.
  const started = hasFiles ? start().catch(error => loggerSvc.error(error)) : undefined

  async function start(): Promise<void> {
    // The folders come first, because the credentials are copied into one of them.
    for (const folder of [paths.infoFolder, imageFolder]) await desktopShell.makeFolder(folder)
    // A credential file that is already there is left alone. If the copy fails, this is logged and
    // authorisation is still tried.
    if (!(await desktopShell.fileExists(paths.credentialFile)))
      await desktopShell
        .copyFile(paths.installedCredentials, paths.credentialFile, { isPrivate: true })
        .catch(error => loggerSvc.error(error))
    if (isEnabled) await access.authorise()
    else loggerSvc.info('googleDriveIntegration is disabled')
  }

  // Gives undefined, so that a `catch` using it hands on "no value" and the steps after it can
  // stop.
  function failed(error: unknown, bold: string): undefined {
    loggerSvc.error(error)
    return void showDrivePopup(services, 'Error', [{ bold }])
  }

  async function createFolderOnce(drive: DriveClient): Promise<void> {
    // The id in the settings is the mark that the folder exists. With it a second authorisation
    // creates no second folder.
    if (!isEnabled || driveSettings()?.itemImageFolderId) return loggerSvc.info('drive folders need not to create')
    const folderId = await sharedFolder(drive, `TK_${paths.appFolder}`).catch(error =>
      failed(error, 'Creating Google Drive Folder Failed')
    )
    // Read again, because the settings may have been replaced while Drive was answering. Both come
    // from the same document, so the id set on `folder` is saved with `settings`.
    const [folder, settings] = [driveSettings(), appState.mergedConfigurationsData]
    if (!folderId || !folder || !settings) return
    folder.itemImageFolderId = folderId
    await services.settingsDataSvc.updateSettings(settings).then(
      () => loggerSvc.info(`drive folder updated to settings: ${folderId}`),
      error => failed(error, 'Failed to update Folder Id in Settings')
    )
  }

  // Waits for the start to finish, since authorisation is part of it, and rejects when there is no
  // drive afterwards.
  async function authorisedDrive(): Promise<DriveClient> {
    await started
    if (!access.driveInstance) throw new Error('Google Drive is not authorised')
    return access.driveInstance
  }

  async function downloadMissing(drive: DriveClient, fileId?: string, name?: string): Promise<void> {
    // The name is checked before it is joined to the folder, as it comes from a document. An entry
    // without an id was not uploaded, and a file that exists is not fetched again.
    if (!fileId || !isPictureName(name) || (await desktopShell.fileExists(imageFolder + name))) return
    loggerSvc.info(`Downloaded ${await store.downloadFile(drive, fileId, imageFolder + name)}`)
  }

  function getItemImage({ images: entries }: Parameters<DriveOnScreens['getItemImage']>[0]): string {
    const { enable, showDefaultImage, defaultImage = '' } = appState.mergedConfigurationsData?.resources?.images ?? {}
    // A terminal for which `isTerminalAppNew` holds shows pictures only while the Drive
    // integration is enabled too.
    if (!enable || (configDataSvc.isTerminalAppNew() && !driveSettings()?.enable)) return ''
    // Takes one entry, a list or nothing, and uses the last: `[a, b]` gives `b`, while undefined
    // becomes an empty list and then an empty object.
    const { localThumbnail, timestamp } = [entries ?? []].flat().at(-1) ?? {}
    // The timestamp makes the address differ once a picture is saved anew, so a browser does not
    // show the older one from its cache.
    if (isPictureName(localThumbnail)) return `${imageFolder}${localThumbnail}?${timestamp}`
    return showDefaultImage ? defaultImage : ''
  }

  const onScreens: DriveOnScreens = { getItemImage, saveGoogleAuthToken, closeGoogleAuthPopUp }
  // The screens reach these three through `appState`, where they stand as soon as the service is
  // made.
  Object.assign(appState, onScreens)

  const store: GoogleDriveSvc = {
    ...onScreens,
    getItemImageFolder: () => imageFolder,
    isGoogleDriveEnabled: () => isEnabled,
    async initAuth(force) {
      await started
      if (hasFiles && (force || isEnabled)) await access.authorise()
    },
    async deleteAuth() {
      // Removes the stored token only. A drive that is already authorised is not touched here.
      if (hasFiles && (await desktopShell.fileExists(paths.tokenFile))) await desktopShell.deleteFile(paths.tokenFile)
    },
    async uploadFileInItemImageFolder(name) {
      // The name becomes part of a path to read from, so anything but a picture's name is refused
      // before a file is opened.
      if (!isPictureName(name)) throw new Error('This is not the name of an item picture')
      await started
      const folderId = driveSettings()?.itemImageFolderId
      if (!folderId) {
        // The popup appears even when the caller hides its own, and the throw lets the caller's
        // upload fail as well.
        showDrivePopup(services, 'Error', 'Image folder id is not available yet.')
        throw 'Online Image not integrated yet'
      }
      // The drive is asked for before the file is read, so without authorisation the disk is not
      // touched.
      return (await authorisedDrive()).upload(name, folderId, await desktopShell.readFile(imageFolder + name))
    },
    async downloadFile(drive, fileId, path) {
      // Half a file under the picture's name would never be fetched again.
      await desktopShell.writeFile(`${path}.part`, await drive.download(fileId))
      // Only a complete file gets the final name, and that name is what `downloadMissing` looks
      // for. After a broken download there is at most the `.part` file, which the next attempt
      // writes over.
      await desktopShell.renameFile(`${path}.part`, path)
      return path
    },
    // Resolves once the downloads are under way, not when they are done.
    async downloadImagesForItems() {
      await started
      if (!access.driveInstance) await store.initAuth()
      await access.codeAsked()
      // Read after the waits above, since the drive may have come into being during them.
      const drive = access.driveInstance
      if (!drive) return
      const rows = await services.itemDataSvc.getItemImageView().catch(error => loggerSvc.error(error))
      if (!rows) return
      const entries = rows.flatMap(({ value }) => value)
      // Each entry gives two downloads, picture and thumbnail, and all of them start here side by
      // side.
      const downloads = entries.flatMap(entry => [
        downloadMissing(drive, entry.driveImage, entry.localImage),
        downloadMissing(drive, entry.driveThumbnail, entry.localThumbnail)
      ])
      // Every download gets its own `catch`: one failure does not stop the others or become an
      // unhandled rejection.
      for (const download of downloads) download.catch(error => loggerSvc.error(error))
      showDrivePopup(services, 'Images will be downloaded in background')
    },
    async giveDriveFolderWritePermissionToUser(emailAddress) {
      const folderId = driveSettings()?.itemImageFolderId
      if (!emailAddress) return showDrivePopup(services, 'Invalid Email Address')
      if (!folderId) return showDrivePopup(services, 'Folder Id not yet set. Please Authenticate First')
      loggerSvc.info(`${folderId} sharing to ${emailAddress}`)
      // A refusal by Drive and a missing authorisation both end in the log and a popup, so the
      // caller sees no rejection.
      try {
        await (await authorisedDrive()).share(folderId, { type: 'user', emailAddress, role: 'writer' })
        showDrivePopup(services, `Drive Permission Updated Successfully for : ${emailAddress}`)
      } catch (error) {
        loggerSvc.error(error)
        showDrivePopup(services, 'Failed to give Permission Access')
      }
    },
    getSharingInfo: async fileId => (await authorisedDrive()).permissions(fileId),
    deleteFileFromItemImageFolder: async fileId => (await authorisedDrive()).remove(fileId)
  }
  return store
}

/**
 * The id is given only after sharing has worked. If sharing fails, the caller gets no id and
 * stores none in the settings.
 */
async function sharedFolder(drive: DriveClient, name: string): Promise<string> {
  const folderId = await drive.createFolder(name)
  await drive.share(folderId, { type: 'anyone', role: 'reader' })
  return folderId
}

/** The settings' texts carry their own separators. */
function pathsOf(resources: ItemResources, appType: string) {
  // With rootFolder "shop/", resourceFolder "files/", itemImageFolder "pictures/", no directory
  // and the type "retail", the pictures lie in "shop/files/RETAIL/pictures/". A part that is not
  // set counts as empty text.
  const { directory = '', rootFolder = '', resourceFolder = '', infoFolder = '', itemImageFolder = '' } = resources
  const { credentialFile = '', tokenFile = '' } = resources.images?.googleDriveIntegration ?? {}
  const appFolder = `${appType.toUpperCase()}/`
  const root = directory + rootFolder + resourceFolder + appFolder
  return {
    appFolder,
    imageFolder: root + itemImageFolder,
    infoFolder: root + infoFolder,
    credentialFile: root + infoFolder + credentialFile,
    tokenFile: root + infoFolder + tokenFile,
    installedCredentials: directory + INSTALLED_CREDENTIALS
  }
}
