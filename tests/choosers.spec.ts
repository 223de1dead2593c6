import { gpBasicApi } from '@/api/case/investigation'
import { checkObjectsApi } from '@/api/checkObject'
import { recognitionApi } from '@/api/recognition'
import { userApi } from '@/api/user'
import { isUnit } from '@/rules/checkObject'
import { expect, test } from './app'
import { photographSample } from './photograph'

test('an officer without a certificate number joins a case once his number is saved', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const picker = await app.open('pages/invesEvidence/basicInfo/checkPerson', { id: '1' })
  await expect(picker.getByRole('checkbox', { name: '陈立农' })).toBeDisabled()
  await picker.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('至少选择两个检查人员')).toBeVisible()

  // He isn't chosen while his number is missing, nor if it can't be saved.
  const officer = picker.getByRole('checkbox', { name: '吴建田' })
  const dialog = page.getByRole('dialog').filter({ hasText: '吴建田' })
  await officer.tap()
  await page.goBack()
  await expect(dialog).toBeHidden()
  await expect(officer).not.toBeChecked()
  await officer.tap()
  await dialog.getByRole('textbox', { name: '执法证号' }).tap()
  await page.keyboard.type(' ')
  await dialog.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('请输入执法证号', { exact: true })).toBeVisible()
  await dialog.getByRole('textbox', { name: '执法证号' }).tap()
  await page.keyboard.type('691010003')
  await app.fault(userApi.saveLawNumber, 500, { times: 1 })
  await dialog.getByRole('button', { name: '确定' }).tap()
  await expect(page.locator('.van-toast--loading')).toBeHidden()
  await dialog.getByRole('button', { name: '确定' }).tap()
  await expect(officer).toBeChecked()

  // Another officer is found by his name, and moved up in the order of the chosen.
  await picker.getByRole('button', { name: '搜索' }).tap()
  await picker.getByRole('searchbox').tap()
  await page.keyboard.type('杨')
  await picker.getByRole('checkbox', { name: '杨麦生' }).tap()
  await page.goBack()
  await picker.getByRole('tab', { name: '全部' }).tap()
  await picker.getByText('综合科', { exact: false }).first().tap()
  await picker.getByRole('button', { name: /已选择：3人/ }).tap()
  await page.getByRole('listitem').filter({ hasText: '杨麦生' }).getByRole('button', { name: '上移' }).tap()
  await page.getByRole('button', { name: '关闭' }).tap()
  await picker.getByRole('button', { name: '确认' }).tap()
  await expect(picker).toHaveCount(0)
  const { data } = await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId: '1' })
  expect(data.userList).toMatchObject([
    { userName: '陈立农' },
    { userName: '杨麦生' },
    { userName: '吴建田', lawNumber: '691010003' },
    // Officers whom the page hasn't shown stay in the case.
    { userName: '周晓禾' },
  ])
})

test('an officer without a certificate number must enter it before he can choose colleagues', async ({
  app,
  page,
}) => {
  await app.as('13800000003')
  const picker = await app.open('pages/invesEvidence/samplingForensics/checkPerson')
  const dialog = page.getByRole('dialog').filter({ hasText: '吴建田' })
  await dialog.getByRole('button', { name: '取消' }).tap()
  await expect(picker.getByRole('tab', { name: '全部' })).toBeDisabled()
  // The first tap on a colleague only asks for the officer's own number again.
  await picker.getByRole('checkbox', { name: '周晓禾' }).tap()
  await dialog.getByRole('textbox').tap()
  await page.keyboard.type('691010003')
  await dialog.getByRole('button', { name: '确定' }).tap()
  await picker.getByRole('checkbox', { name: '周晓禾' }).tap()
  await expect(picker.getByText('吴建田,周晓禾')).toBeVisible()
})

