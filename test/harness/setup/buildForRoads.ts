/**
 * Vue warns only in its development build, so the roads get a client of their own that has it.
 * With CLIENT_PAGES=dist they run on the client as it is shipped.
 */
import { execFileSync } from 'node:child_process'
import { readdirSync, statSync, utimesSync } from 'node:fs'
import { join, resolve } from 'node:path'

const PAGES = resolve('node_modules/.cache/road-pages')
const SOURCE_FOLDERS = ['src', 'scripts']
const SOURCE_FILES = ['.env', 'index.html', 'vite.config.ts', 'package-lock.json']

export default function buildForRoads(): void {
  if (!process.env.CLIENT_PAGES && isOutdated()) build()
  process.env.CLIENT_PAGES = resolve(process.env.CLIENT_PAGES ?? PAGES)
}

function build(): void {
  const begun = new Date()
  const options = ['--outDir', PAGES, '--emptyOutDir', '--minify', 'false', '--logLevel', 'error']
  execFileSync('npx', ['vite', 'build', ...options], {
    env: { ...process.env, NODE_ENV: 'development' },
    stdio: 'inherit'
  })
  // What was changed while it ran is not in it.
  utimesSync(join(PAGES, 'index.html'), begun, begun)
}

function isOutdated(): boolean {
  const builtAt = statSync(join(PAGES, 'index.html'), { throwIfNoEntry: false })?.mtimeMs ?? 0
  const inFolders = SOURCE_FOLDERS.flatMap(folder =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map(name => join(folder, name))
  )
  return [...SOURCE_FILES, ...inFolders].some(path => !path.endsWith('.test.ts') && statSync(path).mtimeMs > builtAt)
}
