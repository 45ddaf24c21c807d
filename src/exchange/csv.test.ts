/*
 * Checks the CSV reader and writer, each alone and then one against the other. The reader's tables
 * show which cells change on reading and which lines are refused; the writer's tests compare the
 * exact text, with its quotes and line ends.
 */
import { expect, it } from 'vitest'
import { readCsv } from './csvReader'
import { listCsv, reportCsv } from './csvWriter'

it.each([
  ['007', '007'],
  [' 12.50 ', '12.50'],
  ['12345678901234567890', '12345678901234567890'],
  ['1e3', '1000'],
  ['8.90123E+12', '8901230000000'],
  ['-1e-7', '-0.0000001'],
  ['1.5e21', '1500000000000000000000'],
  ['"1E5"', '1E5'],
  [' " a, ""b"" " ', ' a, "b" '],
  ['12" pipe', '12" pipe'],
  ['', '']
])('reads the cell [%s] as [%s]', (cell, value) => {
  // Each cell stands once before a comma and once before a line end, the two places where its end
  // is found differently. Trimming takes the byte order mark and the spaces off the header names.
  expect(readCsv(`\ufeffa , b\r\n${cell},${cell}\r\n`)).toEqual({ rows: [{ a: value, b: value }], unfitLines: [] })
})

it.each([
  ['a,b\n1\n\n1,2,3\n1,2', 1, [2, 4]],
  ['a,b\n"two\nlines",2\n"open,2\n"1","2"\n', 2, [4]],
  ['a,a\n1,2\n', 0, [2]],
  ['a\n1\n \n""\n', 2, []]
])('of %j keeps %i rows and names the lines %j', (text, kept, unfitLines) => {
  const read = readCsv(text)
  expect([read.rows.length, read.unfitLines]).toEqual([kept, unfitLines])
})

it('reads back what it writes', () => {
  const rows = [{ 'name, full': 'Tea "green",\r\nloose', code: '007', phone: '+91 98765' }]
  expect(readCsv(listCsv(rows, { withHeader: true })).rows).toEqual(rows)
})

it('gives a column to what only later records have', () => {
  const rows = [{ name: 'Tea' }, { hsn: '0902', name: 'Salt' }]
  expect(listCsv(rows, { withHeader: true })).toBe('name,hsn\r\n"Tea",""\r\n"Salt","0902"\r\n')
})

it('writes every kind of value, under the first record’s columns', () => {
  const rows = [
    { a: 0, b: null, c: [1, 'x'], d: { e: 1 } },
    { b: false, a: undefined }
  ]
  // `undefined` does not survive the JSON text, so the second record has no `a`; a missing member
  // becomes an empty cell, while `null` is written as a word.
  expect(listCsv(JSON.stringify(rows), { withHeader: false })).toBe(
    '"0","null","1,x","{""e"":1}"\r\n"","false","",""\r\n'
  )
  // Without records there are no columns either, so the header is a bare line end.
  expect([true, false].map(withHeader => listCsv([], { withHeader }))).toEqual(['\r\n', ''])
})

it('a report has its titles, its extra block and its columns, and leaves zeros empty', () => {
  const rows = [{ id: 1, name: 'Tea', sold: 0 }]
  const reports = [
    { title: 'Sales', rows, extra: [{ from: 'May' }] },
    { title: 'Returns', rows }
  ]
  const list = 'sold,name\r\n"","Tea"\r\n'
  // `leftOut` wins over `columns`: `id` is in both and is not written. The extra block has no
  // `ShowLabel`, so "from" does not appear.
  expect(reportCsv(reports, { withHeader: true, leftOut: ['id'], columns: ['sold', 'id', 'name'] })).toBe(
    `Sales\r\n\n"May"\r\n\r\n\n${list}\r\n\r\n\nReturns\r\n\n${list}`
  )
})

// The open quote runs to the end of its line, so the comma behind it belongs to the value and the
// row still has two cells.
it('takes an unclosed quote off a last cell', () => {
  expect(readCsv('name,note\nTea,"loose, green\n').rows).toEqual([{ name: 'Tea', note: 'loose, green' }])
})
