/** The store server as a program of its own, which can be killed in the middle of its work. */
import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import type { AppType } from '../../store-server/appTypes'
import type { StoredDocument } from './kindOfWrite'

export const HOST = '127.0.0.1'

/** False: the run tries what the client does with a store server that books a repeated call again. */
export const KNOWS_CALL_KEYS = !process.env.NO_CALL_KEYS

export type Store = ReturnType<typeof storeProcess>

export function storeProcess(appType: AppType, folder: string, port: number, couchPort: number) {
  let child: ChildProcess | undefined
  let running: Promise<void> = Promise.resolve()
  let isDown = true

  async function start(): Promise<void> {
    const env = { ...process.env, HOST, PORT: String(port), COUCH_PORT: String(couchPort), DATA_FOLDER: folder }
    const started = (child = spawn(process.execPath, ['--import', 'tsx', 'store-server/main.ts', appType], {
      env,
      stdio: ['ignore', 'pipe', 'pipe']
    }))
    started.stderr.on('data', text => store.complaints.push(String(text)))
    await new Promise<void>((resolve, reject) => {
      started.stdout.on('data', text => String(text).includes('is open') && resolve())
      started.once('exit', () => reject(new Error(`The store server did not start: ${store.complaints.at(-1)}`)))
    })
    isDown = false
  }

  async function kill(): Promise<void> {
    isDown = true
    if (child?.exitCode !== null || child.signalCode) return
    child.kill('SIGKILL')
    await once(child, 'exit')
  }

  const store = {
    appType,
    port,
    kills: 0,
    complaints: [] as string[],
    start,
    kill,
    killAtOnce: () => child?.kill('SIGKILL'),
    isDown: () => isDown,
    untilRunning: () => running,
    crash(): void {
      if (isDown) return
      store.kills++
      running = kill().then(start)
    },
    async documents(): Promise<StoredDocument[]> {
      await running
      const core = await read<{ serverConfig: { localCouch: Record<string, string> } }>(`${port}/core/tendrikRestApis`)
      const { UserName, Password, DBPrefix } = core.serverConfig.localCouch
      const { rows } = await read<{ rows: { doc: StoredDocument }[] }>(
        `${couchPort}/${DBPrefix}_${appType}_maindb/_all_docs?include_docs=true`,
        { authorization: `Basic ${btoa(`${UserName}:${Password}`)}` }
      )
      return rows.map(({ doc }) => doc)
    }
  }
  return store
}

/**
 * On a connection of its own. The server closes a kept one after five seconds, which this process
 * does not notice while it reckons a long day: its next read would fail.
 */
async function read<Body>(portAndPath: string, headers = {}): Promise<Body> {
  const reply = await fetch(`http://${HOST}:${portAndPath}`, { headers: { ...headers, connection: 'close' } })
  return (await reply.json()) as Body
}
