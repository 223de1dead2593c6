import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'

const settingsIn = (file: string) => (existsSync(file) ? parseEnv(readFileSync(file, 'utf8')) : {})
const defaults = settingsIn('.env')
const ownSettings = settingsIn('.env.local')

/**
 * A setting that is never taken from the defaults in `.env`, such as the password of the seal: everybody can read that
 * file in the source.
 */
export const ownSetting = (name: string): string => process.env[name] ?? ownSettings[name] ?? ''

/** A setting of the back end: from the environment, else from `.env.local`, else the default in `.env`. */
export const setting = (name: string): string =>
  process.env[name] ?? ownSettings[name] ?? defaults[name] ?? ''
