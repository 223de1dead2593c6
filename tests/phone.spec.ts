import { createCanvas } from '@napi-rs/canvas'
import { truncate, writeFile } from 'node:fs/promises'
import { expect, test as base } from './app'
import { buildForPhone, NativePhone } from './nativePhone'

const OFFICER = '13800000001'
const photo = createCanvas(600, 400).toBuffer('image/jpeg')

const test = base.extend<{ phone: NativePhone; os: 'android' | 'ios' }, { built: void }>({
  os: ['android', { option: true }],
  built: [async ({}, use) => use(buildForPhone()), { scope: 'worker', timeout: 120_000 }],
  phone: async ({ app, page, os, built: _ }, use) => {
    const phone = new NativePhone(page, os, app.url)
    await phone.installInPage()
    await use(phone)
    // Requests that are still running when a test ends need no answer.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  },
})
// One test after the other, because each worker builds the app for itself.
test.describe.configure({ mode: 'default' })

test('nothing is read from the phone before the officer agrees', async ({ page, phone }) => {
  await phone.start()
  await expect(page.getByRole('dialog', { name: '用户协议与隐私保护' })).toBeVisible()
  expect(phone.calls.filter(({ name }) => name.startsWith('Device.'))).toEqual([])
  await page.getByRole('button', { name: '同意', exact: true }).click()
  await expect.poll(() => phone.calls.map(({ name }) => name)).toContain('Device.getId')
})

test('the splash screen closes although Android draws nothing behind it', async ({ page, phone }) => {
  // The page never gets a frame to draw, as behind Android's splash screen.
  await page.addInitScript(() => (window.requestAnimationFrame = () => 0))
  await phone.as(OFFICER)
  await phone.start()
  await expect.poll(() => phone.countOf('SplashScreen.hide')).toBe(1)
})

test('a photo taken while the system ended the app leads back to its form, and belongs to it alone', async ({
  app,
  page,
  phone,
}) => {
  await phone.as(OFFICER)
  await phone.start('pages/invesEvidence/add?id=1')
  const hub = app.screen('pages/invesEvidence/add')
  const form = app.screen('pages/invesEvidence/photoEvidence/evidence')
  const beginPhotoSheet = async () => {
    await hub.getByText('制作现场检查（勘验）影像证据').tap()
    await page.getByRole('button', { name: '新增现场勘验影像证据' }).tap()
  }
  const photograph = async () => {
    await form.getByRole('button', { name: '添加照片' }).tap()
    await page.getByRole('button', { name: '拍摄', exact: true }).tap()
  }
  await beginPhotoSheet()
  await form.getByLabel('拍摄内容').pressSequentially('货架')
  // As if the officer had opened the camera, and the system had ended the app behind it. The next start hands the photo
  // to the app.
  phone.endAppBehindCamera(photo)
  await phone.start()
  await expect(page.getByText('已找回刚才的照片，请再点一次“拍摄”')).toBeVisible()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(form.getByLabel('拍摄内容')).toHaveValue('货架')
  await photograph()
  await expect(form.getByRole('button', { name: '查看第1张照片' })).toBeVisible()
  // The form got the photo that was handed to the app, so the app didn't open the camera.
  expect(phone.countOf('Camera.getPhoto')).toBe(0)
  await form.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()

  // The form is still open after the save, and the system ends the app behind the camera once more. This photo belongs
  // to the form, so a form of another case must not get it.
  phone.endAppBehindCamera(photo)
  await phone.start()
  await expect(form).toBeVisible()
  await phone.sendEvent('App.backButton', {})
  await page.evaluate(() => (location.hash = '/pages/invesEvidence/add?id=2'))
  await beginPhotoSheet()
  await photograph()
  await expect.poll(() => phone.countOf('Camera.getPhoto')).toBe(1)
  // This camera gives no photo. So if the form had one, it would be that of the other case.
  await expect(form.getByRole('button', { name: '查看第1张照片' })).toHaveCount(0)
})

test('what was typed about a questioned person is still there after the system ended the app behind the photo of his card', async ({
  app,
  page,
  phone,
}) => {
  await phone.as(OFFICER)
  await phone.start('pages/invesEvidence/add?id=1')
  const form = app.screen('pages/invesEvidence/askRecord/recordInfo')
  const person = app.screen('pages/invesEvidence/askRecord/partyPeople')
  await app.screen('pages/invesEvidence/add').getByText('制作询问笔录').tap()
  await page.getByRole('button', { name: '新增' }).last().tap()
  await form.getByText('被询问人').tap()
  await person.getByLabel('工作单位').pressSequentially('满仓农资店')
  phone.endAppBehindCamera(photo)
  await phone.start()
  await expect(page.getByText('已找回刚才的照片，请再点一次“拍摄”')).toBeVisible()
  await form.getByText('被询问人').tap()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(person.getByLabel('工作单位')).toHaveValue('满仓农资店')
  await person.getByRole('button', { name: '身份证识别' }).tap()
  await page.getByRole('button', { name: '拍摄', exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('未识别到居民身份证信息')).toBeVisible()
  expect(phone.countOf('Camera.getPhoto')).toBe(0)
})

for (const os of ['android', 'ios'] as const) {
  test.describe(os, () => {
    test.use({ os })

    test('the map leads to the location service while that is off', async ({ app, page, phone }) => {
      phone.locationService = false
      await phone.as(OFFICER)
      await phone.start('pages/lawEnforcementCheck/checkAddress/checkAddress')
      const screen = app.screen('pages/lawEnforcementCheck/checkAddress/checkAddress')
      await screen.getByRole('button', { name: '在地图上选择' }).tap()
      const question = page.getByRole('dialog', { name: '定位服务申请' })
      await question.getByRole('button', { name: '不允许' }).tap()
      await screen.getByRole('button', { name: '在地图上选择' }).tap()
      // In the settings, to which the next button leads, the officer switches the service on.
      phone.locationService = true
      await question.getByRole('button', { name: '去设置' }).tap()
      await expect(page.getByLabel('搜索地名或地址')).toBeVisible()
      expect(phone.countOf('NativeSettings.open')).toBe(1)
      await phone.sendEvent('App.backButton', {})
      await expect(page.getByLabel('搜索地名或地址')).toHaveCount(0)
      await expect(screen).toBeVisible()
    })

    test('a paper is drawn', async ({ app, phone }) => {
      await phone.as(OFFICER)
      await phone.start('pages/comPages/webView/procedureViewBook?id=4')
      const paper = app.screen('pages/comPages/webView/procedureViewBook')
      await expect(paper.getByRole('img', { name: '第1页' })).toBeVisible()
      await expect(paper.getByText('此页无法显示')).toHaveCount(0)
    })

    test('a file arrives with its name, opens in the app that fits its ending, and is deleted when the officer signs out', async ({
      app,
      page,
      phone,
    }) => {
      await phone.as(OFFICER)
      await phone.start('pages/mailbox/index')
      const list = app.screen('pages/mailbox/index')
      await list.getByRole('button', { name: '写邮件' }).tap()
      const sheet = page.getByRole('dialog', { name: '写邮件' })
      const chooser = page.waitForEvent('filechooser')
      await sheet.getByRole('button', { name: '上传附件' }).tap()
      const file = { name: '上报"复印"名单.xlsx', mimeType: '', buffer: Buffer.from('内容') }
      await (await chooser).setFiles(file)
      await expect(sheet).toContainText('附件1个')
      await sheet.getByRole('button', { name: /复印/ }).tap()
      await page.getByRole('button', { name: '预览' }).tap()
      await page.getByRole('button', { name: '打开文件' }).tap()
      // Without a type, the phone goes by the ending of the file's name.
      await expect.poll(() => phone.lastOptions('FileOpener.open')).toMatchObject({ contentType: '' })
      expect(decodeURI(String(phone.lastOptions('FileOpener.open')!.filePath))).toMatch(/上报.*名单\.xlsx$/)

      await phone.start('pages/my/index')
      await app.screen('pages/my/index').getByText('退出').tap()
      await page.getByRole('button', { name: '确认', exact: true }).tap()
      await expect.poll(() => phone.lastOptions('Filesystem.deleteFile')?.path).toMatch(/上报.*名单\.xlsx$/)
    })
  })
}

test('a long film, which is too large for one text, still reaches the evidence', async ({
  app,
  page,
  phone,
}) => {
  const film = test.info().outputPath('仓库.mp4')
  await writeFile(film, Buffer.alloc(21_000_000, 1))
  const tooLong = test.info().outputPath('全程.mp4')
  await writeFile(tooLong, '')
  // Longer than its content, so it takes no room on the disk.
  await truncate(tooLong, 501 * 1024 * 1024)
  await phone.as(OFFICER)
  await phone.start('pages/invesEvidence/add?id=1')
  await app.screen('pages/invesEvidence/add').getByText('上传证据提取单').tap()
  const list = app.screen('pages/invesEvidence/imgEvid/list')
  await list.getByRole('button', { name: /^添加\s*证据$/ }).tap()
  const form = app.screen('pages/invesEvidence/imgEvid/evidForm')
  await form.getByRole('tab', { name: '视频类型' }).tap()
  async function choose(file: string) {
    await form.getByRole('button', { name: '上传视频' }).tap()
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '从相册选择' }).tap()
    await (await chooser).setFiles(file)
  }
  await choose(tooLong)
  await expect(page.getByText('视频超过500MB')).toBeVisible()
  await choose(film)
  const address = await form.locator('video').getAttribute('src')
  const stored = await fetch(new URL(new URL(address!).pathname + new URL(address!).search, app.url))
  expect((await stored.arrayBuffer()).byteLength).toBe(21_000_000)
  expect(phone.storedFiles()).toEqual([])
})

