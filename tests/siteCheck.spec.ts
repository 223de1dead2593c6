import { createCanvas } from '@napi-rs/canvas'
import type { Page } from '@playwright/test'
import { checklistApi } from '@/api/checklist'
import { commonApi } from '@/api/common'
import { filesApi } from '@/api/file'
import { checkItemsApi } from '@/api/inspection/items'
import { correctionApi } from '@/api/inspection/notices'
import { checkProductsApi } from '@/api/inspection/products'
import { inspectionPaperApi } from '@/api/inspection/papers'
import { siteCheckApi } from '@/api/inspection/siteCheck'
import { FILE_PATH } from '@/api/paths'
import { NOTICE, RECORD } from '@/pages/lawEnforcementCheck/checkRecord/parts/documentTypes'
import { App, expect, holdNextAnswer, holdNextRequest, holdRequests, eachTry, loseAnswer, test } from './app'
import { signWithFinger, swipeLeft } from './fingers'
import { countWaitingPhotos } from './photograph'

const scene = createCanvas(600, 400).toBuffer('image/png')
const officer = '13800000001'
const colleague = '13800000002'
const PAGES = 'pages/lawEnforcementCheck/'

// Whole jobs take their time on a busy machine.
test.beforeEach(() => test.slow())

async function takePhoto(page: Page) {
  await page.getByRole('button', { name: '添加照片' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '拍摄' }).tap()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: scene })
}

/** Expects the mark of a photo that is only on the phone. The message about it is gone after three seconds. */
const photoWaits = (page: Page) =>
  expect(page.getByRole('button', { name: '待上传', exact: true })).toBeVisible()

/** Signs the officer in, and opens the page of an inspection, from which its steps are reached. */
async function openHub(app: App) {
  await app.as(officer)
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  return app.open(`${PAGES}checkRecord`, { id: '1' })
}

/** The party has signed the record already, so the officer is asked first. */
async function beginCheck(app: App) {
  const hub = await openHub(app)
  await hub.getByRole('button', { name: '开始检查' }).tap()
  await hub.page().getByRole('button', { name: '继续修改' }).tap()
  return { hub, home: app.screen(`${PAGES}liveCheck/liveCheck`) }
}

test('a check on site: items, answers over a bad network, a photo, and the signed record', async ({
  app,
  page,
}) => {
  const hub = await openHub(app)

  await test.step('chooses the items to check', async () => {
    await hub.getByRole('button', { name: '检查项目' }).tap()
    // The party has signed the record already, so the officer is asked before he changes it.
    await page.getByRole('button', { name: '继续修改' }).tap()
    const catalogue = app.screen(`${PAGES}checkProject/checkProject`)
    await catalogue.getByRole('button', { name: '农药' }).tap()
    await catalogue.getByRole('checkbox', { name: '选择许可资质' }).tap()
    await catalogue.getByRole('button', { name: '生产经营行为' }).last().tap()
    const inClass = app.screen(`${PAGES}checkProject/checkProjectItem`)
    await inClass.getByRole('checkbox', { name: '不履行农药包装废弃物回收义务' }).tap()
    await inClass.getByRole('button', { name: '确认' }).tap()
    await expect(catalogue.getByText('已选择（5）')).toBeVisible()
    await catalogue.getByRole('button', { name: '下一项' }).tap()
  })

  const home = app.screen(`${PAGES}liveCheck/liveCheck`)
  const itemPage = app.screen(`${PAGES}liveCheck/liveMainCheck`)
  await test.step('answers an item over a bad network, and starts the app again', async () => {
    await expect(home.getByText('共5项')).toBeVisible()
    await home.getByText('主体检查').tap()

    // The answer to an item of the second group can't be sent, and the app starts again.
    await itemPage.getByRole('button', { name: '检查目录' }).tap()
    const directory = app.screen(`${PAGES}liveCheck/liveMainDirectory`)
    await directory.getByText('不履行农药包装废弃物回收义务').tap()
    await app.fault(siteCheckApi.saveMainItemRecord, 503, eachTry)
    await itemPage.getByRole('radio', { name: '存在违法行为' }).tap()
    await expect(itemPage.getByText('1项检查结果待上传')).toBeVisible()
    // The app sends the answer again when it starts. That fails too, so the answer is still only on the phone.
    await app.fault(siteCheckApi.saveMainItemRecord, 503, eachTry)
    await page.reload()
    await itemPage.getByRole('button', { name: '检查目录' }).tap()
    await directory.getByText('不履行农药包装废弃物回收义务').tap()
    await expect(itemPage.getByRole('radio', { name: '存在违法行为' })).toBeChecked()
    // The page of the check on site sends the answer.
    await itemPage.getByRole('button', { name: '主体检查完成' }).tap()
    await home.getByText('主体检查').tap()
    await itemPage.getByRole('button', { name: '检查目录' }).tap()
    await directory.getByText('不履行农药包装废弃物回收义务').tap()
  })

  await test.step('takes two photos and deletes one', async () => {
    for (const nth of [1, 2]) {
      await takePhoto(page)
      await expect(itemPage.getByRole('button', { name: `查看第${nth}张照片` })).toBeVisible()
    }
    await itemPage.getByRole('button', { name: '查看第1张照片' }).tap()
    const viewer = app.screen(`${PAGES}liveCheck/photoMax`)
    await viewer.getByRole('button', { name: '删除' }).tap()
    await page.getByRole('button', { name: '确定' }).tap()
    await viewer.getByRole('button', { name: '返回' }).tap()
    await itemPage.getByRole('button', { name: '上一项' }).tap()
    await expect(itemPage.getByRole('button', { name: /查看第/ })).toHaveCount(0)
    await itemPage.getByRole('button', { name: '下一项' }).tap()
    await expect(itemPage.getByRole('button', { name: /查看第/ })).toHaveCount(1)
  })

  await test.step('sees at the inspection what was found', async () => {
    await app.open(`${PAGES}checkRecord`, { id: '1' })
    await hub.getByRole('button', { name: '开始检查' }).tap()
    await expect(home.getByText('存在违法1项')).toBeVisible()
  })

  const record = app.screen(`${PAGES}checkRecord/checkRecord`)
  await test.step('corrects the result, which the finding contradicts', async () => {
    await home.getByRole('button', { name: '返回' }).first().tap()
    await hub.getByRole('button', { name: '农业行政执法检查记录表' }).tap()
    await expect(record.locator('canvas').first()).toBeVisible()
    const sign = record.getByRole('button', { name: '签字确认' })
    await sign.tap()
    // The result still says that nothing illegal was found.
    const result = app.screen(`${PAGES}checkResult/checkResult`)
    await expect(result.getByText('发现的违法行为已有变化')).toBeVisible()
    await result.getByRole('button', { name: '智能生成' }).tap()
    await page.getByRole('button', { name: '替换' }).tap()
    await expect(result.getByText('发现的违法行为已有变化')).toBeHidden()
    await result.getByRole('button', { name: '下一项' }).tap()
    await sign.tap()
  })

  await test.step('lets the party object and sign', async () => {
    const signature = app.screen('components/pageHorizontal/pageHorizontalSign')
    await signature.getByRole('radio', { name: '有意见' }).tap()
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).tap()
    await expect(page.getByText('请输入意见')).toBeVisible()
    await signature.getByPlaceholder('请输入意见').pressSequentially('已当场说明 <b>&"100%"')
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(record.getByRole('button', { name: '重签' })).toBeVisible()
    await record.getByRole('button', { name: '返回' }).tap()
    await expect(hub.getByText('已签字')).toBeVisible()
  })
})

