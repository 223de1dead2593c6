import { spawn } from 'node:child_process'
import { createInterface } from 'node:readline'

/**
 * Starts a local back end in a process of its own. Its records stay in memory unless `env` names a `DATA_DIR`. Because
 * of `TOOLS` it also has the addresses by which tests order faults, and begin anew with the sample records.
 */
export async function startBackend(env: Record<string, string> = {}) {
  const child = spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts'], {
    stdio: ['ignore', 'pipe', 'inherit'],
    env: { ...process.env, DATA_DIR: '', PORT: '0', HOST: '127.0.0.1', TOOLS: 'on', ...env },
  })
  const stop = () => child.kill()
  process.on('exit', stop)
  // The back end prints its address as soon as it is ready.
  for await (const line of createInterface({ input: child.stdout })) {
    const url = /http:\/\/\S+/.exec(line)?.[0]
    if (url) return { url, stop }
  }
  throw new Error('The back end did not start')
}