test('an officer who allows only a rough place is told that the precise one is needed', async ({
  app,
  page,
  phone,
}) => {
  phone.precisePlace = false
  await phone.as(OFFICER)
  await phone.start('pages/lawEnforcementCheck/checkAddress/checkAddress')
  await app.screen('pages/lawEnforcementCheck/checkAddress/checkAddress').getByLabel('在地图上选择').tap()
  await expect(page.getByText('请允许使用精确位置')).toBeVisible()
})

test('a microphone refused twice in a row leads to the settings, whatever the web view says of it', async ({
  app,
  page,
  phone,
}) => {
  await page.addInitScript(() => {
    // The empty page that `phone.start` opens first has no `MediaDevices`.
    if (!isSecureContext) return
    const refuse = () => Promise.reject(new DOMException('', 'NotAllowedError'))
    MediaDevices.prototype.getUserMedia = refuse
    Permissions.prototype.query = async () => ({ state: 'prompt' }) as PermissionStatus
  })
  await phone.as(OFFICER)
  await phone.start('pages/scanPage/voiceInput?code=1')
  const dictate = app.screen('pages/scanPage/voiceInput').getByRole('button', { name: '语音' }).first()
  const question = page.getByRole('dialog', { name: '允许访问麦克风' })
  await dictate.tap()
  // Time enough to lead to the settings, if the app did so after one refusal.
  await page.waitForTimeout(500)
  await expect(question).toHaveCount(0)
  await dictate.tap()
  await question.getByRole('button', { name: '去设置' }).tap()
  await expect.poll(() => phone.countOf('NativeSettings.open')).toBe(1)
})

test.describe('an iPhone', () => {
  test.use({ os: 'ios' })

  test('keeps the app open when the officer disagrees, and leads to its settings when he has refused its album', async ({
    app,
    page,
    phone,
  }) => {
    phone.album = 'denied'
    await phone.start()
    // An app can't close itself on an iPhone, so the question stays.
    await page.getByRole('button', { name: '不同意并退出' }).tap()
    await expect(page.getByRole('dialog', { name: '用户协议与隐私保护' })).toBeVisible()
    await phone.as(OFFICER)
    await phone.start('pages/my/userInfo/index')
    await app.screen('pages/my/userInfo/index').getByText('头像').tap()
    await expect.poll(() => phone.countOf('NativeSettings.open')).toBe(1)
    // An iPhone's number pad can be closed only by the bar above it.
    expect(phone.lastOptions('Keyboard.setAccessoryBarVisible')).toEqual({ isVisible: true })
  })
})
