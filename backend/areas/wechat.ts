import { createHash } from 'node:crypto'
import { wechatApi, type WeChatBinding } from '@/api/wechat'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { requireOwn } from '../server/rights'

const bindings = collection<WeChatBinding & { userId: string }>('wechatBindings', () => [])
const bindingOf = (userId: string) => bindings.find((one) => one.userId === userId)

// `bind` 1 says that a WeChat account is bound, `subscribe` 1 that it follows the service account.
answer(wechatApi.userBindInfo, ({ user }) => bindingOf(user.id) ?? { id: '', bind: 0, subscribe: 0 })
answer(wechatApi.getAccessToken, () => 'stand-in')

/** Stands in for WeChat: each code signs in a person of its own. */
answer(wechatApi.authorise, ({ params }) => {
  if (!params.code) refuse('微信授权失败')
  const id = createHash('sha1').update(params.code).digest('hex').slice(0, 20)
  return { nickname: '田间地头', gender: 1, avatar: '', authOpenId: `open-${id}`, unionId: `union-${id}` }
})

answer(wechatApi.saveBind, ({ params, user }) => {
  if (!params.authOpenId) refuse('微信授权失败')
  const othersBinding = bindings.find((one) => one.authOpenId === params.authOpenId && one.userId !== user.id)
  if (othersBinding) refuse('该微信已绑定其他帐号')
  return bindings.save({ id: bindingOf(user.id)?.id, userId: user.id, bind: 1, subscribe: 0, ...params }).id
})

/** Invites the officer to follow the service account. Here he does so at once. */
answer(wechatApi.sendPublishMSG, ({ params, user }) => {
  const binding = requireOwn(
    bindings.find((one) => one.authOpenId === params.openId) ?? refuse('尚未绑定微信'),
    user,
  )
  bindings.save({ id: binding.id, subscribe: 1 })
})
answer(wechatApi.unBind, ({ params, user }) => {
  bindings.remove(requireOwn(bindings.get(params.ids) ?? refuse('尚未绑定微信'), user).id)
})
