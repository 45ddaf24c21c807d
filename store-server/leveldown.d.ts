declare module 'leveldown' {
  export interface Level {
    batch(operations: object[], options: { sync?: boolean }, done: (error?: Error) => void): void
  }

  interface LevelDown {
    (location: string): Level
    destroy(location: string, done: (error?: Error) => void): void
  }

  const leveldown: LevelDown
  export default leveldown
}
