import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import type { OperationInfo } from '@/api/operation'
import { answered } from './answer'
import { createServer } from './server'

test('every declared operation is answered once, and none is declared twice', async () => {
  await createServer()
  const declared: string[] = []
  for (const file of readdirSync('src/api', { recursive: true, encoding: 'utf8' })) {
    if (!file.endsWith('.ts') || file.endsWith('.test.ts')) continue
    const exported = Object.values(
      (await import(/* @vite-ignore */ `../../src/api/${file}`)) as Record<string, unknown>,
    )
    for (const table of exported.filter((one) => one && typeof one === 'object')) {
      for (const one of Object.values(table as Record<string, OperationInfo>)) {
        if (one && typeof one.path === 'string' && one.method) declared.push(`${one.method} ${one.path}`)
      }
    }
  }
  const answers = answered.map(({ operation }) => `${operation.method} ${operation.path}`)
  expect(declared.length).toBeGreaterThan(40)
  expect(declared.filter((one) => !answers.includes(one))).toEqual([])
  expect(declared.filter((one, i) => declared.indexOf(one) !== i)).toEqual([])
}, 30_000)
