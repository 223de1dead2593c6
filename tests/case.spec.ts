import { deliveryProofApi } from '@/api/case/delivery'
import { gpBasicApi, proofCaseApi, type CaseChange } from '@/api/case/investigation'
import { proofInquiryApi } from '@/api/case/inquiry'
import { proofSamplingApi } from '@/api/case/sampling'
import { proofSealDeciApi } from '@/api/case/sealDecision'
import { proofSiterecordApi } from '@/api/case/siteRecord'
import { processApi } from '@/api/workflow'
import { expect, eachTry, loseAnswer, test } from './app'
import { approve } from './approve'
import { signWithFinger, swipeLeft } from './fingers'

test('a record on site: begun from its case, written, shown as a paper and signed', async ({ app, page }) => {
  await page.clock.install()
  await app.as('13800000001')
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })

  const form = app.screen('pages/invesEvidence/checkRecord/infoRecord')
  await test.step('writes where the inspection was, and restarts the app', async () => {
    await hub.getByText('制作现场检查（勘验）笔录').click()
    await page.getByRole('button', { name: '新增现场检查笔录' }).click()
    await expect(form.getByLabel('农业行政处罚机关全称')).toHaveValue('青穗市农业农村局')
    await form.getByLabel('检查地点').pressSequentially('东街12号 <b>&"100%"')
    // Half a second after the last key the phone has stored the text, and may end the app.
    await page.clock.runFor(500)
    await page.reload()
    await page.getByRole('button', { name: '继续填写' }).click()
    await expect(form.getByLabel('检查地点')).toHaveValue(/^禾川省.+号东街12号 <b>&"100%"$/)
  })

  await test.step('writes what was seen, and leaves half-way', async () => {
    await form.getByText('输入现场检查情况').click()
    const editor = app.screen('pages/invesEvidence/checkRecord/detail')
    await expect(editor.getByPlaceholder('请输入检查情况')).toBeEditable()
    await editor.getByPlaceholder('请输入检查情况').pressSequentially('货架上有过期农药。')
    await page.goBack()
    await form.getByText('输入现场检查情况').click()
    await page.getByRole('button', { name: '继续填写' }).click()
    await expect(editor.getByPlaceholder('请输入检查情况')).toHaveValue('货架上有过期农药。')
    await editor.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
    // What is typed after a save isn't lost when the officer goes back.
    await editor.getByPlaceholder('请输入检查情况').pressSequentially('货架下有空瓶。')
    await editor.getByRole('button', { name: '返回' }).last().click()
    await form.getByText('已输入现场检查情况').click()
    await page.getByRole('button', { name: '继续填写' }).click()
    await expect(editor.getByPlaceholder('请输入检查情况')).toHaveValue('货架上有过期农药。货架下有空瓶。')
    await editor.getByRole('button', { name: '确认' }).click()
    await editor.getByRole('button', { name: '返回' }).last().click()
    await expect(form.getByText('已输入现场检查情况')).toBeVisible()
  })

  const viewer = app.screen('pages/comPages/webView/viewBook')
  await test.step("can't have a paper signed that the phone can't show", async () => {
    await page.route(
      /file\/download/,
      (route) => route.fulfill({ body: '%PDF-1.4', contentType: 'application/pdf' }),
      {
        times: 1,
      },
    )
    await form.getByText('文书预览并签字').click()
    await expect(viewer.getByText('文件无法显示')).toBeVisible()
    await expect(viewer.getByRole('button', { name: '当事人签字' })).toHaveCount(0)
    await viewer.getByRole('button', { name: '重试' }).click()
    await expect(viewer.locator('canvas').first()).toBeVisible()
  })

  const signature = app.screen('pages/invesEvidence/signature/index')
  await test.step('lets the party draw a signature', async () => {
    await viewer.getByRole('button', { name: '当事人签字' }).click()
    await signature.getByText('以上内容我已看过，情况属实。').click()
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('请先完成签名')).toBeVisible()
    await signWithFinger(page, signature.locator('canvas'))
  })

  // A colleague changes what the party has read. The back end tells changes apart by the second, so this one has to
  // come a second later.
  const id = new URLSearchParams(page.url().split('?')[1]).get('id')!
  await page.waitForTimeout(1000)
  const colleaguesChange = { id, siteRecord: '货架上没有农药。', place: '' }
  await app.call(proofSiterecordApi.save, '13800000002', colleaguesChange)

  await test.step('has the party read the changed record, and sign it', async () => {
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('周晓禾已修改此内容')).toBeVisible()
    await page.goBack()
    await expect(viewer.locator('canvas').first()).toBeVisible()
    await viewer.getByRole('button', { name: '当事人签字' }).click()
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).tap()
    await expect(page.getByText('签名成功')).toBeVisible()
    await expect(viewer.getByRole('button', { name: '见证人签字' })).toBeVisible()
    await page.goBack()
    await expect(form.getByText('已签字确认')).toBeVisible()
  })

  // The colleague has emptied the place. An unsigned form would now propose the place where the phone is. In a signed
  // one this would be a change, and the officer would be asked to give up the signature before he sees the paper.
  await test.step('looks at the signed record without being asked anything', async () => {
    await app.platform({ location: { latitude: 29.1, longitude: 113.2 } })
    await app.open('pages/invesEvidence/checkRecord/infoRecord', { id })
    await expect(form.getByText('已签字确认')).toBeVisible()
    // In this time an unsigned form would have proposed the place.
    await page.clock.runFor(500)
    await form.getByText('文书预览并签字').click()
    await expect(viewer.locator('canvas').first()).toBeVisible()
  })
})

