import { createCanvas } from '@napi-rs/canvas'
import type { FastifyInstance } from 'fastify'
import { beforeEach, describe, expect, it } from 'vitest'
import { authApi } from '@/api/auth'
import { checkObjectsApi } from '@/api/checkObject'
import { customerServiceApi } from '@/api/customerService'
import { commonApi } from '@/api/common'
import { filesApi } from '@/api/file'
import type { OperationInfo } from '@/api/operation'
import { orgPeopleApi } from '@/api/orgPeople'
import { userApi } from '@/api/user'
import { accounts, sessions } from '../areas/accounts'
import { pushUnreadCounts } from '../areas/messages'
import { paperPdf } from '../documents/papers/paper'
import { resetCollections } from './collection'
import { fileAddress, storeFile } from './files'
import { rememberSearch } from './history'
import { clearFaults, orderFault, type Fault } from './faults'
import { addressOf } from './routes'
import { createServer } from './server'
import { callsTo } from './testing'

const app: FastifyInstance = await createServer()
beforeEach(() => {
  resetCollections()
  clearFaults()
})

const { call, tokenFor } = callsTo(app)

describe('rights', () => {
  it('end with the login', async () => {
    expect(await call(userApi.getUserInfo)).toMatchObject({ status: 401, body: '登录已失效，请重新登录' })
    const token = await tokenFor('13800000001')
    expect(await call(userApi.getUserInfo, {}, token)).toMatchObject({ user: { name: '陈立农' } })
    await call(authApi.logout, {}, token)
    expect(await call(userApi.getUserInfo, {}, token)).toMatchObject({ status: 401 })
  })

  it('stop at colleagues, other units and other officers’ records', async () => {
    const token = await tokenFor('13800000001')
    const ownUnit = '101'
    const otherUnit = '102'
    const outsider = { id: '12', lawNumber: '1' }
    for (const [operation, params] of [
      // The profile of a colleague.
      [userApi.saveInfo, { id: '2', name: '改名' }],
      [userApi.saveLawNumber, { userDTOList: [{ id: '3', lawNumber: '69' }, outsider] }],
      [userApi.getUserList, { 'companyDTO.id': otherUnit }],
      [commonApi.saveForGp, { paramCode: 'office_name', paramValue: '某局', officeId: otherUnit }],
      // Nobody changes through the app where fines are paid, not even an officer of the unit.
      [commonApi.saveForGp, { paramCode: 'pay_fine_bank', paramValue: '某银行', officeId: ownUnit }],
      // A notice that a colleague has written.
      [orgPeopleApi.delete, { ids: '1' }],
    ] as const)
      expect(await call(operation, params, token), operation.path).toMatchObject({ status: 403 })
    // 吴建田 has the id 3. His number was refused together with the outsider's, so it isn't stored either.
    const { data } = await call(userApi.appUserList, { name: '吴建田' }, token)
    expect(data).toMatchObject([{ userInfoDTO: { lawNumber: null } }])
  })
})

it('popular searches show what officers look for in laws, but not whom they investigate', async () => {
  const token = await tokenFor('13800000001')
  const popularSearches = (moduleCode: string) => call(commonApi.queryListAll, { moduleCode, size: 5 }, token)
  const search = { current: 1, size: 10, searchKey: '利民' }
  expect((await call(checkObjectsApi.list, search, token)).data.records.length).toBeGreaterThan(0)
  expect((await popularSearches('CheckObjectsDirectory')).data).toEqual([])
  expect((await popularSearches('lawRegulations')).data).toHaveLength(5)
})

it('without a login, only an applicant may send a file, from the phone on which he has entered his password', async () => {
  const post = (deviceCode: string, { path }: OperationInfo, payload: object | string, type: string) =>
    app.inject({
      method: 'POST',
      url: addressOf(path),
      headers: { deviceCode, 'Content-Type': type },
      payload,
    })
  const formPart = (head: string, text: string) =>
    `--x\r\nContent-Disposition: form-data; ${head}\r\n\r\n${text}\r\n`
  const photo =
    formPart('name="uploadPath"', 'system-server/registAudit') +
    formPart('name="file"; filename="a.png"', 'x') +
    '--x--'
  const upload = async (phone: string) =>
    (await post(phone, filesApi.upload, photo, 'multipart/form-data; boundary=x')).statusCode
  expect(await upload('his')).toBe(401)
  // This account still waits for approval, so the login is refused.
  const login = { loginMethod: '2', loginAddress: '', loginName: '13800000006', password: 'Zhifa@2026' }
  await post('his', authApi.login, login, 'application/json')
  expect([await upload('his'), await upload('another')]).toEqual([200, 401])
})

