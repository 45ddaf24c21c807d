import { expect, it } from 'vitest'
import { queryText } from './httpClient'

it('writes a query as the store server reads it', () => {
  const sent = { to: new Date(0), ids: [1, 2], emp: { name: 'a&b' }, gone: null, unset: undefined, empty: '', on: true }
  expect([...new URLSearchParams(queryText(sent))].map(pair => pair.join(' '))).toEqual([
    'emp {"name":"a&b"}',
    'empty ',
    'ids 1',
    'ids 2',
    'on true',
    'to 1970-01-01T00:00:00.000Z'
  ])
})
