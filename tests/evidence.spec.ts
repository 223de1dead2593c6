import { createCanvas } from '@napi-rs/canvas'
import type { Page } from '@playwright/test'
import { proofImageApi } from '@/api/case/extraction'
import { proofPhotoApi } from '@/api/case/scenePhoto'
import { filesApi } from '@/api/file'
import { COPY } from '@/rules/evidenceKinds'
import { expect, holdRequests, eachTry, loseAnswer, test, type App } from './app'
import { signWithFinger } from './fingers'
import { countWaitingPhotos } from './photograph'

const officer = '13800000001'
const scene = createCanvas(600, 400).toBuffer('image/png')
/** The `writType` of photos that belong to a survey (勘验). */
const SURVEY = 2

/** Gives the app a picture in the way that it offers: by the camera or from the album. */
async function givePicture(page: Page, way: string) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: way, exact: true }).tap()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: scene })
}

test('photos of a scene are taken over a bad network and kept with what they prove', async ({
  app,
  page,
}) => {
  await app.as(officer)
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('制作现场检查（勘验）影像证据').tap()
  await page.getByRole('button', { name: '新增现场勘验影像证据' }).tap()
  const form = app.screen('pages/invesEvidence/photoEvidence/evidence')
  await expect(form.getByLabel('拍摄地点')).toHaveValue(/^禾川省.+号$/)

  // Two uploads fail. Until the photo has reached the back end, the form can't be saved.
  await app.fault(filesApi.upload, 503, { times: 2 })
  await form.getByRole('button', { name: '添加照片' }).tap()
  await givePicture(page, '拍摄')
  await expect(form.getByText('待上传')).toBeVisible()
  await form.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('还有1张照片未上传')).toBeVisible()
  await form.getByLabel('拍摄内容').pressSequentially('货架 <b>&"100%#"')
  await form.getByLabel('证明内容').pressSequentially('经营场所')
  await form.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  await form.getByRole('button', { name: '返回' }).tap()
  const list = app.screen('pages/invesEvidence/photoEvidence/index')
  await expect(list.getByText('货架 <b>&"100%#"')).toBeVisible()
  const [{ id }] = (await app.call(proofPhotoApi.list, officer, { gpId: '1' })).data
  const { data } = await app.call(proofPhotoApi.detail, officer, { id: String(id) })
  expect(data).toMatchObject({ writType: SURVEY, certifyContent: '经营场所' })
  expect(data.images!.split(',')).toHaveLength(1)

  // The stored sheet now has a colleague as its photographer, and another day. The photo that the officer adds to it
  // still bears his own name, and he is told to check time and place.
  const personDTOList = [{ userId: '2', userName: '周晓禾', lawNumber: '' }]
  await app.call(proofPhotoApi.save, officer, {
    id: String(id),
    personDTOList,
    time: '2026-12-01 18:30:00',
  })
  await list.getByText('货架').tap()
  await expect(form.getByText('周晓禾', { exact: true })).toBeVisible()
  await form.getByRole('button', { name: '添加照片' }).tap()
  // A test can't read the fields that the browser sends beside a file, so the page writes them to its console.
  await page.evaluate(() => {
    const { append } = FormData.prototype
    FormData.prototype.append = function (...field: unknown[]) {
      console.log(...field)
      append.apply(this, field as [string, Blob])
    }
  })
  const photographer = page.waitForEvent('console', (line) => line.text().startsWith('userName'))
  await givePicture(page, '拍摄')
  await expect(page.getByText('时间和地点仍是上次填写时的，请核对')).toBeVisible()
  expect((await photographer).text()).toBe('userName 拍摄人：陈立农')
  await expect(form.getByRole('button', { name: '查看第2张照片' })).toBeVisible()

  await form.getByText('文书预览并签字').tap()
  const viewer = app.screen('pages/comPages/webView/viewBook')
  await expect(viewer.locator('canvas').first()).toBeVisible()
})

test('a photo of a form can’t be deleted once the app has started again without the form', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const hub = await app.openInvestigation()
  await hub.getByText('制作现场检查（勘验）影像证据').tap()
  await page.getByRole('button', { name: '新增现场勘验影像证据' }).tap()
  await page.getByRole('button', { name: '添加照片' }).tap()
  await givePicture(page, '拍摄')
  await page.getByRole('button', { name: '查看第1张照片' }).tap()
  const viewer = app.screen('pages/lawEnforcementCheck/liveCheck/photoMax')
  await expect(viewer.getByRole('button', { name: '删除' })).toBeVisible()
  await page.reload()
  await expect(viewer.getByRole('heading')).toHaveText('1/1')
  await expect(viewer.getByRole('button', { name: '删除' })).toHaveCount(0)
})

