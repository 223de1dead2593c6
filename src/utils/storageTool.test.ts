// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { storageTool } from './storageTool'

const { data, crypto, recover } = storageTool

test('keeps values in the form that other builds read', () => {
  data.set('agreed', true)
  data.set('themeColor', '#2F80D1')
  // Encrypted by the key that all builds share.
  expect(localStorage.getItem('agreed')).toBe('348d5ad0b5f58095119ddf4f5fc4fc59')
  expect(localStorage.getItem('themeColor')).toBe('76227c028b340b7cea6cd4a18bd2006f')
})

test('gives back a copy, and null for what is missing or unreadable', () => {
  data.set('case', { name: '陈立农', steps: [1, 2] })
  data.get<{ name: string }>('case')!.name = 'changed'
  expect(data.get('case')).toEqual({ name: '陈立农', steps: [1, 2] })
  localStorage.setItem('plain', '{"a":1}')
  localStorage.setItem('otherKey', crypto.AES.encrypt('1', 'MDEyMzQ1Njc4OWFiY2RlZg=='))
  expect([data.get('never'), data.get('plain'), data.get('otherKey')]).toEqual([null, null, null])
})

test('a full phone keeps what it is given until the app ends', () => {
  data.set('answers', ['old'])
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full')
  })
  data.set('answers', ['old', 'new'])
  expect(data.get('answers')).toEqual(['old', 'new'])
  setItem.mockRestore()
  data.set('answers', ['new'])
  expect(data.get('answers')).toEqual(['new'])
  data.remove('answers')
  expect(data.get('answers')).toBeNull()
})

test('a form takes over the values of a record, but no fields that it lacks itself', () => {
  const form = { a: 1, b: 2 }
  const record = { b: null, c: 3 }
  expect(recover.recoverData(form, record)).toEqual({ a: 1, b: null })
})