test('illegal acts are added to those of the case, and removed when its law type changes', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const gpId = '1'
  const caseBefore = await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId })
  const picker = await app.open('pages/comPages/checkUnlawful/index', { gpId, save: '1', lawTypeCode: '2' })
  await expect(picker.getByText(caseBefore.data.lawEhaviors)).toBeVisible()

  // The officer chooses all acts of a class, and one by its name.
  await picker.getByText('产品质量').tap()
  await picker.getByRole('checkbox', { name: '全选' }).tap()
  await page.goBack()
  await expect(picker.getByText('产品质量')).toBeVisible()
  await picker.getByRole('button', { name: '搜索' }).tap()
  await picker.getByRole('textbox').tap()
  await page.keyboard.type('台账')
  await picker.getByText('搜索', { exact: true }).tap()
  await picker.getByRole('checkbox', { name: /台账/ }).tap()

  // A colleague adds an act to the case meanwhile. It has to stay.
  const { id, lawTypeCode, ehaviorList } = caseBefore.data
  const added = { lawEhaviorId: '99', lawEhaviorName: '无证经营', classifyId: '9', classifyName: '许可' }
  const change = { gpId, id, lawTypeCode, ehaviorList: [...ehaviorList, added] }
  await app.call(gpBasicApi.gpProofSave, '13800000002', change)
  await picker.getByRole('button', { name: '确认' }).tap()
  await expect(picker).toHaveCount(0)
  const { data } = await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId })
  expect(data.ehaviorList.map((act) => act.classifyName)).toEqual(
    expect.arrayContaining(['产品质量', '产品质量', '台账档案', '许可']),
  )
  // Acts of other law types don't change the law type of the case.
  expect(data.lawTypeCode).toBe(caseBefore.data.lawTypeCode)

  // Acts and products belong to a law type: another one removes them from the case. The case's name goes too, because
  // it names an act.
  await app.open('pages/invesEvidence/basicInfo/index', { id: gpId })
  await page.getByText('执法类别').tap()
  await page.getByRole('button', { name: '肥料', exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('选择违法行为')).toBeVisible()
  await expect(page.getByText('选择违法产品')).toBeVisible()
  await expect(page.getByPlaceholder('请输入案件名称')).toBeEmpty()
})

test('a name that went with the former law type of a case is not stored again by an officer who still sees it', async ({
  app,
}) => {
  const gpId = '1'
  const readCase = async () => (await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId })).data
  const { id, caseName } = await readCase()
  await app.as('13800000001')
  const hub = await app.openInvestigation()
  await hub.getByText('案件基本信息').tap()
  const basics = app.screen('pages/invesEvidence/basicInfo/index')
  await expect(basics.getByPlaceholder('请输入案件名称')).toHaveValue(caseName)
  const change = { gpId, id, lawTypeCode: '2', lawType: '农药' }
  await app.call(gpBasicApi.gpProofSave, '13800000002', change)
  await basics.getByRole('button', { name: '确认' }).tap()
  await expect(basics).toHaveCount(0)
  expect((await readCase()).caseName).toBeFalsy()

  // What the officer types himself is stored, whatever a colleague changes meanwhile.
  await hub.getByText('案件基本信息').tap()
  await basics.getByPlaceholder('请输入案件名称').pressSequentially('过期农药案')
  await app.call(gpBasicApi.gpProofSave, '13800000002', { ...change, lawTypeCode: '3', lawType: '肥料' })
  await basics.getByRole('button', { name: '确认' }).tap()
  await expect(basics).toHaveCount(0)
  expect((await readCase()).caseName).toBe('过期农药案')
})

test('an act that is chosen while those of the case could not be loaded is added to them later', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const { data } = await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId: '1' })
  await app.fault(gpBasicApi.queryLawEhaviorClassifyById, 500, { times: 1 })
  const picker = await app.open('pages/comPages/checkUnlawful/index', { gpId: '1', lawTypeCode: '2' })
  await picker.getByRole('button', { name: '搜索' }).tap()
  await picker.getByRole('textbox').tap()
  await page.keyboard.type('台账')
  await picker.getByText('搜索', { exact: true }).tap()
  await picker.getByRole('checkbox', { name: /台账/ }).tap()
  await page.goBack()
  await picker.getByRole('button', { name: '重试' }).tap()
  await expect(picker.getByText(data.lawEhaviors)).toHaveText(/台账/)
})

