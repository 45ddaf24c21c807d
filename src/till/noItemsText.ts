import type { Services } from '../core/services'

/** Why a screen has no items at all to offer. */
export const noItemsText = ({ pouchPreChangesHelper }: Services): string =>
  pouchPreChangesHelper.areListsComing()
    ? 'The items appear here as soon as the store server has sent them.'
    : 'This shop has no items to offer here yet. They are added on the items screen.'