test('an extraction sheet: begun from a template, a picture gathered, signed, and its types put in order', async ({
  app,
  page,
}) => {
  test.slow()
  await app.as(officer)
  await app.platform({ location: 'refused' })
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('上传证据提取单').tap()
  const sheet = app.screen('pages/invesEvidence/imgEvid/list')
  await expect(sheet.getByText('暂无数据')).toBeVisible()

  await test.step('imports a template', async () => {
    await sheet.getByRole('button', { name: '导入模板' }).tap()
    await page.getByText('农资经营案件证据目录').tap()
    await expect(page.getByText('经营者身份证')).toBeVisible()
    await page.getByRole('button', { name: '导入', exact: true }).tap()
    await expect(sheet.getByText('经营许可证')).toBeVisible()
  })

  const form = app.screen('pages/invesEvidence/imgEvid/evidForm')
  await test.step('photographs the place', async () => {
    await sheet.getByRole('button', { name: '现场情况' }).tap()
    await sheet.getByText('经营场所').tap()
    await form.getByRole('button', { name: '添加照片' }).tap()
    await givePicture(page, '拍摄')
    await expect(form.getByRole('button', { name: '查看第1张照片' })).toBeVisible()
    // This choice needs an opinion in the officer's own words, and blanks alone are none.
    await form.getByRole('radio', { name: '其他' }).tap()
    await form.getByPlaceholder('请输入证据核对意见').pressSequentially('  ')
    await form.getByText('文书预览并签字').tap()
    await expect(page.getByText('请输入证据核对意见').last()).toBeVisible()
    await form.getByPlaceholder('请输入证据核对意见').pressSequentially('与现场一致 <b>&"')
    await form.getByText('文书预览并签字').tap()
  })

  const viewer = app.screen('pages/comPages/webView/viewBook')

  await test.step('has the party sign', async () => {
    await expect(viewer.locator('canvas').first()).toBeVisible()
    await viewer.getByRole('button', { name: '当事人签字' }).tap()
    const signature = app.screen('pages/invesEvidence/signature/index')
    await expect(signature.getByPlaceholder('请输入证据核对意见')).toHaveValue('与现场一致 <b>&"')
    await signWithFinger(page, signature.locator('canvas'))
    // The signature is stored, but the answer is lost. The party then changes its opinion and saves again. This must
    // not count as a change of a signed document, which would remove the signature.
    const save = signature.getByRole('button', { name: '保存' })
    await page.route(`**${proofImageApi.sign.path}?*`, loseAnswer, eachTry)
    await save.tap()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await signature.getByPlaceholder('请输入证据核对意见').fill('与现场一致')
    await save.tap()
    await expect(page.getByText('签名成功')).toBeVisible()
    await page.goBack()
    await expect(form.getByText('已签字确认')).toBeVisible()
    await form.getByRole('button', { name: '返回' }).click()
    await expect(sheet.getByText('已录入（1）')).toBeVisible()
  })

  await test.step("can't attach a file that is no PDF", async () => {
    await sheet.getByRole('button', { name: /^添加\s*证据$/ }).click()
    await form.getByRole('tab', { name: '影印类型' }).click()
    const chooser = page.waitForEvent('filechooser')
    await form.getByRole('button', { name: '上传附件' }).click()
    await (
      await chooser
    ).setFiles({ name: '合同.pdf', mimeType: 'application/pdf', buffer: Buffer.from('x') })
    await expect(page.getByText('该文件不是有效的PDF')).toBeVisible()
    await form.getByRole('button', { name: '返回' }).click()
  })

  const order = app.screen('pages/invesEvidence/imgEvid/custormSort')
  const editor = app.screen('pages/invesEvidence/imgEvid/addType')
  await test.step('puts the types in order, and adds to one', async () => {
    await sheet.getByRole('button', { name: '自定义' }).click()
    await order.getByRole('button', { name: '排序' }).click()
    await order.getByRole('button', { name: '上移' }).nth(1).click()
    await order.getByRole('button', { name: '完成' }).click()
    await expect(page.getByText('排序成功')).toBeVisible()
    // Of the template's four types, "现场情况" and "陈述" are left.
    for (const classifyName of ['当事人身份', '交易凭证'])
      await app.call(proofImageApi.deleteClassify, officer, { gpId: '1', classifyName })
    await order.getByText('现场情况').click()
    await editor.getByText('添加证据', { exact: true }).click()
    await editor.getByPlaceholder('请输入文书名称').last().pressSequentially('现场录音')
    await editor.getByRole('button', { name: '文书类型' }).click()
    await page.getByRole('button', { name: '音频类型' }).last().click()
    await editor.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
  })

  await test.step('adds a type, which comes last although others were deleted', async () => {
    await order.getByText('添加证据类型').click()
    await editor.getByLabel('证据类型名称').fill('检验报告')
    await editor.getByPlaceholder('请输入文书名称').fill('报告')
    await editor.getByRole('button', { name: '文书类型' }).click()
    await page.getByRole('button', { name: '影印类型' }).last().click()
    await editor.getByRole('button', { name: '确认' }).click()
    await expect(order.getByText('检验报告')).toBeVisible()
  })

  const classes = (await app.call(proofImageApi.findClassifyListApp, officer, { gpId: '1' })).data
  expect(classes.map((one) => one.classifyName)).toEqual(['现场情况', '陈述', '检验报告'])
  // Only the photographed place has a file.
  expect(classes[0].writCount).toBe(1)

  await test.step('deletes the only item of a type, which is gone then', async () => {
    await order.getByText('检验报告').click()
    await editor.getByRole('button', { name: '删除' }).focus()
    await page.keyboard.press('Enter')
    await page.getByRole('button', { name: '确定' }).click()
    await expect(editor.getByPlaceholder('请输入文书名称')).toHaveCount(0)
    await editor.getByRole('button', { name: '确认' }).click()
    await expect(order.getByText('陈述')).toBeVisible()
    await expect(order.getByText('检验报告')).toHaveCount(0)
  })
})

