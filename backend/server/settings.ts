import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'

const written = ['.env', '.env.local']
  .filter((file) => existsSync(file))
  .map((file) => parseEnv(readFileSync(file, 'utf8')))

/** A setting of the back end: from the environment, else `.env.local`, else `.env`. */
export const setting = (name: string): string =>
  process.env[name] ?? (Object.assign({}, ...written) as NodeJS.Dict<string>)[name] ?? ''
