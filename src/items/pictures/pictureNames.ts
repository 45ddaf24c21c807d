/** The files of item pictures: "42-2.jpeg" and "thumbnail-42-2.jpeg" for the second one of item 42. */

export const pictureName = (itemId: number, number: number): string => `${itemId}-${number}.jpeg`
export const thumbnailName = (picture: string): string => `thumbnail-${picture}`

/** Names come from documents that others write: "../" must never lead to another file. */
export const isPictureName = (name: unknown): name is string =>
  typeof name === 'string' && /^(thumbnail-)?\d+-\d+\.jpeg$/.test(name)