test('on a bad network each type shows only its own evidence, and the officer can go on; his draft undoes no later change', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const item = { gpId: '1', classifyOrderNo: 1, orderNo: 1, type: COPY, images: '' }
  for (const typeName of ['合同', '账本'])
    await app.call(proofImageApi.save, officer, { ...item, typeName, classifyName: `${typeName}类` })
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('上传证据提取单').tap()
  const sheet = app.screen('pages/invesEvidence/imgEvid/list')
  await expect(sheet.getByText('合同', { exact: true })).toBeVisible()

  await test.step('reads the next type over a bad network', async () => {
    await app.fault(proofImageApi.list, 503, { times: 1 })
    await sheet.getByRole('button', { name: '账本类' }).tap()
    await expect(sheet.getByText('合同', { exact: true })).toBeHidden()
    await sheet.getByRole('button', { name: '重试' }).tap()
    await sheet.getByText('账本', { exact: true }).tap()
  })

  const form = app.screen('pages/invesEvidence/imgEvid/evidForm')
  await test.step('goes back while the evidence is saved', async () => {
    const letRequestPass = await holdRequests(page, /savePc/, { times: 1 })
    await form.getByLabel('证据名称').fill('旧账本')
    const saving = page.waitForRequest(/savePc/)
    await form.getByRole('button', { name: '保存' }).tap()
    await saving
    await page.goBack()
    await expect(form).toHaveCount(0)
    letRequestPass()
    await expect(page.getByText('保存成功')).toBeVisible()
    // The list may still show the old name.
    await sheet.getByText('账本', { exact: true }).or(sheet.getByText('旧账本')).tap()
  })

  await test.step('gives up a photo that the back end never takes', async () => {
    await app.fault(filesApi.upload, 503)
    const chooser = page.waitForEvent('filechooser')
    await form.getByRole('button', { name: '上传附件' }).tap()
    await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: scene })
    await form.getByRole('button', { name: '待上传' }).tap()
    await page.getByRole('button', { name: '删除', exact: true }).tap()
    await expect(form.getByRole('button', { name: '待上传' })).toBeHidden()
    await form.getByRole('button', { name: '返回' }).tap()
  })

  await sheet.getByRole('button', { name: '自定义' }).tap()
  const order = app.screen('pages/invesEvidence/imgEvid/custormSort')
  const editor = app.screen('pages/invesEvidence/imgEvid/addType')

  await test.step('begins a type, and finds it again', async () => {
    await order.getByText('添加证据类型').tap()
    await editor.getByPlaceholder('请输入文书名称').pressSequentially('进货台账')
    await editor.getByRole('button', { name: '返回' }).tap()
    await order.getByText('添加证据类型').tap()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(editor.getByPlaceholder('请输入文书名称')).toHaveValue('进货台账')
    await editor.getByRole('button', { name: '取消' }).tap()
  })

  // After the officer typed his draft, a photo is added to the evidence, and a colleague renames another item. The
  // draft must undo neither.
  const receipt = { ...item, typeName: '收据', classifyName: '账本类', orderNo: 2 }
  await app.call(proofImageApi.save, officer, receipt)
  await order.getByText('账本类').tap()
  await editor.getByPlaceholder('请输入文书名称').first().fill('进货账本')
  await editor.getByRole('button', { name: '返回' }).tap()
  const [{ gpProofImageId: id }, { gpProofImageId: receiptId }] = (
    await app.call(proofImageApi.list, officer, { gpId: '1', classifyName: '账本类' })
  ).data
  const images = '/file-server/file/download?path=evidence/1.png'
  await app.call(proofImageApi.save, officer, { gpProofImageId: id, images })
  await app.call(proofImageApi.save, officer, { gpProofImageId: receiptId, typeName: '购货收据' })
  await order.getByText('账本类').tap()
  await page.getByRole('button', { name: '继续填写' }).tap()
  // The officer renames the type while a colleague adds to it.
  await editor.getByLabel('证据类型名称').fill('票据类')
  await app.call(proofImageApi.save, officer, { ...receipt, typeName: '发票', orderNo: 3 })
  const sent = page.waitForRequest((one) => one.url().includes(proofImageApi.saveClassifyApp.path))
  await editor.getByRole('button', { name: '确认' }).tap()
  expect((await sent).postDataJSON()).toMatchObject([
    { typeName: '进货账本', images },
    { typeName: '购货收据' },
    { typeName: '发票', classifyName: '票据类' },
  ])
})

