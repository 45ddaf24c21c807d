/**
 * Services live as long as the application. What one starts (feeds, timers, sockets,
 * listeners) it registers here, so that tests and a closing window can end all of it.
 */
export interface AppLifetime {
  onStop(stop: () => unknown): void
  stop(): Promise<void>
}

export function appLifetime(): AppLifetime {
  let stops: (() => unknown)[] = []
  return {
    onStop: stop => void stops.push(stop),
    async stop() {
      const latestFirst = stops.reverse()
      stops = []
      for (const stop of latestFirst) await stop()
    }
  }
}