it.each(['text/plain', 'application/json'])('a mere text sent as %s is refused', async (type) => {
  const url = addressOf(authApi.login.path)
  const response = await app.inject({
    method: 'POST',
    url,
    headers: { 'Content-Type': type },
    payload: '"ab"',
  })
  expect(response.statusCode).toBeGreaterThanOrEqual(400)
  expect(response.statusCode).toBeLessThan(500)
})

it('an officer can fill in a colleague’s missing certificate number, but not replace it', async () => {
  const token = await tokenFor('13800000001')
  const saveNumber = (lawNumber: string) =>
    call(userApi.saveLawNumber, { userDTOList: [{ id: '3', lawNumber }] }, token)
  expect(await saveNumber(' ')).toMatchObject({ msg: '请输入执法证号' })
  expect(await saveNumber('69003')).toMatchObject({ code: 'S0000' })
  expect(await saveNumber('69004')).toMatchObject({ msg: '吴建田已有执法证号' })
})

it('saving an object in the directory doesn’t change its rating', async () => {
  const token = await tokenFor('13800000001')
  const id = { checkObjectsDirectoryId: '3' }
  const { data } = await call(checkObjectsApi.getById, id, token)
  // `areaDesc` has to be sent, but isn't answered.
  await call(
    checkObjectsApi.save,
    { ...data, areaDesc: '禾川省青穗市西畴区柳塘乡', creditLevel: 5, unitLegalPerson: '余播种' },
    token,
  )
  const after = (await call(checkObjectsApi.getById, id, token)).data
  expect(after).toEqual({ ...data, unitLegalPerson: '余播种' })
  expect(data.creditLevel).toBeLessThan(5)
})

it('search history is the officer’s own, newest first, and holds what he typed once', async () => {
  const [token, other] = [await tokenFor('13800000001'), await tokenFor('13800000002')]
  const module = { moduleCode: 'notifyIssue', size: '6' }
  for (const searchKey of ['检查', '值班', '检查', ' '])
    await call(orgPeopleApi.appIssueList, { searchKey, isSelf: 'false' }, token)
  const { data } = await call(commonApi.searchHistory, module, token)
  expect(data.map((one: { label: string }) => one.label)).toEqual(['检查', '值班'])
  expect((await call(commonApi.searchHistory, module, other)).data).toEqual([])

  // Searches for products are remembered by law type, which is the `searchContentType`.
  rememberSearch('1', 'pdtProduct', { searchKey: '敌敌畏', searchContentType: '2' })
  for (const [searchContentType, count] of Object.entries({ 1: 0, 2: 1 })) {
    const ofType = { moduleCode: 'pdtProduct', size: '6', searchContentType }
    expect((await call(commonApi.searchHistory, ofType, token)).data).toHaveLength(count)
  }

  // Only the officer himself can delete an entry.
  const newestEntry = { isDeleteAll: 'false', searchHistoryId: data[0].id, moduleCode: 'notifyIssue' }
  await call(commonApi.delete, newestEntry, other)
  expect((await call(commonApi.searchHistory, module, token)).data).toHaveLength(2)
  await call(commonApi.delete, newestEntry, token)
  expect((await call(commonApi.searchHistory, module, token)).data).toMatchObject([{ label: '值班' }])
})

