import { ecb } from '@noble/ciphers/aes.js'
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { aesKey } from './appConfig'

const readText = new TextDecoder('utf-8', { fatal: true })

/** The bytes of a key, which settings hold in Base64. A key is a text in UTF-8, so any other bytes are refused. */
function keyBytes(key = aesKey) {
  const bytes = Uint8Array.from(atob(key), (letter) => letter.charCodeAt(0))
  // Throws if the bytes aren't UTF-8.
  readText.decode(bytes)
  return bytes
}

const AES = {
  encrypt(value: string | object, key?: string) {
    const text = typeof value === 'string' ? value : JSON.stringify(value)
    return bytesToHex(ecb(keyBytes(key)).encrypt(utf8ToBytes(text)))
  },
  decrypt(hex: string, key?: string) {
    return readText.decode(ecb(keyBytes(key)).decrypt(hexToBytes(hex)))
  },
}

/** Decrypted texts by their cipher text, because widgets read settings each time they are drawn. */
const decrypted = new Map<string, string>()

/** Encrypted values that a full phone couldn't store, by their keys. They last until the app ends. */
const unstored = new Map<string, string>()

const data = {
  /**
   * Stores a value that can be written as JSON. To store `undefined` removes the value. False if the phone is full:
   * then the value lasts only until the app ends.
   */
  set(key: string, value: unknown): boolean {
    const text = JSON.stringify(value)
    if (text === undefined) {
      data.remove(key)
      return true
    }
    const encrypted = AES.encrypt(text)
    try {
      localStorage.setItem(key, encrypted)
      unstored.delete(key)
      return true
    } catch {
      unstored.set(key, encrypted)
      return false
    }
  },
  /** Null if the value is missing or can't be read. */
  get<T = unknown>(key: string): T | null {
    const stored = unstored.get(key) ?? localStorage.getItem(key)
    if (!stored) return null
    try {
      let text = decrypted.get(stored)
      if (text === undefined) {
        text = AES.decrypt(stored)
        // Without a limit, values that change often would fill the memory.
        if (decrypted.size > 200) decrypted.clear()
        decrypted.set(stored, text)
      }
      return JSON.parse(text) as T
    } catch {
      return null
    }
  },
  remove(key: string) {
    unstored.delete(key)
    localStorage.removeItem(key)
  },
  /**
   * The keys of the values that `set` has stored. What else stands in the same browser isn't encrypted, and is left
   * out.
   */
  keys(): string[] {
    const keys = new Set([...Object.keys(localStorage), ...unstored.keys()])
    return [...keys].filter((key) => data.get(key) !== null)
  },
}

const recover = {
  /** The target's fields, each with the source's value where the source has a field of that name. */
  recoverData<T extends object>(target: T, source: object | null | undefined): T {
    const result = { ...target }
    for (const key of Object.keys(target) as (keyof T)[]) {
      if (source && key in source) result[key] = (source as T)[key]
    }
    return result
  },
}

export const storageTool = { data, crypto: { AES }, recover }