test('who only corrects the name of the person in a record keeps the details of the person', async ({
  app,
  page,
}) => {
  const person = { litigantName: '罗满仓', litigantIdcard: '510802198001011234' }
  const { id } = (await app.call(proofSiterecordApi.save, '13800000001', { gpId: '1', ...person })).data
  const readRecord = async () =>
    (await app.call(proofSiterecordApi.detail, '13800000001', { id, gpId: '1' })).data
  await app.as('13800000001')
  const form = await app.open('pages/invesEvidence/checkRecord/infoRecord', { id })
  const name = form.getByLabel('当事人')
  const save = form.getByRole('button', { name: '保存' })
  async function changeNameBeforeRestart() {
    await name.pressSequentially('元')
    // The phone ends the app.
    await page.reload()
    await page.getByRole('button', { name: '继续填写' }).tap()
  }

  await changeNameBeforeRestart()
  // The officer takes his change back.
  await name.press('End')
  await name.press('Backspace')
  await save.tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(await readRecord()).toMatchObject(person)

  await changeNameBeforeRestart()
  await save.tap()
  await page.getByRole('button', { name: '是，保留' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(await readRecord()).toMatchObject({ ...person, litigantName: '罗满仓元' })
})

test('an officer keeps his place in a long list of documents, but sees the one that he has just added', async ({
  app,
  page,
}) => {
  for (let i = 0; i < 12; i++) await app.call(deliveryProofApi.save, '13800000001', { gpId: '1' })
  await app.as('13800000001')
  const hub = await app.openInvestigation()
  await hub.getByText('送达回证').tap()
  const list = app.screen('pages/invesEvidence/deliveryProof/index')
  const rows = list.locator('.paged-row')
  await expect(async () => {
    await rows.last().scrollIntoViewIfNeeded()
    expect(await rows.count()).toBe(12)
  }).toPass()
  const form = app.screen('pages/invesEvidence/deliveryProof/addEdit')
  const comeBackFromForm = async () => {
    const rowsAgain = page.waitForResponse(`**${deliveryProofApi.list.path}*`)
    await page.goBack()
    await rowsAgain
    await expect(form).toHaveCount(0)
  }
  await rows.last().tap()
  await expect(form.getByLabel('受送达人')).toBeVisible()
  await comeBackFromForm()
  await expect(rows.last()).toBeInViewport()

  await list.getByRole('button', { name: '新增' }).tap()
  await form.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  await comeBackFromForm()
  await expect(rows.first()).toContainText('春晖肥料')
  await expect(rows.first()).toBeInViewport()
})

test('a receipt prepared on an earlier day says when it is handed over', async ({ app, page }) => {
  await app.as('13800000001')
  const prepared = { gpId: '1', deliveryTime: '2026-12-01 18:30', remark: '一式两份' }
  const { id } = (await app.call(deliveryProofApi.save, '13800000001', prepared)).data
  const stored = async () => (await app.call(deliveryProofApi.detail, '13800000001', { id, gpId: '1' })).data
  const form = await app.open('pages/invesEvidence/deliveryProof/addEdit', { id })
  await form.getByText('文书预览并签字').tap()
  const viewer = app.screen('pages/comPages/webView/viewBook')
  const signature = app.screen('pages/invesEvidence/signature/index')
  /** Lets the party sign for the receipt. The officer is asked first whether its time is to be changed to now. */
  const beginToSign = async (answer: string) => {
    await viewer.getByRole('button', { name: '收件人签字' }).tap()
    await page.getByRole('dialog').getByRole('button', { name: answer }).tap()
    await expect(signature.locator('canvas')).toBeVisible()
  }
  await beginToSign('不改')
  expect(await stored()).toMatchObject(prepared)
  await page.goBack()
  await beginToSign('改为现在')
  await signWithFinger(page, signature.locator('canvas'))
  await signature.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('签名成功')).toBeVisible()
  // Swedish dates are written as records write them: 2026-03-01.
  const today = await page.evaluate(() => new Date().toLocaleDateString('sv'))
  expect(await stored()).toMatchObject({
    remark: '一式两份',
    deliveryTime: expect.stringContaining(today),
    receiverSign: expect.stringMatching(/./),
  })
})

test('a sampling voucher takes its products, its party and its officers from the case', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })

  const form = app.screen('pages/invesEvidence/samplingForensics/addEdit')
  await test.step('begins a voucher, and throws away what was typed', async () => {
    await hub.getByText('制作抽样取证凭证').click()
    await page.getByRole('button', { name: '新增' }).last().click()
    await expect(form.getByText('因你单位涉嫌')).toBeVisible()
    await expect(form.getByText('禾丰玉100,瑞田油139')).toBeVisible()
    await expect(form.getByLabel('抽样地点')).toHaveValue(/^禾川省.+号$/)
    // After the officer has thrown his text away, the form holds the proposed values again.
    await form.getByLabel('当事人').pressSequentially('甲')
    await page.reload()
    await page.getByRole('button', { name: '放弃' }).click()
    await expect(form.getByLabel('当事人')).not.toHaveValue(/甲/)
    await expect(form.getByLabel('抽样地点')).toHaveValue(/^禾川省.+号$/)
  })

  // An act that is chosen for the voucher joins the case only once the officer has confirmed the dialog and saved the
  // voucher.
  const acts = async () =>
    (await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId: '1' })).data.lawEhaviors
  const actsBefore = await acts()
  const label = '销售的种子没有标签或者标签内容不符合规定'

  await test.step('chooses an act, but cancels the dialog', async () => {
    await form.getByRole('button', { name: actsBefore }).click()
    await page.getByRole('button', { name: '选择', exact: true }).click()
    await page.getByText('标签标识').click()
    await page.getByRole('checkbox', { name: label }).click()
    await page.getByRole('button', { name: '确认' }).click()
    await page.getByRole('button', { name: '取消', exact: true }).click()
    await form.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
    expect(await acts()).toBe(actsBefore)
  })

  // A colleague adds an act to the case meanwhile. It has to stay there.
  const { data: caseRecord } = await app.call(gpBasicApi.gpProofDetail, '13800000002', { gpId: '1' })
  const added = { lawEhaviorId: '99', lawEhaviorName: '无证经营', classifyId: '9', classifyName: '许可' }
  const change = { gpId: '1', id: caseRecord.id, ehaviorList: [...caseRecord.ehaviorList, added] }
  await app.call(gpBasicApi.gpProofSave, '13800000002', change)

  /** Opens the chooser from the voucher's sentence, changes the choice by `tap`, and saves the voucher. */
  async function chooseAndSave(tap?: () => Promise<void>) {
    await form.getByRole('button', { name: actsBefore }).click()
    await page.getByRole('button', { name: '选择', exact: true }).click()
    await tap?.()
    await page.getByRole('button', { name: '确认' }).click()
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await form.getByRole('button', { name: '保存' }).click()
  }

  await test.step('adds the act to the case, beside the one that a colleague added', async () => {
    await app.fault(gpBasicApi.gpProofSave, 503, eachTry)
    // The chooser still has the act that was ticked before the dialog was cancelled.
    await chooseAndSave()
    await expect(page.getByText('未收到服务器答复，请检查网络后重试')).toBeVisible()
    // The first try has changed the voucher, but not the case.
    await chooseAndSave()
    await expect.poll(acts).toBe(`${actsBefore},${label},无证经营`)
  })

  await test.step('takes the act out of the voucher and the case again', async () => {
    await chooseAndSave(async () => {
      await page.getByText('标签标识').click()
      await page.getByRole('checkbox', { name: label }).click()
    })
    await expect.poll(acts).toBe(`${actsBefore},无证经营`)
  })

  const viewer = app.screen('pages/comPages/webView/viewBook')
  await test.step('has the party sign after a restart', async () => {
    // A new form that was saved has an address of its own, so that a restart leads back to it.
    await page.reload()
    await form.getByText('文书预览并签字').click()
    await viewer.getByRole('button', { name: '当事人签字' }).click()
    const signature = app.screen('pages/invesEvidence/signature/index')
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).tap()
    await expect(page.getByText('签名成功')).toBeVisible()
    await page.goBack()
  })

  // The case gets another party. The signed voucher keeps its own, and stays signed when the officer looks at it.
  const { id, lawTypeCode } = (await app.call(gpBasicApi.gpProofDetail, '13800000001', { gpId: '1' })).data
  const party = { enterpriseNature: 1, personName: '甲门市部' }
  await app.call(gpBasicApi.gpProofSave, '13800000001', { gpId: '1', id, lawTypeCode, ...party })

  await test.step('looks at the signed voucher after the case got another party', async () => {
    await app.open('pages/invesEvidence/add', { id: '1' })
    await hub.getByText('1份抽样取证凭证').click()
    await app.screen('pages/invesEvidence/samplingForensics/index').getByText('春晖').click()
    await form.getByText('文书预览并签字').click()
    await expect(viewer.locator('canvas').first()).toBeVisible()
    await page.goBack()
  })

  // A change removes the signatures, so the officer is asked before it is saved.
  const [{ proofSamplingId }] = (await app.call(proofSamplingApi.list, '13800000001', { gpId: '1' })).data
  const storedVoucher = async () => {
    const { data } = await app.call(proofSamplingApi.detail, '13800000001', { id: proofSamplingId! })
    return { isSigned: !!data.objectSign, place: data.place, productCount: data.prodList.length }
  }
  const { place } = await storedVoucher()

  await test.step('cancels the deletion of a product, which costs no signature', async () => {
    await form.getByText('禾丰玉100,瑞田油139').click()
    const products = app.screen('pages/invesEvidence/samplingForensics/proList')
    await swipeLeft(page, products.getByText('瑞田油139'))
    await products.getByRole('button', { name: '删除' }).last().click()
    await page.getByRole('dialog', { name: '删除' }).getByRole('button', { name: '取消' }).click()
    expect(await storedVoucher()).toEqual({ isSigned: true, place, productCount: 2 })
    // The form now reads the voucher again. Its loading box keeps fingers off meanwhile, but not the keys of this test.
    const voucherRead = page.waitForResponse((one) => one.url().includes(proofSamplingApi.detail.path))
    await page.goBack()
    await voucherRead
    await expect(page.locator('.van-toast--loading')).toBeHidden()
  })

  await test.step('changes the signed voucher, once he has agreed', async () => {
    await form.getByLabel('抽样地点').pressSequentially('东门')
    await form.getByRole('button', { name: '保存' }).click()
    await page.getByRole('button', { name: '取消', exact: true }).click()
    expect(await storedVoucher()).toEqual({ isSigned: true, place, productCount: 2 })
    await form.getByRole('button', { name: '保存' }).click()
    const saveRequest = page.waitForRequest((one) => one.url().includes(proofSamplingApi.save.path))
    await page.getByRole('button', { name: '继续修改' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
    // Other back ends keep a signature unless it is sent empty.
    expect((await saveRequest).postDataJSON()).toMatchObject({ objectSign: '', witnessSign: '' })
    expect(await storedVoucher()).toEqual({ isSigned: false, place: `${place}东门`, productCount: 2 })
  })
})