test('a company that replaces a person as party of a case leaves that person in the directory', async ({
  app,
}) => {
  const person = { checkObjectsDirectoryId: '4' }
  const personBefore = (await app.call(checkObjectsApi.getById, '13800000001', person)).data
  await app.as('13800000001')
  const form = await app.open('pages/invesEvidence/basicInfo/manualEntry', {
    id: '1',
    objectId: person.checkObjectsDirectoryId,
  })
  await form.getByRole('radio', { name: '单位' }).tap()
  const typed = {
    企业名称: '新禾公司',
    信用代码: '91690001MA0000001X',
    法人: '罗满仓',
    联系电话: '13900000001',
  }
  for (const [name, text] of Object.entries(typed))
    await form.getByRole('textbox', { name }).pressSequentially(text)
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(form).toHaveCount(0)
  const { data } = await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId: '1' })
  expect(data.objectName).toBe('新禾公司')
  expect((await app.call(checkObjectsApi.getById, '13800000001', person)).data).toEqual(personBefore)
})

test('a namesake who replaces the party of a case, typed or read from his card, leaves that party in the directory', async ({
  app,
  page,
}) => {
  const person = { checkObjectsDirectoryId: '7' }
  const personBefore = (await app.call(checkObjectsApi.getById, '13800000001', person)).data
  await app.as('13800000001')
  const openForm = () => app.open('pages/invesEvidence/basicInfo/manualEntry', { id: '1', objectId: '7' })

  const form = await openForm()
  await form.getByLabel('出生日期').fill('1980-01-01')
  await form.getByLabel('身份证号').fill('510802198001011234')
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(form).toHaveCount(0)
  const { data: caseRecord } = await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId: '1' })
  expect(caseRecord.personIdcard).toBe('510802198001011234')

  const { personUsername: realName } = personBefore
  const data = { realName, identityCode: '510802196803051236', birthDate: '1968-03-05' }
  await page.route(`**${recognitionApi.card.path}`, (route) =>
    route.fulfill({ json: { code: 'S0000', data } }),
  )
  await openForm()
  await photographSample(app, form.getByRole('button', { name: '身份证识别' }), '1')
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(form.getByLabel('身份证号')).toHaveValue(data.identityCode)
  await expect(form.getByLabel('联系电话')).toHaveValue('')
  expect((await app.call(checkObjectsApi.getById, '13800000001', person)).data).toEqual(personBefore)
})

test("a party that is searched for takes the place of one that couldn't be loaded", async ({ app, page }) => {
  await app.as('13800000001')
  await app.platform({ location: { latitude: 30, longitude: 104 } })
  const openForm = () => app.open('pages/invesEvidence/basicInfo/manualEntry', { id: '1', objectId: '4' })
  // Leaves a draft for this party. It must not be put into the one that is searched for below.
  await (await openForm()).getByLabel('联系电话').pressSequentially('1')
  await app.fault(checkObjectsApi.getById, 500, { times: 1 })
  const form = await openForm()
  await expect(form.getByRole('button', { name: '重试' })).toBeVisible()
  await form.getByRole('button', { name: '搜索' }).tap()
  const search = app.screen('pages/invesEvidence/basicInfo/search')
  await search.getByRole('textbox').tap()
  await page.keyboard.type('春晖')
  await search.getByText('搜索', { exact: true }).tap()
  await search.getByRole('radio', { name: /春晖/ }).first().tap()
  await search.getByRole('button', { name: '确认' }).tap()
  await expect(form.getByLabel('企业名称')).toHaveValue(/春晖/)
  await expect(page.getByText('已恢复上次未提交的内容')).toHaveCount(0)
})

