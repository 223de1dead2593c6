import { expect, test, vi } from 'vitest'
import type { Mail } from '@/api/mailMessage'
import { quote } from './quote'

vi.mock('@/services/session', () => ({ currentUser: () => ({ name: '陈立农' }) }))

test.each([
  ['a colleague', { id: '2', name: '周晓禾' }, '周晓禾'],
  ['the officer himself, whose name the mail lacks', { id: '1' }, '陈立农'],
  ['nobody', null, ''],
])('a quote says who sent the mail: %s', (_, sender, name) => {
  const mail = { sender, mailDTO: { title: '开会', content: '' } } as unknown as Mail
  expect(quote(mail)).toContain(`发件人:${name}</div>`)
})
