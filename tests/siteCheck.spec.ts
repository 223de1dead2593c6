import { createCanvas } from '@napi-rs/canvas'
import type { Page } from '@playwright/test'
import { checklistApi } from '@/api/checklist'
import { siteCheckApi } from '@/api/inspection/siteCheck'
import { expect, test, type App } from './app'
import { signWithFinger } from './fingers'
import { stored } from './signIn'

const scene = createCanvas(600, 400).toBuffer('image/png')
const officer = '13800000001'
const PAGES = 'pages/lawEnforcementCheck/'

/** An inspection that has its party and officers, as its hub hands it on. */
async function takeUp(app: App, page: Page) {
  await app.as(officer)
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  const { data } = await app.call(checklistApi.detail, officer, { checklistId: '1' })
  await page.addInitScript((held) => localStorage.setItem('checkBill', held), stored(data))
}

test('a check on site: items, answers over a bad network, a photo, and the signed record', async ({
  app,
  page,
}) => {
  test.slow()
  await takeUp(app, page)
  const catalogue = await app.open(`${PAGES}checkProject/checkProject`)
  await catalogue.getByRole('button', { name: '农药' }).tap()
  await catalogue.getByRole('checkbox', { name: '选择许可资质' }).tap()
  await catalogue.getByRole('button', { name: '生产经营行为' }).last().tap()
  const inClass = app.screen(`${PAGES}checkProject/checkProjectItem`)
  await inClass.getByRole('checkbox', { name: '不履行农药包装废弃物回收义务' }).tap()
  await inClass.getByRole('button', { name: '确认' }).tap()
  await expect(catalogue.getByText('已选择（5）')).toBeVisible()
  await catalogue.getByRole('button', { name: '下一项' }).tap()

  const home = app.screen(`${PAGES}liveCheck/liveCheck`)
  await expect(home.getByText('共5项')).toBeVisible()
  await home.getByText('主体检查').tap()

  // The answer to an item gets lost on the way, in the second group, and the app is closed.
  const walk = app.screen(`${PAGES}liveCheck/liveMainCheck`)
  await walk.getByRole('button', { name: '检查目录' }).tap()
  const directory = app.screen(`${PAGES}liveCheck/liveMainDirectory`)
  await directory.getByText('不履行农药包装废弃物回收义务').tap()
  await app.fault(siteCheckApi.saveMainItemRecord, 503, { times: 1 })
  await walk.getByRole('radio', { name: '存在违法行为' }).tap()
  await expect(walk.getByText('1项检查结果待上传')).toBeVisible()
  await app.fault(siteCheckApi.saveMainItemRecord, 503, { times: 1 })
  await page.reload()
  await walk.getByRole('button', { name: '检查目录' }).tap()
  await directory.getByText('不履行农药包装废弃物回收义务').tap()
  await expect(walk.getByRole('radio', { name: '存在违法行为' })).toBeChecked()

  await walk.getByRole('button', { name: '添加照片' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '拍摄' }).tap()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: scene })
  await expect(walk.getByRole('button', { name: '查看第1张照片' })).toBeVisible()

  await app.open(`${PAGES}liveCheck/liveCheck`)
  await expect(home.getByText('存在违法1项')).toBeVisible()

  const record = await app.open(`${PAGES}checkRecord/checkRecord`)
  await expect(record.locator('canvas').first()).toBeVisible()
  await record.getByRole('button', { name: '签字确认' }).tap()
  const signature = app.screen('components/pageHorizontal/pageHorizontalSign')
  await signature.getByRole('radio', { name: '有意见' }).tap()
  await signWithFinger(page, signature.locator('canvas'))
  await signature.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('请输入意见')).toBeVisible()
  await signature.getByPlaceholder('请输入意见').pressSequentially('已当场说明 <b>&"100%"')
  await signature.getByRole('button', { name: '保存' }).click()
  await expect(record.getByRole('button', { name: '重签' })).toBeVisible()
  const { data } = await app.call(checklistApi.detail, officer, { checklistId: '1' })
  expect(data).toMatchObject({ isInspComplete: '1', personOpinion: '已当场说明 <b>&"100%"' })
})

test('what was found becomes a correction notice, is put in words and saved', async ({ app, page }) => {
  await takeUp(app, page)
  const found = await app.call(siteCheckApi.getMainCheckList, officer, { checklistId: '1' })
  const [{ inspRecordList }] = found.data
  const [{ recordId, thirdCategoryName }] = inspRecordList
  await app.call(siteCheckApi.saveMainItemRecord, officer, { recordId, isChecked: '1', isIllegal: '1' })

  const list = await app.open(`${PAGES}checkRecord/illegalBehaviorList`)
  await list.getByRole('button', { name: '新增' }).tap()
  const choice = app.screen(`${PAGES}checkRecord/illegalBehaviorCheck`)
  await choice.getByRole('checkbox', { name: thirdCategoryName }).tap()
  await choice.getByRole('button', { name: '确认' }).tap()

  const notice = app.screen(`${PAGES}checkRecord/illegalBehaviorModify`)
  await notice.getByText('立即予以改正').tap()
  await expect(notice.getByText('☑立即予以改正')).toBeVisible()
  await notice.getByText(thirdCategoryName).tap()
  await page.getByPlaceholder('请输入违法行为').pressSequentially('（第二次）')
  await page.getByRole('button', { name: '确定' }).tap()
  await notice.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('责令改正通知书 1 联系人、联系电话 不能为空')).toBeVisible()
  await notice.getByLabel('联系人').pressSequentially('陈立农')
  await notice.getByLabel('联系电话').pressSequentially('13800000001')
  await notice.getByRole('button', { name: '文书预览' }).tap()
  const paper = app.screen(`${PAGES}checkRecord/checkRecord`)
  await expect(paper.locator('canvas').first()).toBeVisible()
  await paper.getByRole('button', { name: '返回' }).tap()
  await notice.getByRole('button', { name: '确认' }).tap()
  await expect(list.getByText(`${thirdCategoryName}（第二次）`)).toBeVisible()
})
