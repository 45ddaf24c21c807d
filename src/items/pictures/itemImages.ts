/** The way of an item's pictures: into files on this device, into the shop's Drive, and onto the item's record. */
import type { Services } from '../../core/services'
import type { ItemImage } from '../../catalogue/itemDocuments'
import { pictureName, thumbnailName } from './pictureNames'

/**
 * `_id` names the record that is updated, while `item_id` is the number that goes into the names
 * of the files.
 */
export interface ItemWithImages {
  _id: string
  item_id: number
  images?: ItemImage[]
}

export interface ItemImages {
  /** Saves, uploads and reports the entries, which it changes. Rejects at the first failure. */
  itemImageUploadHandler(item?: ItemWithImages, hidesPopups?: boolean): Promise<unknown>
  /**
   * Sends the list as it stands, without saving or uploading anything first.
   */
  callImageUpdateAPI(item: ItemWithImages, hidesPopups?: boolean): Promise<unknown>
  /** The same for every item that has pictures. */
  uploadPendingImagesToDrive(hidesPopups?: boolean): Promise<void>
}

const OUTCOMES = {
  success: { data: true, message: 'Images Uploaded Successfully', type: 'uploadPendingImagesOnlineSuccess' },
  failure: { data: false, message: 'Images Uploading Failed', type: 'uploadPendingImagesOnlineError' }
}

export function itemImages(services: Services): ItemImages {
  const { appEvents, appState, loggerSvc } = services

  function showPopUp(isHidden: boolean | undefined, text: string, title = 'Alert'): void {
    if (!isHidden) void services.popups.show({ title, text, buttons: [{ text: 'Close' }] })
  }

  /** For `catch`: tells of the failure and passes it on. */
  const failedWith = (text: string, isHidden?: boolean, reason?: string) => (error: unknown) => {
    loggerSvc.error(error)
    showPopUp(isHidden, text, 'Error')
    // With a `reason` the caller gets that text in place of the error. Saving uses this; uploading
    // and reporting pass on the original error.
    throw reason ?? error
  }

  const images: ItemImages = {
    async itemImageUploadHandler(item, isHidden) {
      if (!item?.images?.length) return 'nothing to update'
      // `filter` makes a new list, so reversing it leaves the order of `item.images` alone. The
      // last entry is saved first.
      const unsaved = item.images.filter(({ created }) => !created).reverse()
      // Only entries without files need the desktop. A list that is already saved goes on from
      // here on any device.
      if (unsaved.length && !services.configDataSvc.isElectron()) {
        showPopUp(isHidden, 'Please use electron for file upload', 'Error')
        throw 'Electron not found'
      }
      // One after the other, because `save` writes the chosen name into the entry and the next
      // `freeName` has to see it.
      for (const entry of unsaved) {
        const name = freeName(item.item_id, item.images, entry)
        await save(services, entry, name).catch(failedWith('Saving File Failed', isHidden, 'Saving File Failed'))
      }
      if (services.googleDriveSvc.isGoogleDriveEnabled())
        await upload(services, item.images).catch(failedWith('Image Upload Failed', isHidden))
      // Comes last, so the record receives the file names and, where Drive is in use, the ids as
      // well.
      return images.callImageUpdateAPI(item, isHidden)
    },
    callImageUpdateAPI: ({ _id, images = [] }, isHidden) =>
      services.itemsServerApis.updateItemImages(_id, images).catch(failedWith('Item Image Upload Failed', isHidden)),

    async uploadPendingImagesToDrive(isHidden) {
      const rows = await services.itemDataSvc.getItemImageView().catch(error => loggerSvc.error(error))
      if (!rows) return showPopUp(isHidden, 'Failed to get Image VIew')
      if (!rows.length) return showPopUp(isHidden, 'No Item Images Found to Upload')
      // Stays set while the runs are going. Both outcomes are turned into values below, so the
      // line that clears it is reached after a failure too.
      appState.disableRestApiLoading = true
      showPopUp(isHidden, 'Pending Images are Being Uploaded in Background...')
      // The handler changes the entries it gets, so it works on copies and not on the view's own
      // rows. Popups are hidden for the single items; one message at the end speaks for all.
      const runs = rows.map(({ id, key, value }) =>
        images.itemImageUploadHandler({ _id: id, item_id: key, images: services.utilsSvc.clone(value) }, true)
      )
      // A single item that fails makes the whole outcome a failure.
      const outcome = await Promise.all(runs).then(
        () => OUTCOMES.success,
        () => OUTCOMES.failure
      )
      appState.disableRestApiLoading = false
      showPopUp(isHidden, outcome.message)
      services.quorvSSESvc.sseRecieved({ ...outcome, id: '' })
    }
  }
  // The event may come without a request; popups are shown then.
  appEvents.on('uploadPendingImagesOnline', request => void images.uploadPendingImagesToDrive(request?.hidePopup))
  return images
}

/** By the entry's place in the list, unless a picture that was saved at that place has the name. */
function freeName(itemId: number, entries: readonly ItemImage[], entry: ItemImage): string {
  // Counting starts at 1. If the first of two entries already holds "17-2.jpeg", the new second
  // entry finds 2 taken and becomes "17-3.jpeg".
  let number = entries.indexOf(entry) + 1
  while (entries.some(({ localImage }) => localImage === pictureName(itemId, number))) number++
  return pictureName(itemId, number)
}

async function save({ desktopShell, fileUtilsSvc, googleDriveSvc }: Services, entry: ItemImage, name: string) {
  const folder = googleDriveSvc.getItemImageFolder()
  const { decodeFromBase64, getNormalizedImageBase64 } = fileUtilsSvc
  // Checked before anything is written, because an empty folder would leave a bare file name as
  // the path.
  if (!folder || !decodeFromBase64 || !getNormalizedImageBase64) throw new Error('There is no folder for pictures')
  const bytesOf = (data = '') => decodeFromBase64(getNormalizedImageBase64(data))
  await desktopShell.writeFile(folder + name, bytesOf(entry.localImage))
  await desktopShell.writeFile(folder + thumbnailName(name), bytesOf(entry.localThumbnail))
  // Until here the two fields hold the picture data, afterwards the names of the files. The entry
  // is marked only when both files are written, so after a failure it still has its data and
  // counts as unsaved.
  Object.assign(entry, { created: true, timestamp: Date.now(), localImage: name, localThumbnail: thumbnailName(name) })
  delete entry.autoAdded
}

/** No entry is marked unless all have arrived. */
async function upload({ googleDriveSvc }: Services, entries: readonly ItemImage[]): Promise<void> {
  // Entries that were uploaded earlier are skipped, so a repeated run creates no second copies in
  // Drive.
  const pending = entries.filter(({ uploaded }) => !uploaded).reverse()
  const filesOf = ({ localImage = '', localThumbnail = '' }: ItemImage) =>
    Promise.all([localImage, localThumbnail].map(name => googleDriveSvc.uploadFileInItemImageFolder(name)))
  // `Promise.all` keeps the order, so the ids at a place belong to the pending entry at the same
  // place, the picture's id before the thumbnail's.
  const ids = await Promise.all(pending.map(filesOf))
  ids.forEach(([driveImage, driveThumbnail], at) =>
    Object.assign(pending[at], { driveImage, driveThumbnail, uploaded: true })
  )
}