describe('faults on request', () => {
  const info = userApi.getUserInfo
  it.each<[Fault, object]>([
    [401, { status: 401, body: '过期' }],
    [402, { status: 402 }],
    [403, { status: 403 }],
    [408, { status: 408 }],
    [500, { status: 500 }],
    ['loginGone', { status: 200, code: '' }],
  ])('%s is answered once', async (fault, answer) => {
    orderFault({ method: info.method, path: info.path, fault, text: '过期', times: 1 })
    const token = await tokenFor('13800000001')
    expect(await call(info, {}, token)).toMatchObject(answer)
    expect(await call(info, {}, token)).toMatchObject({ code: 'S0000' })
  })

  it('reach downloads too, and a connection can stay silent or end', async () => {
    await app.listen({ port: 0 })
    const { port } = app.server.address() as { port: number }
    const path = '/file-server/file/download'
    const ask = () => fetch(`http://localhost:${port}/api${path}`, { signal: AbortSignal.timeout(2000) })
    expect((await ask()).status).toBe(401)
    orderFault({ method: 'GET', path, fault: 503, times: 1 })
    expect((await ask()).status).toBe(503)
    orderFault({ method: 'GET', path, fault: 'silent', times: 1 })
    await expect(ask()).rejects.toThrow(/timeout/)
    orderFault({ method: 'GET', path, fault: 'cut', times: 1 })
    await expect(ask()).rejects.toThrow('fetch failed')
  })
})

it('the message socket serves only its own officer, and only while the login lasts', async () => {
  const token = await tokenFor('13800000001')
  const open = (userId: string) =>
    app.injectWS(
      `/websocket/system-server/msgRemindWebSocket/app/${userId}?token=${token}&domain=farm.example`,
    )
  const LOGIN_OVER = 4001
  const closeCodeOf = (socket: Awaited<ReturnType<typeof open>>) =>
    new Promise((done) => socket.on('close', (code) => done(code)))
  expect(await closeCodeOf(await open('2'))).toBe(LOGIN_OVER)

  const socket = await open('1')
  const firstMessage = new Promise((done) => socket.on('message', (text) => done(JSON.parse(String(text)))))
  pushUnreadCounts('1')
  expect(await firstMessage).toMatchObject({ total: expect.any(Number), mail: expect.any(Number) })
  sessions.remove(token)
  const closeCode = closeCodeOf(socket)
  pushUnreadCounts('1')
  expect(await closeCode).toBe(LOGIN_OVER)
})

it('an uploaded file is never served as a web page', async () => {
  const token = await tokenFor('13800000001')
  const address = storeFile(Buffer.from('<script>alert(1)</script>'), 'note')
  const url = `/api${address.replace('name=note', 'name=x.html')}`
  const { headers } = await app.inject({ url, headers: { token } })
  expect(headers).toMatchObject({ 'content-type': 'application/octet-stream' })
})

it('an officer’s profile takes no picture from elsewhere, and no colleague’s signature', async () => {
  const token = await tokenFor('13800000001')
  for (const photo of ['/auth-server/user/allowLogin?uuid=7', 'https://elsewhere.example/a.png']) {
    expect(await call(userApi.saveInfo, { id: '1', photo }, token)).toMatchObject({ msg: '图片地址有误' })
  }
  const colleaguesSignature = fileAddress('signatures/2.png', '签名.png')
  expect(await call(userApi.usersetSign, { sign: colleaguesSignature }, token)).toMatchObject({
    msg: '图片地址有误',
  })
  const uploadedPhoto = storeFile(Buffer.from('photo'), 'photo')
  expect(await call(userApi.saveInfo, { id: '1', photo: uploadedPhoto }, token)).toMatchObject({
    code: 'S0000',
  })
})

it('refuses what would keep everybody waiting: endless papers and questions, pictures that fill the memory', async () => {
  const token = await tokenFor('13800000001')
  const content = '输出要求'.repeat(10_000)
  await expect(paperPdf({ title: '笔录', blocks: [{ text: content.repeat(3) }] })).rejects.toThrow(
    '文书内容过长',
  )
  expect(await call(customerServiceApi.sendQuestion, { content }, token)).toMatchObject({ msg: '内容过长' })

  // Small files that claim to be huge pictures. Width and height of a PNG stand at these two places.
  const png = createCanvas(1, 1).toBuffer('image/png')
  png.writeUInt32BE(60_000, 16)
  png.writeUInt32BE(60_000, 20)
  // These two need only a few bytes, because each is of one colour.
  const webp = Buffer.from('5249464616000000574542505650384c0a0000002ffeffff0f000000000000', 'hex')
  const gif = Buffer.from('47494638396101000100000000' + '2c00000000803e803e00', 'hex')
  for (const picture of [png, webp, gif]) {
    const payload = new FormData()
    payload.append('file', new Blob([new Uint8Array(picture)]), 'note')
    const url = addressOf(filesApi.upload.path)
    const reply = await app.inject({ method: 'POST', url, headers: { token }, payload })
    expect(reply.json()).toMatchObject({ msg: '图片过大' })
  }
})

