import { randomBytes } from 'node:crypto'
import { authApi } from '@/api/auth'
import { answer, refuse } from '../server/answer'
import { accounts, passwordFits, sessions } from './accounts'

answer(authApi.login, ({ params }) => {
  const account = accounts.find((one) => one.loginName === params.loginName)
  if (!account) refuse('帐号不存在', 'A0201')
  if (!passwordFits(params.password ?? '', account.passwordHash)) refuse('用户名或密码错误', 'A0200')
  const token = randomBytes(24).toString('hex')
  sessions.save({ id: token, userId: account.id, since: Date.now() })
  return { token }
})

answer(authApi.logout, ({ token }) => {
  sessions.remove(token)
})