test('an officer who may only read a case finds nothing to add or change in it', async ({ app, page }) => {
  await app.call(proofInquiryApi.save, '13800000001', { gpId: '1', litigantName: '罗满仓' })
  // This officer belongs to the unit, but not to the officers of the case.
  await app.as('13800000003')
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('1份询问笔录').click()
  const inquiries = app.screen('pages/invesEvidence/askRecord/index')
  await expect(inquiries.getByText('罗满仓')).toBeVisible()
  await expect(page.getByRole('button', { name: '新增' })).toHaveCount(0)
  // The officers of the case would see proposed questions here. Nobody has asked them, so this officer sees none.
  await inquiries.getByText('罗满仓').click()
  await page.getByText('问答笔录', { exact: true }).click()
  await expect(app.screen('pages/invesEvidence/askRecord/askQuestion').getByText('暂无数据')).toBeVisible()
  await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('上传证据提取单').click()
  await expect(app.screen('pages/invesEvidence/imgEvid/list').getByText('暂无数据')).toBeVisible()
  await expect(page.getByRole('button', { name: '添加证据' })).toHaveCount(0)
  await page.goBack()
  await hub.getByText('案件基本信息').click()
  const basics = app.screen('pages/invesEvidence/basicInfo/index')
  await expect(basics.getByPlaceholder('请输入案件名称')).not.toBeEditable()
  await expect(basics.getByRole('button', { name: '确认' })).toHaveCount(0)

  // The same holds for a fine on the spot, whose decision hasn't been made yet.
  const fineOnTheSpot = await app.open('pages/summaryProcedure/fileItem', { id: '1' })
  await fineOnTheSpot.getByText('当场行政处罚决定书').first().click()
  await expect(page.getByText('您无此权限')).toBeVisible()
})