describe('logins', () => {
  const login = (password: string) =>
    call(authApi.login, { loginMethod: '2', loginAddress: '', loginName: '13800000002', password })

  it('can’t be guessed, also by many at once', async () => {
    const guesses = await Promise.all(Array.from({ length: 30 }, (_, i) => login(`guess ${i}`)))
    expect(guesses.filter(({ msg }) => msg === '用户名或密码错误')).toHaveLength(10)
    expect(await login('Zhifa@2026')).toMatchObject({ msg: '尝试次数过多，请稍后再试' })
    expect(await tokenFor('13800000001')).toBeTruthy()
  })

  it('by code can’t be guessed either, however often a new code is sent', async () => {
    const codeRequest = { mobile: '13800000002', serviceType: 'LOGIN_REGISTER' }
    const messages: string[] = []
    for (let i = 0; i < 5; i++) {
      await call(authApi.sendSms, codeRequest)
      for (let guess = 0; guess < 5; guess++)
        messages.push((await call(authApi.checkSmsCode, { ...codeRequest, code: 'none' })).msg)
    }
    // Each code allows five tries, and a mobile number 15 in an hour.
    expect(messages.filter((msg) => msg === '验证码错误')).toHaveLength(15)
  })

  it('end after 30 days, and on other phones as soon as the password is changed', async () => {
    const [lostPhone, ownPhone] = [await tokenFor('13800000002'), await tokenFor('13800000002')]
    const change = { id: '2', setPasswordFlag: 2, password: 'Zhifa@2026', newPassword: 'Nongye@2026' }
    expect(await call(authApi.setPassword, change, ownPhone)).toMatchObject({ code: 'S0000' })
    expect(await call(userApi.getUserInfo, {}, lostPhone)).toMatchObject({ status: 401 })
    expect(await call(userApi.getUserInfo, {}, ownPhone)).toMatchObject({ status: 200 })

    sessions.save({ id: ownPhone, since: Date.now() - 31 * 24 * 60 * 60_000 })
    expect(await call(userApi.getUserInfo, {}, ownPhone)).toMatchObject({ status: 401 })
  })
})

describe('what arrives', () => {
  const profile = { id: '1', name: '陈立农' }
  it.each([
    ['a number for a list', { ...profile, postIdList: 7 }, 400],
    ['a text for a list', { ...profile, postIdList: '7' }, 400],
    ['a record for a text', { ...profile, name: { length: 3 } }, 400],
    ['a missing id', { name: '陈立农' }, 400],
    ['null for a list', { ...profile, postIdList: null }, 200],
    ['a number for a text', { ...profile, email: 163 }, 200],
    ['what nobody declared', { ...profile, unitId: '102', roles: [{ enName: 'company_admin' }] }, 200],
    ['a prototype', JSON.parse('{"id":"1","__proto__":{"state":"x"},"userInfoDTO":{"__proto__":{}}}'), 200],
    ['more than anybody types', { ...profile, name: 'x'.repeat(2 ** 20) }, 413],
  ])('%s breaks nothing', async (_, params, status) => {
    const token = await tokenFor('13800000001')
    expect(await call(userApi.saveInfo, params, token)).toMatchObject({ status })
    const { data } = await call(userApi.appUserList, { name: '陈立农' }, token)
    expect(data).toMatchObject([{ companyDTO: { id: '101' }, postIdList: ['1'] }])
    expect(accounts.get('1')).toMatchObject({ state: 'active', roles: [{ enName: 'law_officer' }] })
  })
})