/** Opens the form of a new piece of evidence at the tab for photos. */
async function openNewPhotoItem(app: App) {
  const hub = await app.openInvestigation()
  await hub.getByText('上传证据提取单').click()
  const list = app.screen('pages/invesEvidence/imgEvid/list')
  await list.getByRole('button', { name: /^添加\s*证据$/ }).click()
  const form = app.screen('pages/invesEvidence/imgEvid/evidForm')
  await form.getByRole('tab', { name: '照片类型' }).click()
  return form
}

test('an officer is asked before files of another type are left out of a piece of evidence', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const form = await openNewPhotoItem(app)
  await form.getByLabel('证据名称').pressSequentially('货架')
  await form.getByRole('button', { name: '添加照片' }).tap()
  await givePicture(page, '拍摄')
  await expect(form.getByRole('button', { name: '查看第1张照片' })).toBeVisible()
  await form.getByRole('tab', { name: '影印类型' }).click()
  const chooser = page.waitForEvent('filechooser')
  await form.getByRole('button', { name: '上传附件' }).click()
  await (
    await chooser
  ).setFiles({ name: '合同.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await form.getByRole('button', { name: '完成取证' }).click()
  await expect(page.getByText('其他类型中的文件不会保存')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await form.getByRole('tab', { name: '照片类型' }).click()
  await expect(form.getByRole('button', { name: '查看第1张照片' })).toBeVisible()
})

test("a photo that waits under a tab which the officer has left isn't lost unasked, and stays out of the next item", async ({
  app,
  page,
}) => {
  await app.as(officer)
  const form = await openNewPhotoItem(app)
  await app.fault(filesApi.upload, 503)
  await form.getByRole('button', { name: '添加照片' }).tap()
  await givePicture(page, '拍摄')
  await expect(form.getByText('待上传')).toBeVisible()
  await form.getByRole('tab', { name: '影印类型' }).click()
  await form.getByLabel('证据名称').pressSequentially('合同')
  const saveAndGoOn = form.getByRole('button', { name: '保存并继续取证' })
  await saveAndGoOn.click()
  const question = page.getByRole('dialog').filter({ hasText: '其他类型中的文件不会保存' })
  await question.getByRole('button', { name: '取消' }).click()
  await form.getByRole('tab', { name: '照片类型' }).click()
  await expect(form.getByText('待上传')).toBeVisible()

  await form.getByRole('tab', { name: '影印类型' }).click()
  await saveAndGoOn.click()
  await question.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(form.getByLabel('证据名称')).toHaveValue('')
  await form.getByRole('tab', { name: '照片类型' }).click()
  await expect(form.getByRole('button', { name: '添加照片' })).toBeVisible()
  // The tab is drawn before its waiting photos are read from the phone, so the phone's store is looked at first.
  await expect.poll(() => countWaitingPhotos(page)).toBe(0)
  await expect(form.getByText('待上传')).toHaveCount(0)
})