test('what was found becomes a correction notice, is put in words and saved', async ({ app, page }) => {
  await app.as(officer)
  const checkList = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
  const [{ inspRecordList }] = checkList.data
  const [{ recordId, thirdCategoryName }] = inspRecordList
  await app.call(siteCheckApi.saveMainItemRecord, officer, { recordId, isChecked: '1', isIllegal: '1' })

  const hub = await openHub(app)

  await test.step('makes a correction notice of the finding', async () => {
    await hub.getByText('生成责令改正通知书').tap()
    const choice = app.screen(`${PAGES}checkRecord/illegalBehaviorCheck`)
    await choice.getByRole('checkbox', { name: thirdCategoryName }).tap()
    await choice.getByRole('button', { name: '确认' }).tap()
  })

  const notice = app.screen(`${PAGES}checkRecord/illegalBehaviorModify`)
  await test.step('fills the notice in', async () => {
    await notice.getByText('立即予以改正').tap()
    await expect(notice.getByText('☑立即予以改正')).toBeVisible()
    await notice.getByText(thirdCategoryName).tap()
    await page.getByPlaceholder('请输入违法行为').pressSequentially('（第二次）')
    await page.getByRole('button', { name: '确定' }).tap()
    await notice.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('责令改正通知书 1 联系人、联系电话 不能为空')).toBeVisible()
    await notice.getByLabel('联系人').pressSequentially('陈立农')
    await notice.getByLabel('联系电话').pressSequentially('13800000001')
  })

  const paper = app.screen(`${PAGES}checkRecord/checkRecord`)
  const list = app.screen(`${PAGES}checkRecord/illegalBehaviorList`)
  const row = list.getByText(`${thirdCategoryName}（第二次）`)
  await test.step('looks at the paper and saves the notice', async () => {
    await notice.getByRole('button', { name: '文书预览' }).tap()
    await expect(paper.locator('canvas').first()).toBeVisible()
    await paper.getByRole('button', { name: '返回' }).tap()
    await notice.getByRole('button', { name: '确认' }).tap()
    await hub.getByText('1份责令改正通知书').tap()
    await expect(row).toBeVisible()
  })

  await test.step('saves the notice after a colleague wrote into it', async () => {
    await row.tap()
    await notice.getByLabel('联系人').press('End')
    await notice.getByLabel('联系人').pressSequentially('等')
    const storedNotices = async () =>
      (await app.call(correctionApi.getNotificationList, officer, { checklistId: '1' })).data
    const theirs = { ...(await storedNotices())[0], linkPerson: '周晓禾', linkAddress: '果园路' }
    const saved = { inspCorrectionNoticeList: [theirs] }
    await app.call(correctionApi.saveNotificationList, colleague, saved)
    await notice.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('联系人：周晓禾')).toBeVisible()
    await page.getByRole('button', { name: '继续保存' }).tap()
    await expect(row).toBeVisible()
    expect(await storedNotices()).toMatchObject([{ linkPerson: '陈立农等', linkAddress: '果园路' }])
  })

  await test.step('confirms the court of this notice, which doesn’t change the one for new notices', async () => {
    const lawsuitUnit = { officeId: '101', paramCode: 'lawsuit_unit', paramValue: '麦溪县' }
    await app.call(commonApi.saveForGp, colleague, lawsuitUnit)
    await row.tap()
    await notice.getByText('青穗市东篱区', { exact: true }).tap()
    await page.getByRole('dialog', { name: '提起行政诉讼单位' }).getByRole('button', { name: '确定' }).tap()
    await notice.getByRole('button', { name: '返回' }).tap()
    await expect(row).toBeVisible()
    expect((await app.call(commonApi.getParam, colleague, lawsuitUnit)).data).toBe('麦溪县')
  })

  await test.step('begins an investigation with the party of the inspection', async () => {
    await list.getByRole('button', { name: '返回' }).tap()
    await hub.getByText('转调查取证').tap()
    await app.screen(`${PAGES}liveCheck/liveProductCat`).getByText('种子').tap()
    const newCase = page.getByRole('dialog', { name: '新增' })
    await expect(newCase.getByPlaceholder('请搜索输入当事人')).toHaveValue('罗满仓')
    // The act that was found doesn't fit another law type.
    await newCase.getByRole('radio', { name: '农药' }).tap()
    await newCase.getByRole('button', { name: '确定' }).tap()
    await page.getByRole('button', { name: '我知道啦' }).tap()
    await app.screen('pages/invesEvidence/add').getByText('录入基本信息').tap()
    await expect(app.screen('pages/invesEvidence/basicInfo/index')).toContainText('选择违法行为')
  })

  await test.step('reads the notice from a task, where nobody changes it', async () => {
    await page.goto('about:blank')
    await app.open(`${PAGES}checkRecord`, { id: '1', taskFlow: 'true' })
    await hub.getByText('1份责令改正通知书').tap()
    await expect(list.getByRole('button', { name: '新增' })).toHaveCount(0)
    await list.getByText(`${thirdCategoryName}（第二次）`).tap()
    await expect(paper.locator('canvas').first()).toBeVisible()
    await expect(paper.getByRole('button', { name: '签字确认' })).toHaveCount(0)
  })
})

test('the correction notice that the officer taps is opened, also after a colleague has deleted others', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const checklistId = '1'
  const checkList = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId })
  const findings = checkList.data.flatMap(({ inspRecordList }) => inspRecordList).slice(0, 3)
  for (const { recordId } of findings)
    await app.call(siteCheckApi.saveMainItemRecord, officer, { recordId, isChecked: '1', isIllegal: '1' })
  const inspRecordList = findings.map((one) => ({ ...one, isChoose: 1 }))
  const proposed = { checklistId, inspRecordList, inspProductRecordList: [] }
  const { data: newNotices } = await app.call(correctionApi.createIllegalList, officer, proposed)
  await app.call(correctionApi.saveNotificationList, officer, { inspCorrectionNoticeList: newNotices })
  const { data: notices } = await app.call(correctionApi.getNotificationList, officer, { checklistId })
  const deleteAsColleague = ({ noticeId }: { noticeId: string }) =>
    app.call(correctionApi.delNotification, colleague, { noticeId })

  const hub = await openHub(app)
  await hub.getByText('3份责令改正通知书').tap()
  const list = app.screen(`${PAGES}checkRecord/illegalBehaviorList`)
  const second = list.getByText(notices[1].lawEhaviorName)
  await expect(second).toBeVisible()
  await deleteAsColleague(notices[0])
  await second.tap()
  const notice = app.screen(`${PAGES}checkRecord/illegalBehaviorModify`)
  await expect(notice.getByText(notices[1].lawEhaviorName)).toBeVisible()

  await notice.getByRole('button', { name: '返回' }).tap()
  await expect(list.getByText(notices[0].lawEhaviorName)).toBeHidden()
  await deleteAsColleague(notices[1])
  await second.tap()
  await expect(page.getByText('责令改正通知书已被删除')).toBeVisible()
  await expect(second).toBeHidden()
  await expect(list.getByText(notices[2].lawEhaviorName)).toBeVisible()
})

test('a new correction notice is made again after a restart, with what was typed', async ({ app, page }) => {
  const checkList = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
  const [{ recordId }] = checkList.data[0].inspRecordList
  await app.call(siteCheckApi.saveMainItemRecord, officer, { recordId, isChecked: '1', isIllegal: '1' })
  const hub = await openHub(app)
  await hub.getByText('生成责令改正通知书').tap()
  const choice = app.screen(`${PAGES}checkRecord/illegalBehaviorCheck`)
  const notice = app.screen(`${PAGES}checkRecord/illegalBehaviorModify`)
  const makeNotice = async () => {
    await choice.getByRole('checkbox').tap()
    await choice.getByRole('button', { name: '确认' }).tap()
  }
  await makeNotice()
  await notice.getByLabel('联系人').pressSequentially('陈立农')
  await page.reload()
  await makeNotice()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(notice.getByLabel('联系人')).toHaveValue('陈立农')
})

