/** Part of `npm run check`: names each file that imports from, or takes a service of, a higher floor. */
import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { EXCEPTIONS, FLOORS } from './floors'

/**
 * Catches paths that start with a dot, in `from`, `import` and `declare module`, and passes over
 * packages. It expects single quotes.
 */
const IMPORT = /(?:from|import|module)[ (]'(\.[^']*)'/g
const SERVICE_LIST = /export const services = \{([^}]*)\}/g
/**
 * In turn: `services.name`, names taken out in braces or listed before `: Services`, and quoted
 * names as in `Services['a']` or `Pick<Services, 'a' | 'b'>`.
 */
const SERVICE_USES = [
  /(?:\bservices|useServices\(\))\.(\w+)/g,
  /\{([^{}]*)\}(?: = (?:\w+\.)?services\b(?!\.)| = useServices\(\)(?!\.)|: Services\b)/g,
  /\bServices(?:\[|, )((?:'\w+'[ |]*)+)/g
]

const folderOf = (file: string) => file.split('/')[0]
/**
 * 0 is the ground: "core" gives 0, "cart" 3, "sales" 4. A folder that is not listed gives -1.
 */
const floorOf = (folder: string) => FLOORS.findIndex(folders => folders.includes(folder))
const found = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(match => match[1])
const namesIn = (lists: string[]) => lists.flatMap(list => list.match(/\w+/g) ?? [])

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter(file => /\.(ts|vue)$/.test(file) && !file.endsWith('.test.ts'))
  .map(file => ({ file: file.replaceAll('\\', '/'), text: readFileSync(`src/${file}`, 'utf8') }))

const homeOfService = new Map(
  sources.flatMap(({ file, text }) => namesIn(found(text, SERVICE_LIST)).map(name => [name, folderOf(file)] as const))
)

/**
 * Starts with all the exceptions and loses each one that is needed, so what remains can be struck
 * from the list.
 */
const unusedExceptions = new Set(EXCEPTIONS)

/**
 * Call it only for a service that is out of reach, because asking also counts the exception as
 * used.
 */
function isException(file: string, service: string): boolean {
  const exception = EXCEPTIONS.find(row => row.file === file && row.service === service)
  if (exception) unusedExceptions.delete(exception)
  return exception !== undefined
}

function faultsOf({ file, text }: (typeof sources)[number]): string[] {
  const floor = floorOf(folderOf(file))
  if (floor < 0) return [`src/${file}: its folder has no floor`]
  // A path that leaves src/ begins with ".." and is out of reach from every floor. A name that no
  // service list holds has no folder, and passes.
  const isOutOfReach = (folder?: string) => folder !== undefined && (folder === '..' || floorOf(folder) > floor)
  // In cart/a/b.ts, "../../sales/c" becomes "sales/c": floor 4 from floor 3, so a fault.
  const imports = found(text, IMPORT).map(path => posix.join(posix.dirname(file), path))
  const services = new Set(namesIn(SERVICE_USES.flatMap(pattern => found(text, pattern))))
  return [
    ...imports.filter(path => isOutOfReach(folderOf(path))).map(path => `src/${file} imports ${path}`),
    ...[...services]
      .filter(name => isOutOfReach(homeOfService.get(name)) && !isException(file, name))
      .map(name => `src/${file} takes ${name} of ${homeOfService.get(name)}/`)
  ]
}

const faults = sources.flatMap(faultsOf)
// Has to follow the check of the files, which is what empties the set.
faults.push(...[...unusedExceptions].map(({ file, service }) => `src/${file} needs no exception for ${service}`))
if (faults.length > 0) {
  console.error(`${faults.join('\n')}\n\nA file uses its own floor and those below: see scripts/floors.ts.`)
  process.exit(1)
}
