import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'

const written = (file: string) => (existsSync(file) ? parseEnv(readFileSync(file, 'utf8')) : {})
const usual = written('.env')
const own = written('.env.local')

/** A setting that must not be the one that everybody can read in the source. */
export const ownSetting = (name: string): string => process.env[name] ?? own[name] ?? ''

/** A setting of the back end: from the environment, else `.env.local`, else `.env`. */
export const setting = (name: string): string => process.env[name] ?? own[name] ?? usual[name] ?? ''