test('a product of a check: typed by hand, looked at item by item, and taken out again', async ({
  app,
  page,
}) => {
  const { home } = await beginCheck(app)

  const types = app.screen(`${PAGES}liveCheck/liveProductCat`)
  await test.step('chooses the items for the products', async () => {
    await home.getByText('产品检查').tap()
    await types.getByRole('button', { name: '去选择' }).tap()
    const catalogue = app.screen(`${PAGES}checkProject/checkProject`)
    await catalogue.getByRole('button', { name: '动防' }).tap()
    await catalogue.getByRole('checkbox', { name: '选择标签标识' }).tap()
    await catalogue.getByRole('button', { name: '确认' }).tap()
  })

  await test.step('types the product by hand', async () => {
    await types.getByText('动防').tap()
    const form = app.screen(`${PAGES}liveCheck/animalManual`)
    await form.getByLabel('品种名称').pressSequentially('仔猪 "A&B"')
    await form.getByLabel('货主名称').pressSequentially('罗满仓')
    await form.getByLabel('数量').pressSequentially('0120.5')
    await form.getByText('请输入规格').tap()
    const spec = app.screen('pages/comPages/checkPro/proSpec')
    await spec.getByLabel('产品规格').pressSequentially('头')
    await spec.getByRole('button', { name: '确认' }).tap()
    await form.getByLabel('批号').first().pressSequentially('20261201')
    await form.getByLabel('生产日期').fill('2026-12-01')
    await form.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('数量应为大于0的整数')).toBeVisible()
    // The officer takes the decimal place away.
    await form.getByLabel('数量').press('End')
    for (let i = 0; i < 2; i++) await form.getByLabel('数量').press('Backspace')
    await form.getByRole('button', { name: '确认' }).tap()
  })

  const check = app.screen(`${PAGES}liveCheck/liveProductCheck`)
  await test.step('finds a violation at the product', async () => {
    await expect(check.getByText('仔猪 "A&B"')).toBeVisible()
    await check.getByRole('radio', { name: '存在违法行为' }).tap()
    await check.getByRole('button', { name: '产品检查完成' }).tap()
    await expect(home.getByText('检查产品1个')).toBeVisible()
    await expect(home.getByText('存在违法1个')).toBeVisible()
  })

  const products = app.screen(`${PAGES}liveCheck/liveProductDirectory`)
  await test.step('opens the list of products', async () => {
    await home.getByText('产品检查').tap()
    await types.getByRole('button', { name: '产品目录' }).tap()
    await expect(products.getByText('1个违法行为')).toBeVisible()
  })

  const [{ productId }] = (
    await app.call(checkProductsApi.getProductCheckDirectory, officer, { checklistId: '1' })
  ).data
  const [group] = (await app.call(siteCheckApi.getProductCheckList, officer, { productId })).data
  const [{ productRecordId, thirdCategoryName }] = group.inspProductRecordList
  const colleagueSays = (isIllegal: '0' | '1') =>
    app.call(siteCheckApi.saveProductItemRecord, colleague, {
      productRecordId,
      isChecked: '1',
      isIllegal,
      isComplete: 0,
    })

  await test.step('reads in the list what a colleague found meanwhile', async () => {
    await colleagueSays('0')
    await products.getByRole('button', { name: '返回' }).tap()
    await types.getByRole('button', { name: '产品目录' }).tap()
    await expect(products.getByText('暂无违法行为')).toBeVisible()
    await colleagueSays('1')
  })

  await test.step('deletes the product, and reads first what was found there', async () => {
    const remove = async () => {
      await swipeLeft(page, products.getByText('仔猪 "A&B"'))
      await products.getByRole('button', { name: '删除' }).tap()
    }
    await app.fault(siteCheckApi.getProductCheckList, 503, { times: 1 })
    await remove()
    await expect(page.getByText('查询失败')).toBeVisible()
    await remove()
    await expect(page.getByText(`${thirdCategoryName}：存在违法行为`)).toBeVisible()
    await page.getByRole('button', { name: '确定' }).tap()
    await expect(products.getByText('暂无任何产品')).toBeVisible()
  })

  const addAnimal = async (productVariety: string) => {
    const animal = { checklistId: '1', lawTypeId: '6', lawTypeCode: '6', productVariety }
    return (await app.call(checkProductsApi.saveProductInfo, officer, animal)).data
  }
  const colleagueDeletes = (id: string) =>
    app.call(checkProductsApi.delProductCheckDirectoryItem, colleague, { productId: id })
  const [sowId, bullId] = [await addAnimal('母猪'), await addAnimal('公牛')]

  await test.step('goes from a product that a colleague deletes to another one', async () => {
    await products.getByRole('button', { name: '返回' }).tap()
    await types.getByRole('button', { name: '产品目录' }).tap()
    await products.getByText('母猪').tap()
    await expect(check.getByText(thirdCategoryName)).toBeVisible()
    await check.getByRole('button', { name: '产品目录' }).tap()
    await expect(products.getByText('公牛')).toBeVisible()
    await colleagueDeletes(sowId)
    await products.getByText('公牛').tap()
    await expect(check.getByText('公牛')).toBeVisible()
  })

  await test.step('looks at a product while a colleague deletes it', async () => {
    await expect(check.getByText(thirdCategoryName)).toBeVisible()
    await colleagueDeletes(bullId)
    await check.getByRole('radio', { name: '存在违法行为' }).tap()
    await expect(check.getByText('加载失败')).toBeVisible()
    await expect(page.getByText(`检查结果未保存（${thirdCategoryName}）：检查项目不存在`)).toBeVisible()
  })
})

test('another product can be added from the page of one at which the app has started again', async ({
  app,
  page,
}) => {
  const animal = { checklistId: '1', lawTypeId: '6', lawTypeCode: '6', productVariety: '母猪' }
  await app.call(checkProductsApi.saveProductInfo, officer, animal)
  const hub = await openHub(app)
  await hub.getByRole('button', { name: '开始检查' }).tap()
  await app.screen(`${PAGES}liveCheck/liveCheck`).getByText('产品检查').tap()
  const types = app.screen(`${PAGES}liveCheck/liveProductCat`)
  await types.getByRole('button', { name: '产品目录' }).tap()
  const products = app.screen(`${PAGES}liveCheck/liveProductDirectory`)
  await products.getByText('母猪').tap()
  const check = app.screen(`${PAGES}liveCheck/liveProductCheck`)
  await expect(check.getByText('母猪')).toBeVisible()
  await page.reload()
  await check.getByRole('button', { name: '产品目录' }).tap()
  await products.getByRole('button', { name: '新增检查产品' }).tap()
  await expect(types.getByText('兽药')).toBeVisible()
})

