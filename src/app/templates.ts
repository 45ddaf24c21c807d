/**
 * Every template by its path below a feature's templates/ folder: "Sales/cart" is
 * src/sales/templates/Sales/cart.vue. All are in memory from the start, so that no
 * screen waits for a file, also while the store server is away.
 */
import type { Component } from 'vue'

const files = import.meta.glob<Component>('../*/templates/**/*.vue', { eager: true, import: 'default' })

const templates = new Map(
  Object.entries(files).map(([path, component]) => [
    path.replace(/^.*?\/templates\//, '').replace(/\.vue$/, ''),
    component
  ])
)

export function templateNamed(name: string): Component | undefined {
  return templates.get(name)
}