test('the directory holds each party once, with the corrections of all officers', async ({ app, page }) => {
  const [officer, colleague] = ['13800000001', '13800000002']
  const listParties = async () => {
    const reply = await app.call(checkObjectsApi.list, officer, { current: 1, size: 999 })
    return reply.data.records
  }
  const partiesBefore = await listParties()
  await app.as(officer)
  const basics = await app.open('pages/invesEvidence/basicInfo/index', { id: '1' })
  const form = app.screen('pages/invesEvidence/basicInfo/manualEntry')
  /** If the change replaces what a colleague wrote, the officer is asked first, and reads that text, `replaced`. */
  const changeParty = async (typed: Record<string, string>, replaced?: string) => {
    await basics.getByText('当事人').tap()
    for (const [label, text] of Object.entries(typed)) {
      await form.getByLabel(label).fill('')
      await form.getByLabel(label).pressSequentially(text)
    }
    await form.getByRole('button', { name: '确认' }).tap()
    if (replaced) {
      await expect(page.getByRole('dialog').getByText(replaced, { exact: true })).toBeVisible()
      await page.getByRole('button', { name: '继续保存' }).tap()
    }
    await expect(form).toHaveCount(0)
  }
  const { objectDirectoryId: id } = (await app.call(gpBasicApi.gpProofDetail, officer, { gpId: '1' })).data
  const party = partiesBefore.find((one) => one.checkObjectsDirectoryId === id)!
  const storedParty = async () => (await listParties()).find((one) => one.checkObjectsDirectoryId === id)

  const correctedParty = { ...party, unitMobile: '13900000002', unitLegalPerson: '罗满仓' }
  await test.step('corrects the party, of which the case has an older copy', async () => {
    const corrected = {
      ...party,
      unitMobile: '13900000002',
      // Has to be sent, but is never answered.
      areaDesc: '',
      // Is sent, too, but only inspections change it.
      creditLevel: 5,
      // The colleague empties the law types. The officer's form still has them, and his save puts them back.
      supervisesTypeCode: '',
    }
    await app.call(checkObjectsApi.save, colleague, corrected)
    await changeParty({ 法人: '罗满仓' })
    expect(await storedParty()).toEqual(correctedParty)
  })

  await test.step('enters another party', async () => {
    await changeParty({ 企业名称: '河口农资店', 信用代码: '91690001MA0000001X' })
    expect(await storedParty()).toEqual(correctedParty)
    expect(await listParties()).toHaveLength(partiesBefore.length + 1)
  })

  await test.step('enters a known party under another name', async () => {
    await changeParty(
      { 企业名称: '春晖肥料店', 信用代码: party.unitCreditCode.toLowerCase() },
      `企业名称：${party.unitName}`,
    )
    expect(await storedParty()).toEqual({ ...correctedParty, unitName: '春晖肥料店' })
    expect(await listParties()).toHaveLength(partiesBefore.length + 1)
  })

  const storedCase = async () => (await app.call(gpBasicApi.gpProofDetail, officer, { gpId: '1' })).data
  const { id: basicId, lawTypeCode } = await storedCase()
  const colleagueSaves = (changes: object) =>
    app.call(gpBasicApi.gpProofSave, colleague, { gpId: '1', id: basicId, lawTypeCode, ...changes })

  await test.step('changes the address while a colleague changes the owner', async () => {
    await basics.getByText('当事人').tap()
    await form.getByLabel('详细地址').fill('南街1号')
    await colleagueSaves({ unitLegalPerson: '白禾' })
    await form.getByRole('button', { name: '确认' }).tap()
    await expect(form).toHaveCount(0)
    expect(await storedCase()).toMatchObject({ unitLegalPerson: '白禾', unitAddress: '南街1号' })
  })

  await test.step('looks at the party while a colleague replaces it', async () => {
    await basics.getByText('当事人').tap()
    await expect(form.getByLabel('企业名称')).toHaveValue('春晖肥料店')
    const otherParty = partiesBefore.find((one) => isUnit(one) && one.checkObjectsDirectoryId !== id)!
    const otherPartyInCase = {
      unitName: otherParty.unitName,
      objectDirectoryId: otherParty.checkObjectsDirectoryId,
    }
    await colleagueSaves(otherPartyInCase)
    await app.fault(gpBasicApi.gpProofDetail, 503, { times: 1 })
    await form.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('保存失败')).toBeVisible()
    await form.getByRole('button', { name: '确认' }).tap()
    await expect(form).toHaveCount(0)
    expect(await storedCase()).toMatchObject(otherPartyInCase)
  })
})