test('what a colleague found stands until the officer has seen it, and a photo is sent from whatever screen is open', async ({
  app,
  page,
  context,
}) => {
  const hub = await openHub(app)
  // The page of the items, which is opened below, shows those of the inspection that was loaded last.
  await expect(hub.getByRole('button', { name: '开始检查' })).toBeEnabled()
  const checklistId = '1'
  const pesticideClasses = ['21', '23', '25']
  const ALL_ITEMS = 2
  const classifyVOList = pesticideClasses.map((lawEhaviorClassifyId) => ({
    lawEhaviorClassifyId,
    isChoose: ALL_ITEMS,
    lawTypeCode: '2',
  }))
  await app.call(checkItemsApi.saveCurrentCheckProject, officer, {
    checklistId,
    inspType: '',
    classifyVOList,
  })
  const items = async () =>
    (await app.call(siteCheckApi.getMainCheckList, officer, { checklistId })).data.flatMap(
      (group) => group.inspRecordList,
    )
  const unanswered = (await items()).filter((one) => one.isChecked === '0')
  const storedItem = async (recordId: string) => (await items()).find((one) => one.recordId === recordId)!
  const colleagueFindsViolation = (recordId: string) =>
    app.call(siteCheckApi.saveMainItemRecord, colleague, { recordId, isChecked: '1', isIllegal: '1' })
  const itemPage = await app.open(`${PAGES}liveCheck/liveMainCheck`, { itemId: unanswered[0].recordId })
  const [lawful, illegal] = ['暂无违法行为', '存在违法行为'].map((name) =>
    itemPage.getByRole('radio', { name }),
  )
  await expect(lawful).toBeChecked()

  await test.step('answers an item that a colleague answers meanwhile', async () => {
    await context.setOffline(true)
    // In the end the officer only confirms what he saw. So his answer doesn't replace what the colleague finds.
    await illegal.tap()
    await lawful.tap()
    await expect(itemPage.getByText('1项检查结果待上传')).toBeVisible()
    await colleagueFindsViolation(unanswered[0].recordId)
    await context.setOffline(false)
    await expect(illegal).toBeChecked()
    expect(await storedItem(unanswered[0].recordId)).toMatchObject({ isIllegal: '1' })
    await lawful.tap()
    await expect.poll(() => storedItem(unanswered[0].recordId)).toMatchObject({ isIllegal: '0' })
  })

  const { recordId } = unanswered[1]

  await test.step('goes on with a double tap, which skips no item on a busy phone either', async () => {
    await page.evaluate(() => {
      const keepPhoneBusy = () => {
        const end = performance.now() + 400
        while (performance.now() < end);
      }
      addEventListener('click', keepPhoneBusy, { once: true })
    })
    await itemPage.getByRole('button', { name: '下一项' }).dblclick()
    await expect(itemPage.getByText(unanswered[1].thirdCategoryName)).toBeVisible()
    expect(await storedItem(recordId)).toMatchObject({ isChecked: '0' })
    await colleagueFindsViolation(recordId)
  })

  await test.step('takes a photo whose upload fails', async () => {
    await app.fault(filesApi.upload, 503, { times: 1 })
    await takePhoto(page)
    await expect(page.getByText('照片已保存在手机上')).toBeVisible()
    // On a fast machine all this takes less than 300 ms, and the next tap would still be part of the double tap.
    await page.waitForTimeout(300)
    // Going on without an answer counts as nothing illegal, but doesn't replace what the colleague has found.
    await itemPage.getByRole('button', { name: '下一项' }).tap()
    await itemPage.getByRole('button', { name: '上一项' }).tap()
    await expect(illegal).toBeChecked()
    expect(await storedItem(recordId)).toMatchObject({ isIllegal: '1' })
  })

  const directory = app.screen(`${PAGES}liveCheck/liveMainDirectory`)
  await test.step('chooses an item that a colleague has deleted, and reads why another one opens', async () => {
    const [deletedItem] = await items()
    await itemPage.getByRole('button', { name: '检查目录' }).tap()
    await expect(directory.getByText(deletedItem.thirdCategoryName)).toBeVisible()
    await app.call(siteCheckApi.delMainCheckDirectory, colleague, { recordId: deletedItem.recordId })
    await directory.getByText(deletedItem.thirdCategoryName).tap()
    await expect(page.getByText('所选检查项目已删除')).toBeVisible()
  })

  await test.step('deletes the item in view, and goes on at the one beside it', async () => {
    const [itemBefore, lastItem] = unanswered.slice(-2).map((one) => one.thirdCategoryName)
    await itemPage.getByRole('button', { name: '检查目录' }).tap()
    await directory.getByText(lastItem).tap()
    await expect(itemPage.getByText(lastItem)).toBeVisible()
    await itemPage.getByRole('button', { name: '检查目录' }).tap()
    await expect(directory.getByText(lastItem)).toBeVisible()
    await colleagueFindsViolation(unanswered.at(-1)!.recordId)
    // The item can't be read at first. It may hold a finding, so it isn't deleted.
    await app.fault(siteCheckApi.getMainCheckList, 503, { times: 1 })
    await swipeLeft(page, directory.getByText(lastItem))
    await directory.getByRole('button', { name: '删除' }).last().tap()
    await expect(page.getByText('查询失败')).toBeVisible()
    await swipeLeft(page, directory.getByText(lastItem))
    await directory.getByRole('button', { name: '删除' }).last().tap()
    await expect(page.getByText(`${lastItem}：存在违法行为`)).toBeVisible()
    await page.getByRole('button', { name: '确定' }).tap()
    await expect(directory.getByText(lastItem)).toHaveCount(0)
    await directory.getByRole('button', { name: '返回' }).tap()
    await expect(itemPage.getByText(itemBefore)).toBeVisible()
  })

  await test.step('opens another screen, from which the photo is sent', async () => {
    await app.open('pages/index/index')
    await page.reload()
    await expect.poll(async () => (await storedItem(recordId)).inspPhotoList).toHaveLength(1)
  })
})