test('a case is begun with a suggested party, then named, searched for and deleted', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.platform({ location: 'refused' })
  const list = await app.open('pages/invesEvidence/index')
  await list.getByRole('button', { name: '新增' }).click()
  // The law type follows the party until the officer chooses a law type himself.
  const party = page.getByPlaceholder('请搜索输入当事人')
  await party.pressSequentially('助农')
  await page.locator('.new-case').getByText('助农').first().click()
  await expect(page.getByRole('radio', { name: '农药' })).toBeChecked()
  await party.fill('')
  await party.pressSequentially('利民')
  await page.locator('.new-case').getByText('利民').first().click()
  await expect(page.getByRole('radio', { name: '种子' })).toBeChecked()
  const countCases = async () =>
    (await app.call(proofCaseApi.gpProofList, '13800000001', { current: 1, size: 1 })).data.total
  const countBefore = await countCases()
  await page.getByRole('radio', { name: '农药' }).click()
  // The dialog keeps its entries when the case can't be saved.
  await app.fault(gpBasicApi.gpProofSave, 500, { times: 1 })
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('服务器异常')).toBeVisible()
  // The next answer is lost, but the case is stored. What the officer corrects then changes this case, and begins no
  // second one.
  await page.route(/gpBasic\/save$/, loseAnswer, eachTry)
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await page.getByRole('radio', { name: '肥料' }).click()
  const change = page.waitForRequest(
    (one) => one.url().endsWith(gpBasicApi.gpProofSave.path) && !!(one.postDataJSON() as CaseChange).gpId,
  )
  await page.getByRole('button', { name: '确定' }).click()
  // If a change sends only the `gpId`, and not the `id` as well, other back ends begin another case.
  expect((await change).postDataJSON()).toHaveProperty('id')
  const hub = app.screen('pages/invesEvidence/add')
  await hub.getByRole('button', { name: '我知道啦' }).click()
  await hub.getByText('录入基本信息').click()
  const basics = app.screen('pages/invesEvidence/basicInfo/index')
  await expect(basics.getByText('利民')).toBeVisible()
  await basics.getByPlaceholder('请输入案件名称').pressSequentially('过期农药案')
  await basics.getByRole('button', { name: '确认' }).click()
  await expect(hub.getByText('过期农药案')).toBeVisible()
  await page.goBack()
  await expect(list.getByText('过期农药案')).toBeVisible()
  expect(await countCases()).toBe(countBefore + 1)
  await list.getByRole('button', { name: '搜索' }).click()
  const search = app.screen('pages/invesEvidence/search')
  await search.getByPlaceholder('案件名称').pressSequentially('过期农药')
  await page.keyboard.press('Enter')
  await swipeLeft(page, search.getByText('过期农药案'))
  await search.getByRole('button', { name: '删除' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await page.goBack()
  await expect(list.getByText('过期农药案')).toHaveCount(0)
})

