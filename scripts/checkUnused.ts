/**
 * Part of `npm run check`. The shop's protocol and records offer more than today's screens ask for, so some members wait
 * for a caller. `@unused` marks them, in the comment of a member, or at the head of a file whose members all wait. This
 * names each mark that is missing, or no longer true. It goes by names: a member that shares its name with another passes.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import ts from 'typescript'

const MARK = '@unused'

interface Source {
  file: string
  /** Of a template, its script. */
  code: ts.SourceFile
  template: string
  isMarked: boolean
}

function sourceOf(file: string): Source {
  const text = readFileSync(file, 'utf8')
  const [script, scriptText = ''] = /<script[^>]*>([^]*?)<\/script>/.exec(text) ?? []
  const isTemplate = file.endsWith('.vue')
  const code = ts.createSourceFile(file, isTemplate ? scriptText : text, ts.ScriptTarget.Latest, true)
  const [first] = code.statements
  return {
    file,
    code,
    template: isTemplate ? text.replace(script ?? '', '') : '',
    isMarked: first !== undefined && commentOf(first).includes(MARK)
  }
}

const commentOf = (node: ts.Node) => node.getFullText().slice(0, node.getStart() - node.getFullStart())

function nodesBelow(node: ts.Node, found: ts.Node[] = []): ts.Node[] {
  ts.forEachChild(node, child => {
    found.push(child)
    nodesBelow(child, found)
  })
  return found
}

/** `record.name`, unless it is being set, or `const { name } = record`. */
const isRead = ({ parent }: ts.Identifier) =>
  (ts.isPropertyAccessExpression(parent) && !isSet(parent)) || ts.isBindingElement(parent)

const isSet = ({ parent }: ts.Node) =>
  ts.isBinaryExpression(parent) && parent.operatorToken.kind === ts.SyntaxKind.EqualsToken

function namesReadIn({ code, template }: Source): string[] {
  const names: string[] = template.match(/[\w$]+|(?<=['"])[\w/]+(?=['"])/g) ?? []
  for (const node of nodesBelow(code)) {
    if (ts.isIdentifier(node) && isRead(node)) names.push(node.text)
    if (ts.isStringLiteralLike(node)) names.push(node.text.endsWith('.vue') ? posix.basename(node.text) : node.text)
  }
  return names
}

const isFunction = (node: ts.TypeElement) =>
  ts.isMethodSignature(node) ||
  (ts.isPropertySignature(node) && ts.isIdentifier(node.name) && node.type?.kind === ts.SyntaxKind.FunctionType)

/** Functions, and whatever else has the mark. */
const membersOf = ({ code, file, isMarked }: Source) =>
  nodesBelow(code)
    .filter(ts.isInterfaceDeclaration)
    .flatMap(({ members }) => [...members])
    .map(node => ({ node, hasMark: commentOf(node).includes(MARK) }))
    .filter(({ node, hasMark }) => isFunction(node) || hasMark)
    .map(({ node, hasMark }) => ({ file, names: [node.name?.getText() ?? ''], isMarked: isMarked || hasMark }))

/** A template is imported as a file, or opened by its path below `templates/`, which may be put together. */
function templatesOf({ file, isMarked }: Source) {
  const [, name] = /templates\/(.+)\.vue$/.exec(file) ?? []
  return name ? [{ file, names: [name, posix.basename(name), posix.basename(file)], isMarked }] : []
}

const sources = ['src', 'store-server', 'desktop'].flatMap(folder =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(ts|vue)$/.test(file) && !file.endsWith('.test.ts'))
    .map(file => sourceOf(`${folder}/${file.replaceAll('\\', '/')}`))
)
const inUse = new Set(sources.filter(({ isMarked }) => !isMarked).flatMap(namesReadIn))

const members = sources
  .filter(({ file }) => file.startsWith('src/'))
  .flatMap(source => [...membersOf(source), ...templatesOf(source)])
const namesakes = new Set(
  members.map(({ names: [name] }) => name).filter((name, place, all) => all.indexOf(name) < place)
)
const faults = members
  .filter(({ names, isMarked }) => isMarked === names.some(name => inUse.has(name)))
  .filter(({ names: [name], isMarked }) => !isMarked || !namesakes.has(name))
  .map(
    ({ file, names: [name], isMarked }) =>
      `${file}: ${name} ${isMarked ? `is marked ${MARK}, and used` : `lacks ${MARK}`}`
  )
if (faults.length > 0) {
  console.error(faults.join('\n'))
  process.exit(1)
}
