declare module 'leveldown' {
  export interface Level {
    /** Rewrites what lies between the two keys without what was deleted. */
    compactRange(start: string, end: string, done: (error?: Error) => void): void
    batch(operations: object[], options: { sync?: boolean }, done: (error?: Error) => void): void
  }

  interface LevelDown {
    (location: string): Level
    destroy(location: string, done: (error?: Error) => void): void
  }

  const leveldown: LevelDown
  export default leveldown
}