test('the last answer counts if an officer takes one back after its reply was lost, or changes his mind twice on a slow network', async ({
  app,
  page,
}) => {
  const { home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  const storedAnswer = async () => {
    const { data } = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
    return data[0].inspRecordList[0].isIllegal
  }
  // Two seconds after its start the app sends whatever waits. The test lets that pass first, so that the answer given
  // below is sent again only by the officer's tap.
  await page.waitForTimeout(2000)
  await page.route(`**${siteCheckApi.saveMainItemRecord.path}`, loseAnswer, eachTry)
  const [lawful, illegal] = ['暂无违法行为', '存在违法行为'].map((name) => page.getByRole('radio', { name }))
  await illegal.tap()
  const unsent = app.screen(`${PAGES}liveCheck/liveMainCheck`).getByText('1项检查结果待上传')
  await expect(unsent).toBeVisible()
  expect(await storedAnswer()).toBe('1')
  await lawful.tap()
  await unsent.tap()
  await expect(unsent).toBeHidden()
  expect(await storedAnswer()).toBe('0')

  // He gives each answer while the one before it is still being sent.
  const saves = `**${siteCheckApi.saveMainItemRecord.path}`
  const letFirstPass = await holdRequests(page, saves, { times: 1 })
  const firstSave = page.waitForRequest(saves)
  await illegal.tap()
  await firstSave
  await lawful.tap()
  const letSecondPass = await holdRequests(page, saves, { times: 1 })
  const secondSave = page.waitForRequest(saves)
  letFirstPass()
  await secondSave
  await illegal.tap()
  const secondReply = page.waitForResponse(saves)
  letSecondPass()
  await secondReply
  await expect.poll(storedAnswer).toBe('1')
})

test('a list of items that arrives late hides neither what the officer has answered nor what a colleague has', async ({
  app,
  page,
}) => {
  const { home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  const itemPage = app.screen(`${PAGES}liveCheck/liveMainCheck`)
  const directory = app.screen(`${PAGES}liveCheck/liveMainDirectory`)
  const [lawful, illegal] = ['暂无违法行为', '存在违法行为'].map((name) =>
    itemPage.getByRole('radio', { name }),
  )
  await expect(lawful).toBeChecked()

  const lists = `**${siteCheckApi.getMainCheckList.path}*`
  // The routes below hold one request each, and are then removed. If no other route were left, the browser would let
  // the held requests go on.
  await page.route(lists, (request) => request.continue())
  const holdNextList = () => holdNextAnswer(page, lists)

  await test.step('opens the list while his answer is still being sent', async () => {
    const heldList = holdNextList()
    const saves = `**${siteCheckApi.saveMainItemRecord.path}`
    await page.route(saves, (request) => heldList.then(() => request.continue()), { times: 1 })
    const saved = page.waitForResponse(saves)
    await illegal.tap()
    await itemPage.getByRole('button', { name: '检查目录' }).tap()
    await (await saved).finished()
    // The app takes the stored answer off the phone before the list arrives.
    await page.waitForTimeout(200)
    const releaseList = await heldList
    await releaseList()
    await expect(directory.getByText('存在违法行为')).toBeVisible()
  })

  await test.step('hears of a colleague’s answer before an older list arrives', async () => {
    const heldList = holdNextList()
    await directory.getByRole('button', { name: '返回' }).tap()
    const releaseList = await heldList
    const { data } = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
    const { recordId } = data[0].inspRecordList[0]
    const answer = { recordId, isChecked: '1', isIllegal: '0' } as const
    await app.call(siteCheckApi.saveMainItemRecord, colleague, answer)
    // The officer only confirms the answer that he sees, so the colleague's stays and is shown to him.
    await illegal.tap()
    await expect(lawful).toBeChecked()
    await releaseList()
    // Time enough to show the late list, if the page did.
    await page.waitForTimeout(200)
    await expect(lawful).toBeChecked()
  })
})

test('a photo that is deleted while it is being sent doesn’t come back', async ({ app, page }) => {
  const { home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  const uploads = `**${filesApi.upload.path}`
  await page.route(uploads, (request) => request.fulfill({ status: 503 }))
  await takePhoto(page)
  await photoWaits(page)
  await page.getByRole('button', { name: '主体检查完成' }).tap()
  const waitingPhoto = home.getByText('1张照片待上传')
  await expect(waitingPhoto).toBeVisible()

  const heldUpload = holdNextRequest(page, uploads)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  const upload = await heldUpload
  await waitingPhoto.tap()
  await page.getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(waitingPhoto).toBeHidden()
  const uploaded = page.waitForResponse(uploads)
  await upload.continue()
  await uploaded
  // Time enough for the photo to be stored again or added to its item, if it were.
  await page.waitForTimeout(500)
  await expect(waitingPhoto).toBeHidden()
  const { data } = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
  expect(data[0].inspRecordList[0].inspPhotoList).toBeNull()
})

test('a photo whose save was done but never answered is in its item once', async ({ app, page }) => {
  const { home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  let saves = 0
  await page.route(`**${siteCheckApi.saveMainImg.path}`, async (route) => {
    saves++
    await route.fetch()
    await route.abort()
  })
  await takePhoto(page)
  await expect(page.getByText('照片已保存在手机上')).toBeVisible()
  await page.reload()
  await expect(page.getByRole('button', { name: '查看第1张照片' })).toBeVisible()
  await expect(page.getByRole('button', { name: '查看第2张照片' })).toHaveCount(0)
  await expect(page.getByText('待上传')).toHaveCount(0)
  expect(saves).toBe(eachTry.times)
})

test('a photo that is still being sent when the officer returns to its item appears there, and brings no deleted one back', async ({
  app,
  page,
}) => {
  const { home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  const shownPhotos = page.getByRole('button', { name: /查看第/ })
  await takePhoto(page)
  await expect(shownPhotos).toHaveCount(1)
  await app.fault(filesApi.upload, 503, { times: 1 })
  await takePhoto(page)
  await photoWaits(page)
  await page.getByRole('button', { name: '下一项' }).tap()
  const letRequestPass = await holdRequests(page, `**${siteCheckApi.saveMainImg.path}`)
  const sending = page.waitForRequest(`**${siteCheckApi.saveMainImg.path}`)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await sending
  await page.getByRole('button', { name: '上一项' }).tap()
  await expect(shownPhotos).toHaveCount(1)

  // The list with the second photo arrives only after the officer has deleted the first one.
  const heldList = holdNextAnswer(page, `**${siteCheckApi.getMainItemPicList.path}`)
  letRequestPass()
  const releaseList = await heldList
  await shownPhotos.tap()
  await page.getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(shownPhotos).toHaveCount(0)
  await releaseList()
  await expect(shownPhotos).toHaveCount(1)
})

test('a photo that a full phone can’t store isn’t lost when the officer goes on', async ({ app, page }) => {
  const { home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  await page.evaluate(() => {
    IDBFactory.prototype.open = () => {
      throw new Error('full')
    }
  })
  await app.fault(filesApi.upload, 503, { times: 1 })
  await takePhoto(page)
  await expect(page.getByText('手机无法保存照片')).toBeVisible()
  await page.getByRole('button', { name: '下一项' }).tap()
  await expect(page.getByText('待上传')).toHaveCount(0)
  await page.getByRole('button', { name: '上一项' }).tap()
  await expect(page.getByRole('button', { name: '查看第1张照片' })).toBeVisible()
})

test('a photo that a slow phone stores too late is in its item once', async ({ app, page }) => {
  /** The app doesn't wait longer than this for the phone to store a photo, in milliseconds. */
  const STORE_TIMEOUT = 8000
  const { home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  await expect(page.getByRole('button', { name: '添加照片' })).toBeVisible()
  await page.clock.install()
  // Another transaction keeps the phone's store busy until `release` ends it. The photo has to wait that long.
  const busyStore = await page.evaluateHandle(async () => {
    const opening = indexedDB.open('waitingPhotos', 1)
    await new Promise((opened) => (opening.onsuccess = opened))
    const photos = opening.result.transaction('photos', 'readwrite').objectStore('photos')
    let isBusy = true
    const readOn = () => {
      if (isBusy) photos.count().onsuccess = readOn
    }
    readOn()
    return { release: () => (isBusy = false) }
  })
  await app.fault(filesApi.upload, 503, { times: 1 })
  await takePhoto(page)
  await expect(async () => {
    await page.clock.runFor(STORE_TIMEOUT)
    await expect(page.getByText('手机无法保存照片')).toBeVisible({ timeout: 500 })
  }).toPass()
  await busyStore.evaluate(({ release }) => release())
  await page.getByRole('button', { name: '下一项' }).tap()
  await page.getByRole('button', { name: '上一项' }).tap()
  await expect(page.getByRole('button', { name: '查看第1张照片' })).toBeVisible()
  await expect.poll(() => countWaitingPhotos(page)).toBe(0)
  const { data } = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
  expect(data[0].inspRecordList[0].inspPhotoList).toHaveLength(1)
})

test('nobody signs the record of a check while a photo of it is only on the phone', async ({ app, page }) => {
  const { hub, home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  const uploads = `**${filesApi.upload.path}`
  await page.route(uploads, (route) => route.fulfill({ status: 503 }))
  await takePhoto(page)
  await photoWaits(page)
  await page.getByRole('button', { name: '主体检查完成' }).tap()
  await expect(home.getByText('1张照片待上传')).toBeVisible()
  // The notice about the photo doesn't wait for the end of an upload. It would push the steps away under the finger.
  const uploadHeld = holdNextRequest(page, uploads)
  await home.getByRole('button', { name: '返回执法检查记录表' }).tap()
  const heldUpload = await uploadHeld
  await expect(hub.getByText('1项现场检查内容')).toBeVisible()
  await heldUpload.fulfill({ status: 503 })
  await hub.getByRole('button', { name: '农业行政执法检查记录表' }).tap()
  const record = app.screen(`${PAGES}checkRecord/checkRecord`)
  const sign = record.getByRole('button', { name: /签字确认|重签/ })
  await sign.tap()
  const sendAgain = page.getByRole('button', { name: '重新上传' })
  await expect(sendAgain).toBeVisible()
  // The photo is sent by itself before the officer answers. The paper in view was made without it.
  const photoSent = page.waitForResponse(`**${siteCheckApi.saveMainImg.path}`)
  await page.unroute(uploads)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await photoSent
  await sendAgain.tap()
  await expect(page.getByText('请查看后再签字')).toBeVisible()
  await sign.tap()
  await expect(app.screen('components/pageHorizontal/pageHorizontalSign')).toBeVisible()
})

test('what was found without a network is sent, and no longer shown as waiting, once the network is back', async ({
  app,
  page,
  context,
}) => {
  const { home } = await beginCheck(app)
  await home.getByText('主体检查').tap()
  await expect(page.getByRole('radio', { name: '存在违法行为' })).toBeVisible()
  await context.setOffline(true)
  const itemPage = app.screen(`${PAGES}liveCheck/liveMainCheck`)
  // The officer answers the item on two days. The time of the first answer is sent, since he looked at the shop then.
  // The app writes times without zeros in front.
  for (const day of ['24', '25']) {
    await page.clock.setFixedTime(`2026-12-${day}T16:05:07+08:00`)
    await page.getByRole('radio', { name: '存在违法行为' }).tap()
    await expect(itemPage.getByText('1项检查结果待上传')).toBeVisible()
  }
  await takePhoto(page)
  await photoWaits(page)
  await page.getByRole('button', { name: '主体检查完成' }).tap()
  await expect(home.getByText('1张照片待上传')).toBeVisible()
  await expect(home.getByText('加载失败')).toBeVisible()
  const sent = page.waitForRequest(`**${siteCheckApi.saveMainItemRecord.path}`)
  await context.setOffline(false)
  expect((await sent).postDataJSON()).toMatchObject({ isIllegal: '1', answerTime: '2026-12-24 16:5:7' })
  await expect(home.getByText('1张照片待上传')).toBeHidden()
  await expect(home.getByText('加载失败')).toBeHidden()
})

test('an inspection that can’t be loaded shows how much is still unsent, but doesn’t open its check on site', async ({
  app,
  page,
  context,
}) => {
  await app.as(officer)
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  const list = await app.open(`${PAGES}index`)
  const row = list.getByRole('button', { name: /〕1号/ })
  await row.tap()
  const hub = app.screen(`${PAGES}checkRecord`)
  await hub.getByRole('button', { name: '开始检查' }).tap()
  await page.getByRole('button', { name: '继续修改' }).tap()
  await app.screen(`${PAGES}liveCheck/liveCheck`).getByText('主体检查').tap()
  const illegal = page.getByRole('radio', { name: '存在违法行为' })
  await expect(illegal).toBeVisible()
  await context.setOffline(true)
  await illegal.tap()
  for (const route of ['liveCheck/liveMainCheck', 'liveCheck/liveCheck', 'checkRecord'] as const)
    await app.screen(`${PAGES}${route}`).getByRole('button', { name: '返回', exact: true }).tap()
  await row.tap()
  await hub.getByText('1项现场检查内容待上传').tap()
  // If the tap had opened the check on site, that would cover the page of the inspection, which then wouldn't load its
  // steps.
  await context.setOffline(false)
  await expect(hub.getByRole('button', { name: '检查单号' })).toBeVisible()
})

test('if a colleague deletes an item that was checked offline, the officer reads why its answer and photo can’t be sent', async ({
  app,
  page,
  context,
}) => {
  const { home } = await beginCheck(app)
  const { data } = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
  const [{ recordId, thirdCategoryName }] = data[0].inspRecordList
  await home.getByText('主体检查').tap()
  const illegal = page.getByRole('radio', { name: '存在违法行为' })
  await expect(illegal).toBeVisible()
  await context.setOffline(true)
  await illegal.tap()
  await takePhoto(page)
  await photoWaits(page)
  await page.getByRole('button', { name: '主体检查完成' }).tap()
  await app.call(siteCheckApi.delMainCheckDirectory, colleague, { recordId })
  await context.setOffline(false)
  await expect(page.getByText(`检查结果未保存（${thirdCategoryName}）：检查项目不存在`)).toBeVisible()

  const waitingPhoto = home.getByText('1张照片待上传')
  await waitingPhoto.tap()
  await page.getByRole('button', { name: '重新上传' }).tap()
  await expect(page.getByText(`照片未上传（${thirdCategoryName}）：检查项目不存在`)).toBeVisible()
  await waitingPhoto.tap()
  await page.getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(waitingPhoto).toBeHidden()
})

test('who finds something new, or corrects the party, after he wrote the result is led back to the result', async ({
  app,
  page,
}) => {
  const hub = await openHub(app)
  await hub.getByRole('button', { name: '检查内容及结果' }).tap()
  await page.getByRole('button', { name: '继续修改' }).tap()
  const result = app.screen(`${PAGES}checkResult/checkResult`)
  await result.getByLabel('备注').pressSequentially('复查')
  await result.getByRole('button', { name: '确认' }).tap()
  await hub.getByRole('button', { name: '开始检查' }).tap()
  const home = app.screen(`${PAGES}liveCheck/liveCheck`)
  await home.getByText('主体检查').tap()
  await page.getByRole('radio', { name: '存在违法行为' }).tap()
  await page.getByRole('button', { name: '主体检查完成' }).tap()
  await home.getByRole('button', { name: '下一项' }).tap()
  await expect(result.getByText('发现的违法行为已有变化')).toBeVisible()
  await result.getByRole('button', { name: '智能生成' }).tap()
  await page.getByRole('button', { name: '替换' }).tap()
  await result.getByRole('button', { name: '下一项' }).tap()
  await expect(app.screen(`${PAGES}checkRecord/checkRecord`).locator('canvas').first()).toBeVisible()

  // The result names the party, so a correction of its name makes the result out of date.
  await page.goBack()
  await hub.getByRole('button', { name: '检查对象' }).tap()
  await page.getByLabel('姓名').pressSequentially('丰')
  await page.getByRole('button', { name: '完成' }).tap()
  await hub.getByRole('button', { name: '检查内容及结果' }).tap()
  await expect(result.getByText('检查对象或发现的违法行为已有变化')).toBeVisible()

  // The inspection takes place at the party's address. Another party brings another address.
  await result.getByRole('button', { name: '返回' }).tap()
  await hub.getByRole('button', { name: '检查对象' }).tap()
  await page.getByRole('button', { name: '搜索' }).tap()
  const search = app.screen('pages/invesEvidence/basicInfo/search')
  await search.getByPlaceholder('检查对象名称/法人').pressSequentially('利民')
  await page.keyboard.press('Enter')
  await search.getByRole('radio').first().tap()
  await search.getByRole('button', { name: '确认' }).tap()
  await page.getByRole('button', { name: '完成' }).tap()
  const address = app.screen(`${PAGES}checkAddress/checkAddress`)
  await expect(address.getByRole('textbox')).toHaveValue(/^禾川省.+农贸街/)
  await address.getByRole('button', { name: '确认' }).tap()
  await expect(hub.getByText(/农贸街/)).toBeVisible()
})

test('after a colleague finds something new, both officers are led to the result to look at it again', async ({
  app,
  page,
}) => {
  const hub = await openHub(app)
  await hub.getByRole('button', { name: '检查内容及结果' }).tap()
  await page.getByRole('button', { name: '继续修改' }).tap()
  const result = app.screen(`${PAGES}checkResult/checkResult`)
  await result.getByLabel('备注').pressSequentially('复查')
  const { data } = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
  const [{ recordId }] = data[0].inspRecordList
  const finding = { recordId, isChecked: '1' as const, isIllegal: '1' as const }
  await app.call(siteCheckApi.saveMainItemRecord, colleague, finding)
  await result.getByRole('button', { name: '下一项' }).tap()
  await expect(result.getByText('发现的违法行为已有变化')).toBeVisible()

  await app.as(colleague)
  await page.goto('about:blank')
  await app.open(`${PAGES}checkRecord`, { id: '1' })
  await hub.getByRole('button', { name: '开始检查' }).tap()
  await app.screen(`${PAGES}liveCheck/liveCheck`).getByRole('button', { name: '下一项' }).tap()
  await expect(result.getByText('发现的违法行为已有变化')).toBeVisible()
})

test('the party doesn’t sign words, written on another phone, that contradict the findings or name another party', async ({
  app,
  page,
}) => {
  const checklistId = '1'
  const { data } = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId })
  const [{ recordId, thirdCategoryName: act }] = data[0].inspRecordList
  const saveAnswer = (isIllegal: '0' | '1') =>
    app.call(siteCheckApi.saveMainItemRecord, officer, { recordId, isChecked: '1', isIllegal })
  const generatedTexts = async () =>
    (await app.call(checklistApi.getCheckContentAndResult, officer, { checklistId })).data
  await saveAnswer('1')
  const { inspDesc, inspResult } = await generatedTexts()
  const result = app.screen(`${PAGES}checkResult/checkResult`)
  const signature = app.screen('components/pageHorizontal/pageHorizontalSign')
  /**
   * What was found, what the record says of it, and where the officer is led when he wants it signed. In a generated
   * result, a line in his own words may stand for any finding, or for none. A result that he wrote by himself has to
   * name each finding. In the last case the words name another party.
   */
  const cases = [
    { isIllegal: '1', inspDesc, inspResult, leadsTo: signature },
    { isIllegal: '1', inspDesc, inspResult: '未发现违法行为。', leadsTo: result },
    { isIllegal: '1', inspDesc, inspResult: '台账不全，已当场指出', leadsTo: result },
    { isIllegal: '1', inspDesc, inspResult: inspResult.replace(act, '台账不全'), leadsTo: signature },
    { isIllegal: '0', inspDesc, inspResult, leadsTo: result },
    { isIllegal: '0', inspDesc, inspResult: inspResult.replace(act, '台账不全'), leadsTo: signature },
    { isIllegal: '0', inspDesc: '对该店进行了以下检查：\n1.台账', inspResult: '无', leadsTo: signature },
    {
      isIllegal: '0',
      inspDesc: inspDesc.replace(/^对.+进/, '对利民门市部进'),
      inspResult: '无',
      leadsTo: result,
    },
  ] as const

  await test.step('has the party sign words of each kind', async () => {
    for (const { isIllegal, leadsTo, ...words } of cases) {
      await saveAnswer(isIllegal)
      await app.call(checklistApi.updateCheckInfo, officer, { checklistId, ...words })
      const hub = await openHub(app)
      await hub.getByRole('button', { name: '农业行政执法检查记录表' }).tap()
      await page.getByRole('button', { name: '签字确认' }).tap()
      await expect(leadsTo, JSON.stringify(words)).toBeVisible()
    }
  })

  // The officer's text is only on this phone, and a colleague's answer contradicts it meanwhile.
  await saveAnswer('1')
  await app.call(checklistApi.updateCheckInfo, officer, { checklistId, inspDesc, inspResult: '无' })
  const hub = await openHub(app)
  const step = hub.getByRole('button', { name: '检查内容及结果' })

  await test.step('goes on with words that only this phone kept', async () => {
    await step.tap()
    await result.getByRole('button', { name: '智能生成' }).tap()
    await page.getByRole('button', { name: '替换' }).tap()
    await expect(result.getByLabel('检查结果')).toHaveValue(inspResult)
    await result.getByRole('button', { name: '返回' }).tap()
    await saveAnswer('0')
    await step.tap()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(result.getByText('发现的违法行为已有变化')).toBeVisible()
  })

  await test.step('lets the party sign after looking at the words', async () => {
    await result.getByLabel('检查结果').press('Control+End')
    await result.getByLabel('检查结果').press('Enter')
    await result.getByRole('button', { name: '确认' }).tap()
    await hub.getByRole('button', { name: '农业行政执法检查记录表' }).tap()
    const sign = page.getByRole('button', { name: '签字确认' })
    await expect(sign).toBeVisible()
    // Some back ends take the officer's line break off the end. He has looked at these words all the same.
    await app.call(checklistApi.updateCheckInfo, officer, { checklistId, inspResult })
    await sign.tap()
    await expect(signature).toBeVisible()
  })
})

test('answers and photos given while the party signs on a colleague’s phone wait until the officer agrees to lose the signature', async ({
  app,
  page,
}) => {
  const checklistId = '1'
  const items = async () =>
    (await app.call(siteCheckApi.getMainCheckList, officer, { checklistId })).data[0].inspRecordList
  const storedInspection = async () => (await app.call(checklistApi.detail, officer, { checklistId })).data
  // The sample inspection is signed already. This change removes the signature, so that the check on site opens without
  // a question. Later the officer takes the change back.
  const [{ recordId, isIllegal: firstAnswer }] = await items()
  const opposite = { isChecked: '1', isIllegal: firstAnswer === '1' ? '0' : '1' } as const
  await app.call(siteCheckApi.saveMainItemRecord, officer, { recordId, ...opposite })

  const hub = await openHub(app)
  await hub.getByRole('button', { name: '开始检查' }).tap()
  await app.screen(`${PAGES}liveCheck/liveCheck`).getByText('主体检查').tap()
  const itemPage = app.screen(`${PAGES}liveCheck/liveMainCheck`)
  await expect(itemPage.getByRole('radio', { checked: true })).toBeVisible()
  /** Has the party sign on a colleague's phone. Answers the address of the signature, which ends with `name`. */
  const signElsewhere = async (name: string) => {
    const inspectionDocument = { filename: '', template: '', infoId: checklistId, documentType: RECORD }
    const shownRecord = { checklistId, inspectionDocument, format: '1' }
    const { fileId } = (await app.call(inspectionPaperApi.getCheckRecordPdf, officer, shownRecord)).data
    const signature = `${FILE_PATH}/file/download?uploadPath=agri-law-server/insp/sign/${name}.png`
    const signing = { checklistId, fileId, sign: signature, personOpinion: '' }
    await app.call(inspectionPaperApi.saveCheckBillSign, officer, signing)
    return signature
  }
  const signature = await signElsewhere('1')

  const question = page.getByRole('dialog', { name: '修改' })
  await test.step('changes an answer, and keeps the signature for now', async () => {
    await itemPage.getByRole('radio', { checked: false }).tap()
    await question.getByRole('button', { name: '取消' }).tap()
    await expect(itemPage.getByText('1项检查结果待上传')).toBeVisible()
    expect(await storedInspection()).toMatchObject({ sign: signature, isInspComplete: '1' })
  })

  await test.step('agrees to lose the signature after a restart', async () => {
    await page.reload()
    await page.getByRole('button', { name: '稍后处理' }).tap()
    await itemPage.getByText('1项检查结果待上传').tap()
    await question.getByRole('button', { name: '继续修改' }).tap()
    await expect(itemPage.getByText('待上传')).toHaveCount(0)
    expect((await items())[0].isIllegal).toBe(firstAnswer)
    expect(await storedInspection()).toMatchObject({ sign: null, isInspComplete: '0' })
  })

  const newSignature = await signElsewhere('2')

  const home = app.screen(`${PAGES}liveCheck/liveCheck`)
  await test.step('takes two photos, and keeps the new signature', async () => {
    for (let i = 0; i < 2; i++) {
      await takePhoto(page)
      await question.getByRole('button', { name: '取消' }).tap()
    }
    await itemPage.getByRole('button', { name: '主体检查完成' }).tap()
    await home.getByText('2张照片待上传').tap()
    await page.getByRole('button', { name: '重新上传' }).tap()
    // Both photos are sent together, so the officer is asked once.
    await question.getByRole('button', { name: '取消' }).tap()
    await home.getByRole('button', { name: '返回执法检查记录表' }).tap()
    expect(await storedInspection()).toMatchObject({ sign: newSignature, isInspComplete: '1' })
  })

  await test.step('agrees to lose the signature from the inspection', async () => {
    await hub.getByText('2项现场检查内容未上传：当事人已签字').tap()
    await question.getByRole('button', { name: '继续修改' }).tap()
    await expect(home).toBeVisible()
    await expect.poll(async () => (await items())[0].inspPhotoList).toHaveLength(2)
    await expect(home.getByText('待上传')).toHaveCount(0)
    expect(await storedInspection()).toMatchObject({ sign: null, isInspComplete: '0' })
  })
})

test('who finds something without a network is told that the party has signed on a colleague’s phone meanwhile', async ({
  app,
  page,
  context,
  browser,
}) => {
  const { home } = await beginCheck(app)

  const itemPage = app.screen(`${PAGES}liveCheck/liveMainCheck`)
  await test.step('answers an item and takes a photo without a network', async () => {
    await home.getByText('主体检查').tap()
    await expect(itemPage.getByRole('radio', { name: '存在违法行为' })).toBeVisible()
    await context.setOffline(true)
    await itemPage.getByRole('radio', { name: '存在违法行为' }).tap()
    await takePhoto(page)
    await photoWaits(page)
  })

  await test.step('a colleague has the record signed meanwhile', async () => {
    const colleaguesApp = new App(await browser.newPage(), app.url)
    await colleaguesApp.as(colleague)
    const record = await colleaguesApp.open(`${PAGES}checkRecord`, { id: '1' })
    await record.getByRole('button', { name: '农业行政执法检查记录表' }).tap()
    await colleaguesApp.screen(`${PAGES}checkRecord/checkRecord`).getByRole('button', { name: '重签' }).tap()
    const signature = colleaguesApp.screen('components/pageHorizontal/pageHorizontalSign')
    await signature.getByRole('button', { name: '重签' }).tap()
    await signWithFinger(colleaguesApp.page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).tap()
    await expect(signature).toHaveCount(0)
    await colleaguesApp.page.close()
  })

  const storedState = async () => {
    const { data: check } = await app.call(checklistApi.detail, officer, { checklistId: '1' })
    const { data: groups } = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
    const [{ isIllegal, inspPhotoList }] = groups[0].inspRecordList
    return { isSigned: !!check.sign, isIllegal, photos: inspPhotoList?.length ?? 0 }
  }
  const stateWhenSigned = await storedState()
  expect(stateWhenSigned).toEqual({ isSigned: true, isIllegal: '0', photos: 0 })

  const question = page.getByRole('dialog', { name: /^青农检.+号已由当事人签字$/ })
  await test.step('hears of the signature once the network is back', async () => {
    await context.setOffline(false)
    await expect(question.getByText('还有2项现场检查内容未上传')).toBeVisible()
    await question.getByRole('button', { name: '稍后处理' }).tap()
    await expect(question).toBeHidden()
  })

  await test.step('is not asked again until the app starts anew', async () => {
    const readAgain = page.waitForResponse(`**${checklistApi.detail.path}*`)
    await page.evaluate(() => dispatchEvent(new Event('online')))
    await readAgain
    await itemPage.getByRole('button', { name: '检查目录' }).tap()
    await expect(question).toHaveCount(0)
    expect(await storedState()).toEqual(stateWhenSigned)
  })

  await test.step('sends what was found after a restart', async () => {
    await page.reload()
    await question.getByRole('button', { name: '去处理' }).tap()
    const hub = app.screen(`${PAGES}checkRecord`)
    await hub.getByText('2项现场检查内容未上传：当事人已签字，点击处理').tap()
    await page.getByRole('dialog', { name: '修改' }).getByRole('button', { name: '继续修改' }).tap()
    await expect(home.getByText('存在违法1项')).toBeVisible()
    await expect.poll(storedState).toEqual({ isSigned: false, isIllegal: '1', photos: 1 })
    await home.getByRole('button', { name: '返回执法检查记录表' }).tap()
    await expect(hub.getByText('尚未完成签字')).toBeVisible()
    await expect(hub.getByText('未上传')).toHaveCount(0)
  })
})

test('what a colleague writes about an inspection meanwhile is seen before it is replaced', async ({
  app,
  page,
}) => {
  const checklistId = '1'
  const storedInspection = async () => (await app.call(checklistApi.detail, officer, { checklistId })).data
  const write = (texts: object) =>
    app.call(checklistApi.updateCheckInfo, colleague, { checklistId, ...texts })
  const hub = await openHub(app)
  await expect(hub.getByText('已签字')).toBeVisible()
  await write({ address: '果园路1号' })

  await test.step('changes the address', async () => {
    // The page of the inspection was opened before the change. An officer who only looks at the address leaves it as
    // it is now.
    await hub.getByRole('button', { name: '检查地址' }).tap()
    const address = app.screen(`${PAGES}checkAddress/checkAddress`)
    await expect(address.getByRole('textbox')).toHaveValue('果园路1号')
    await write({ address: '果园路2号' })
    await address.getByRole('button', { name: '确认' }).tap()
    await expect(hub.getByText('果园路2号')).toBeVisible()
    await hub.getByRole('button', { name: '检查地址' }).tap()
    await address.getByRole('textbox').press('End')
    await address.getByRole('textbox').pressSequentially('东侧')
    await write({ address: '果园路3号' })
    await address.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('检查地址：果园路3号')).toBeVisible()
    await page.getByRole('button', { name: '继续保存' }).tap()
    await expect(hub.getByText('果园路2号东侧')).toBeVisible()
  })

  await test.step('changes the number', async () => {
    await hub.getByRole('button', { name: '检查单号' }).tap()
    const number = app.screen(`${PAGES}checkNo/checkNo`)
    await number.getByLabel('机关简称').press('End')
    await number.getByLabel('机关简称').pressSequentially('执')
    const otherNumber = { ...(await storedInspection()), casenoFifth: '95', caseno: '', isSkipNumber: 0 }
    await app.call(checklistApi.saveCheckNo, colleague, otherNumber)
    await number.getByRole('button', { name: '确认' }).tap()
    await expect(hub.getByText(/青农执检.*〕95号/)).toBeVisible()
  })

  await test.step('writes the result', async () => {
    await hub.getByRole('button', { name: '检查内容及结果' }).tap()
    const result = app.screen(`${PAGES}checkResult/checkResult`)
    await result.getByLabel('检查意见').pressSequentially('限期改正')
    await write({ inspOpinion: '停止销售', remark: '已拍照' })
    await result.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('他人已修改此内容，请核对后再保存')).toBeVisible()
    await expect(result.getByLabel('检查意见')).toHaveValue('停止销售\n限期改正')
    await result.getByRole('button', { name: '确认' }).tap()
    await expect(hub.getByText('尚未完成签字')).toBeVisible()
    expect(await storedInspection()).toMatchObject({ inspOpinion: '停止销售\n限期改正', remark: '已拍照' })
  })

  const itemClass = { checklistId, classifyId: '25', inspType: '' as const }
  const allOfClass = { ...itemClass, lawEhaviorName: '' }
  const [otherItem] = (await app.call(checkItemsApi.getCheckProjectContent, colleague, allOfClass)).data

  const catalogue = app.screen(`${PAGES}checkProject/checkProject`)
  const wholeClass = catalogue.getByRole('checkbox', { name: '选择生产经营行为' })
  await test.step('chooses an item while a colleague chooses another one of its class', async () => {
    await hub.getByRole('button', { name: '检查项目' }).tap()
    await catalogue.getByRole('button', { name: '农药' }).tap()
    await catalogue.getByRole('button', { name: '生产经营行为' }).last().tap()
    const inClass = app.screen(`${PAGES}checkProject/checkProjectItem`)
    await inClass.getByRole('checkbox', { name: '不履行农药包装废弃物回收义务' }).tap()
    const chosen = { ...itemClass, lawTypeCode: '2', lawEhaviorVOList: [{ ...otherItem, isChoose: 1 }] }
    await app.call(checkItemsApi.saveCheckProjectItem, colleague, chosen)
    await inClass.getByRole('button', { name: '确认' }).tap()
    await expect(wholeClass).toBeChecked()
  })

  // The officer takes out a whole class of items. He doesn't see the findings in it, so he is asked first.
  const groups = (await app.call(siteCheckApi.getMainCheckList, officer, { checklistId })).data
  const items = groups.flatMap((group) => group.inspRecordList)
  const { recordId } = items.find((one) => one.thirdCategoryName === otherItem.lawEhaviorName)!
  const finding = { recordId, isChecked: '1', isIllegal: '1' } as const
  await app.call(siteCheckApi.saveMainItemRecord, colleague, finding)

  await test.step('reads what was found in a class before he takes it out', async () => {
    await wholeClass.tap()
    // As long as the items of the class or the findings can't be read, nothing is taken out.
    for (const operation of [checkItemsApi.getCheckProjectContent, siteCheckApi.getMainCheckList]) {
      await app.fault(operation, 503, { times: 1 })
      await catalogue.getByRole('button', { name: '确认' }).tap()
      await expect(page.getByText('保存失败')).toBeVisible()
      await expect(page.getByText('保存失败')).toBeHidden()
    }
    await catalogue.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText(`${otherItem.lawEhaviorName}：存在违法行为`)).toBeVisible()
    await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  })

  await test.step('looks at the party while a colleague replaces it', async () => {
    // The officer changes nothing, so the new party stays.
    await catalogue.getByRole('button', { name: '返回' }).tap()
    await hub.getByRole('button', { name: '检查对象' }).tap()
    const done = app.screen('pages/invesEvidence/basicInfo/manualEntry').getByRole('button', { name: '完成' })
    await expect(done).toBeVisible()
    const { inspObject, ...inspection } = await storedInspection()
    await app.call(checklistApi.updateCheckObject, colleague, {
      ...inspObject!,
      ...inspection,
      checkObjectsDirectoryId: '2',
      checkObjectId: '2',
      supervisesId: '',
    })
    await done.tap()
    await expect(hub.getByText('尚未完成签字')).toBeVisible()
    expect((await storedInspection()).inspObject).toMatchObject({ checkObjectId: '2' })
  })
})

test('a regional form isn’t taken for a correction notice, though its region gives it the same type', async ({
  app,
  page,
}) => {
  const form = { filename: '动物检疫检查记录表', documentType: NOTICE }
  await page.route(`**${inspectionPaperApi.getCheckRecordList.path}*`, (route) =>
    route.fulfill({ json: { code: 'S0000', data: [form] } }),
  )
  const hub = await openHub(app)
  await expect(hub.getByText('已签字')).toBeVisible()
  const forms = await app.open(`${PAGES}checkRecord/animalCheckRecordList`)
  const paperRequest = page.waitForRequest(`**${inspectionPaperApi.getCheckRecordPdf.path}`)
  await forms.getByText(form.filename).tap()
  expect((await paperRequest).postDataJSON()).toEqual({
    checklistId: '1',
    inspectionDocument: { ...form, template: '', infoId: '1', format: '1' },
    format: '1',
  })
})