test('an officer deletes his case; if the desktop works on it, only its documents go; a colleague’s case stays', async ({
  app,
  page,
}) => {
  /** Begins a case with an inquiry. */
  async function beginCase(loginName: string, personName: string) {
    const party = { enterpriseNature: 1, personName, lawTypeCode: '2' }
    const { gpId } = (await app.call(gpBasicApi.gpProofSave, loginName, party)).data
    const { id } = (await app.call(proofInquiryApi.save, loginName, { gpId, litigantName: personName })).data
    return {
      gpId,
      hasInquiry: async () => !!(await app.call(proofInquiryApi.detail, loginName, { id })).data,
    }
  }
  const ownCase = await beginCase('13800000001', '甲门市部')
  const caseInApproval = await beginCase('13800000001', '乙门市部')
  await beginCase('13800000002', '丙门市部')
  // At the desktop the second case is sent to its approvers.
  const sheet = new URLSearchParams({ code: 'gp_filing', gpId: caseInApproval.gpId })
  await fetch(`${app.url}/stand-in/approvals`, { method: 'POST', body: sheet })

  await app.as('13800000001')
  const list = await app.open('pages/invesEvidence/index')
  async function remove(name: string) {
    await swipeLeft(page, list.getByText(name))
    await list.locator('.paged-row', { hasText: name }).getByRole('button', { name: '删除' }).click()
  }
  await remove('丙门市部')
  await expect(page.getByText('您无此权限')).toBeVisible()
  await remove('甲门市部')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(list.getByText('甲门市部')).toHaveCount(0)
  expect(await ownCase.hasInquiry()).toBe(false)
  expect(await caseInApproval.hasInquiry()).toBe(true)
  await remove('乙门市部')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('button', { name: '我知道了' })).toBeVisible()
  // The box says that the case stays, and that only the documents of its investigation are deleted. "我知道了" deletes
  // them. The back key counts as a no: the inquiry stays.
  await page.goBack()
  await expect(page.getByRole('button', { name: '我知道了' })).toBeHidden()
  expect(await caseInApproval.hasInquiry()).toBe(true)
  await remove('乙门市部')
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '我知道了' }).click()
  await expect.poll(caseInApproval.hasInquiry).toBe(false)
  await expect(list.getByText(/[乙丙]门市部/)).toHaveCount(2)
})