test('an officer who goes on with a draft of a party decides about what a colleague has changed since', async ({
  app,
  page,
}) => {
  const [officer, colleague] = ['13800000001', '13800000002']
  const partyId = { checkObjectsDirectoryId: '3' }
  const storedParty = async () => (await app.call(checkObjectsApi.getById, officer, partyId)).data
  await app.as(officer)
  const form = await app.open('pages/invesEvidence/basicInfo/manualEntry', { id: '1', objectId: '3' })
  const [mobile, address] = [form.getByLabel('联系电话'), form.getByLabel('详细地址')]
  await expect(mobile).not.toHaveValue('')
  await mobile.fill('13900000001')
  await address.fill('南街1号')

  const party = await storedParty()
  await app.call(checkObjectsApi.save, colleague, {
    ...party,
    supervisesType: party.supervisesTypeCode,
    areaDesc: '',
    creditLevel: 5,
    unitMobile: '13900000002',
    unitAddress: '西街9号',
  })

  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).tap()
  const save = () => form.getByRole('button', { name: '确认' }).tap()
  await save()
  // An address can have several lines, so both texts are joined. About the telephone number the officer is asked.
  await expect(address).toHaveValue('西街9号\n南街1号')
  await address.fill('南街1号')
  await save()
  await expect(page.getByRole('dialog').getByText('联系电话：13900000002')).toBeVisible()
  await page.getByRole('button', { name: '继续保存' }).tap()
  await expect(form).toHaveCount(0)
  expect(await storedParty()).toMatchObject({ unitMobile: '13900000001', unitAddress: '南街1号' })
})

test('a person who is not in the directory can replace the inspected unit', async ({ app }) => {
  await app.as('13800000001')
  const args = { id: '1', objectId: '3', isLawEnforcement: 'true' }
  const form = await app.open('pages/invesEvidence/basicInfo/manualEntry', args)
  await expect(form.getByLabel('企业名称')).not.toHaveValue('')
  // An inspected unit that is in the directory can't be turned into a person.
  await expect(form.getByText('当事人类型')).toBeHidden()
  await app.platform({ location: { latitude: 30, longitude: 104 } })
  await form.getByRole('button', { name: '搜索' }).tap()
  const search = app.screen('pages/invesEvidence/basicInfo/search')
  await expect(search.getByText('选择检查对象', { exact: true })).toBeVisible()
  await search.getByRole('button', { name: '手动输入' }).tap()
  await expect(form.getByRole('radio', { name: '个体工商户/自然人' })).toBeChecked()
  await expect(form.getByLabel('姓名')).toHaveValue('')
})

/** Addresses and screens must take these signs as they are. */
const LONG_NAME = `${'丰收'.repeat(25)}&%#<b>"' 农`

