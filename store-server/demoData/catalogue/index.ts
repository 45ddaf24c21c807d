/*
 * Joins the category lists into one catalogue and passes on two of the shelf types.
 */
import { freshFood } from './freshFood'
import { homeAndCare } from './homeAndCare'
import { kitchen } from './kitchen'
import { packagedFood } from './packagedFood'
import { staples } from './staples'

export type { Shelf, Special } from './shelf'

/**
 * `kitchen` is a single category, not a list, so it is added without spreading.
 */
export const catalogue = [...freshFood, ...staples, ...packagedFood, ...homeAndCare, kitchen]