test('from the first tap to a signed inquiry and a sealed decision', async ({ app, page }) => {
  test.slow()
  await app.as('13800000001')
  await app.platform({ location: 'refused' })
  const list = await app.open('pages/invesEvidence/index')

  const hub = app.screen('pages/invesEvidence/add')
  await test.step('begins a case', async () => {
    await list.getByRole('button', { name: '新增' }).click()
    await page.getByPlaceholder('请搜索输入当事人').pressSequentially('小满种子店')
    await page.getByRole('radio', { name: '种子' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await hub.getByRole('button', { name: '我知道啦' }).click()
  })

  await test.step('fills in officers and act', async () => {
    await hub.getByText('录入基本信息').click()
    const basics = app.screen('pages/invesEvidence/basicInfo/index')
    await basics.getByText('执法人员').click()
    await page.getByRole('checkbox', { name: '周晓禾' }).click()
    await page.getByRole('button', { name: '确认' }).last().click()
    await basics.getByText('选择违法行为').click()
    await page.getByText('标签标识').click()
    await page.getByRole('checkbox', { name: '销售的种子没有标签' }).first().click()
    await page.getByRole('button', { name: '确认' }).last().click()
    await expect(basics.getByPlaceholder('请输入案件名称')).toHaveValue(
      /^小满种子店涉嫌销售的种子没有标签.*案$/,
    )
    await basics.getByRole('button', { name: '确认' }).click()
  })

  const form = app.screen('pages/invesEvidence/askRecord/recordInfo')
  await test.step('writes an inquiry', async () => {
    await hub.getByText('制作询问笔录').click()
    await page.getByRole('button', { name: '新增' }).last().click()
    // The party of the case is a shop. It can't answer questions, so the officer has to name a person.
    await expect(form.getByText('请选择被询问人')).toBeVisible()
    await form.getByText('制作问答笔录').click()
    const editor = app.screen('pages/invesEvidence/askRecord/askQuestion')
    await editor.getByPlaceholder('请输入回答').first().pressSequentially('证件也看了。')
    await editor.getByRole('button', { name: '返回' }).click()
  })

  const viewer = app.screen('pages/comPages/webView/viewBook')
  await test.step('has the party sign it', async () => {
    await form.getByText('文书预览并签字').click()
    await viewer.getByRole('button', { name: '当事人签字' }).click()
    const signature = app.screen('pages/invesEvidence/signature/index')
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).tap()
    await expect(page.getByText('签名成功')).toBeVisible()
    await viewer.getByRole('button', { name: '返回' }).click()
    await expect(form.getByText('已签字确认')).toBeVisible()
    await form.getByRole('button', { name: '返回' }).click()
    await page.goBack()
  })

  await test.step("decides to seal the place, and can't ask for the unit's seal yet", async () => {
    await hub.getByText('制作查封（扣押）决定书').click()
    await page.getByRole('button', { name: '新增查封决定书' }).click()
    await app.screen('pages/invesEvidence/sealProofDecide/index').getByText('文书预览').click()
    await viewer.getByRole('button', { name: '申请盖章' }).click()
    await page.getByRole('button', { name: '正常审批盖章' }).click()
    await expect(page.getByText('请先填写处罚依据')).toBeVisible()
  })

  // The rest of the decision is filled in without its screen.
  const id = new URLSearchParams(page.url().split('?')[1]).get('id')!
  const { gpId } = (await app.call(proofSealDeciApi.detail, '13800000001', { id })).data
  const missingFields = {
    lawbehaPunishwith: '《种子法》第七十九条',
    day: '30',
    prodList: [{ name: '禾丰玉米种子' }],
  }
  await app.call(proofSealDeciApi.save, '13800000001', { id, gpId, ...missingFields })
  const sealRequested = page.waitForResponse((one) =>
    one.url().includes(processApi.processEleSigExaSave.path),
  )
  await page.getByRole('button', { name: '正常审批盖章' }).click()
  const { businessId } = (await (await sealRequested).json()) as { businessId: string }
  await expect(viewer.getByRole('button', { name: '流转记录' })).toBeVisible()
  await approve(app, '查封决定书', businessId)

  await test.step('sees the sealed decision at the case', async () => {
    await viewer.getByRole('button', { name: '返回' }).click()
    await page.goBack()
    await expect(page.getByText('已盖章')).toBeVisible()
    await page.goBack()
    await expect(hub.getByText('1份询问笔录')).toBeVisible()
    await expect(hub.getByText('1份查封（扣押）决定书')).toBeVisible()
    await expect(hub.getByLabel('已盖章')).toBeVisible()
  })
})

test("if a case can't be read, the one opened before is neither shown nor written into in its place", async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const hub = await app.openInvestigation()
  await app.fault(gpBasicApi.gpProofDetail, 503, { times: 1 })
  await app.open('pages/invesEvidence/add', { id: '5' })
  await expect(hub.getByText('查询失败')).toBeVisible()
  await expect(hub.getByText('制作询问笔录')).toBeHidden()
  await app.open('pages/invesEvidence/askRecord/index')
  await expect(page.getByText('请先打开案件')).toBeVisible()
  // Case 5 is read again, now without a failure. Its party is 白禾.
  await page.goBack()
  await hub.getByText('制作询问笔录').click()
  await page.getByRole('button', { name: '新增' }).last().click()
  await expect(app.screen('pages/invesEvidence/askRecord/recordInfo').getByText('白禾')).toBeVisible()
})

test('who comes back to a case without a network can go on', async ({ app, page }) => {
  await app.as('13800000001')
  const hub = await app.openInvestigation()
  await hub.getByText('制作询问笔录').click()
  const list = app.screen('pages/invesEvidence/askRecord/index')
  await expect(list.getByText('暂无数据')).toBeVisible()
  await page.context().setOffline(true)
  await page.goBack()
  await expect(page.getByText('查询失败')).toBeVisible()
  await hub.getByText('制作询问笔录').click()
  await expect(list.getByRole('button', { name: '新增', exact: true }).first()).toBeVisible()
})