test('a unit is entered by hand into the directory and its case, and found again', async ({ app, page }) => {
  await app.as('13800000001')
  const form = await app.open('pages/invesEvidence/basicInfo/manualEntry', { id: '1' })
  const type = async (label: string, text: string) => {
    await form.getByRole('textbox', { name: label }).tap()
    await page.keyboard.type(text)
  }
  await form.getByRole('radio', { name: '单位' }).tap()
  await type('企业名称', LONG_NAME)
  await form.getByRole('button', { name: '监管类别' }).tap()
  await page.getByRole('button', { name: '农药' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('请输入企业类型')).toBeVisible()
  await form.getByRole('checkbox', { name: '经营' }).tap()
  await type('信用代码', '91690001MA0000001X')
  await type('法人', '罗满仓')
  await type('联系电话', '12345')
  await form.getByRole('button', { name: '所在地区' }).tap()
  const area = app.screen('pages/register/selectArea')
  for (const name of ['东篱区', '柳塘乡']) await area.getByRole('button', { name }).tap()
  await area.getByRole('button', { name: '确认' }).tap()
  await expect(form.getByText('禾川省青穗市东篱区柳塘乡')).toBeVisible()
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('请输入正确的联系电话')).toBeVisible()
  await type('联系电话', '67')

  // The directory has stored the unit already, so that a second save must not add it again.
  await app.fault(gpBasicApi.gpProofSave, 500, { times: 1 })
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(page.locator('.van-toast--loading')).toBeHidden()
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(form).toHaveCount(0)
  const { data } = await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId: '1' })
  expect(data).toMatchObject({ objectName: LONG_NAME, supervisesType: '2', personUsername: null })

  await page.setViewportSize({ width: 320, height: 640 })
  await app.platform({ location: { latitude: 30, longitude: 104 } })
  const secondForm = await app.open('pages/invesEvidence/basicInfo/manualEntry', { objectId: '3' })
  await secondForm.getByRole('button', { name: '搜索' }).tap()
  const search = app.screen('pages/invesEvidence/basicInfo/search')
  await search.getByRole('textbox').tap()
  await page.keyboard.type('%#<b>')
  await search.getByText('搜索', { exact: true }).tap()
  await expect(search.getByText(/\dkm$/)).toBeVisible()
  await search.getByRole('radio').tap()
  await search.getByRole('button', { name: '确认' }).tap()
  await expect(secondForm.getByRole('textbox', { name: '企业名称' })).toHaveValue(LONG_NAME)
  await expect(secondForm.getByRole('textbox', { name: '法人' })).toHaveValue('罗满仓')
})

test('a party is read from a photo of the identity card, and found in the directory by it', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const form = await app.open('pages/invesEvidence/basicInfo/manualEntry')
  /** Photographs a sample card, or the sample text, which is no card. */
  const readCard = async (card: string) => {
    await photographSample(app, form.getByRole('button', { name: '身份证识别' }), card)
    await page.getByRole('button', { name: '确定' }).tap()
  }
  const name = form.getByRole('textbox', { name: '姓名' })
  await name.tap()
  await page.keyboard.type('白禾')
  await readCard('text')
  await expect(page.getByText('未识别到居民身份证信息，请重新拍摄')).toBeVisible()
  await expect(name).toHaveValue('白禾')

  await readCard('1')
  await expect(name).toHaveValue('罗满仓')
  await expect(form.getByRole('textbox', { name: '身份证号' })).toHaveValue(/^69\d{15}[\dX]$/)
  await expect(form.getByRole('radio', { name: '女' })).toBeChecked()
  // The directory has an entry for this woman, which says more than her card.
  await expect(form.getByLabel('联系电话')).toHaveValue('13700000001')
  await expect(form.getByText(/^禾川省青穗市/)).toBeVisible()

  // The next person isn't in the directory. The form must not keep anything of the woman before.
  const data = { realName: '高田亩', sex: '男', identityCode: '510802198001011234' }
  await page.route(`**${recognitionApi.card.path}`, (route) =>
    route.fulfill({ json: { code: 'S0000', data } }),
  )
  await readCard('1')
  await expect(name).toHaveValue('高田亩')
  await expect(form.getByLabel('联系电话')).toHaveValue('')
  await expect(form.getByText(/^禾川省青穗市/)).toHaveCount(0)
})
