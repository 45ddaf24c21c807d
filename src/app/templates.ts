/**
 * Every template by its path below a feature's templates/ folder: "Sales/cart" is
 * src/sales/templates/Sales/cart.vue. All are in memory from the start, so that no
 * screen waits for a file, also while the store server is away.
 */
import type { Component } from 'vue'
import type { Templates } from '../core/useScreen'
import { byName } from './byName'

const files = import.meta.glob<Component>('../*/templates/**/*.vue', { eager: true, import: 'default' })

const nameOf = (path: string) => path.replace(/^.*?\/templates\//, '').replace(/\.vue$/, '')

export const templates: Templates = byName(
  'templates',
  Object.entries(files).map(([path, component]) => [nameOf(path), component])
)
