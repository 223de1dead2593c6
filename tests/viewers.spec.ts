import type { Locator, Page, Route } from '@playwright/test'
import { proofSamplingApi } from '@/api/case/sampling'
import { filesApi } from '@/api/file'
import { voiceApi } from '@/api/voice'
import { expect, holdRequests, test } from './app'
import { touch } from './fingers'
import { requestToken, signIn, encryptedForStore } from './signIn'
import { serveSite } from './site'

const OFFICER = '13800000001'

const FIRST_BYTES_OF_DOCX = 'PK\u0003\u0004'

/** A point in the middle of the screen's width, on the page that a viewer shows. */
const CENTRE = { x: 195, y: 300 }

/** Nine numbers from one to the other, in equal steps. */
const numbersBetween = (from: number, to: number) =>
  Array.from({ length: 9 }, (_, i) => from + ((to - from) * i) / 8)

/** Two pages, upright and lying, in a Chinese font that the document names but doesn't bring along. */
function chinesePdf() {
  const text = [...'农业执法'].map((letter) => letter.charCodeAt(0).toString(16).padStart(4, '0')).join('')
  const drawing = `BT /F1 60 Tf 60 300 Td <${text}> Tj ET`
  const page = (width: number, height: number) =>
    `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${width} ${height}]/Contents 5 0 R/Resources<</Font<</F1 6 0 R>>>>>>`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R 4 0 R]/Count 2>>',
    page(400, 600),
    page(600, 400),
    `<</Length ${drawing.length}>>stream\n${drawing}\nendstream`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[7 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 4>>/DW 1000/FontDescriptor 8 0 R>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>',
  ]
  const body = objects.map((object, i) => `${i + 1} 0 obj${object}endobj\n`).join('')
  return `%PDF-1.4\n${body}trailer<</Root 1 0 R/Size ${objects.length + 1}>>`
}

/** Answers the arguments with which the PDF page opens the file. */
async function storeFile(url: string, content: string, name: string) {
  const form = new FormData()
  form.append('uploadPath', 'files')
  form.append('file', new Blob([content]), name)
  const token = await requestToken(url, OFFICER)
  const reply = await fetch(`${url}/api${filesApi.upload.path}`, {
    method: 'POST',
    headers: { token },
    body: form,
  })
  const { data } = (await reply.json()) as { data: string }
  const [downloadPath, newFileName] = new URLSearchParams(data.split('?')[1]).get('uploadPath')!.split('/')
  return { downloadPath, newFileName }
}

/** The share of dark points in the band where the text stands. */
const ink = (pdfPage: Locator) =>
  pdfPage.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
    if (!canvas.width) return 0
    const { width, height } = canvas
    const { data } = canvas.getContext('2d')!.getImageData(0, height * 0.35, width, height * 0.2)
    return data.filter((value, i) => i % 4 === 0 && value < 100).length / (data.length / 4)
  })

/** Removes functions that older web views lack, in the page and in its workers. */
async function makeWebViewOlder(page: Page) {
  const removal = `for (const kind of [Map, WeakMap])
    for (const name of ['getOrInsert', 'getOrInsertComputed']) delete kind.prototype[name];`
  await page.addInitScript(removal)
  await page.route(/pdf\.worker/, async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: removal + (await response.text()) })
  })
}

test('a PDF with Chinese text is read, zoomed and turned, on an older phone too', async ({ app, page }) => {
  await makeWebViewOlder(page)
  await app.as(OFFICER)
  const file = await storeFile(app.url, chinesePdf(), '说明书.pdf')
  // The scripts that draw a PDF can't be loaded at first.
  const drawingScripts = [/PdfView.*js/, /pdf\.worker/]
  const abort = (route: Route) => route.abort()
  for (const script of drawingScripts) await page.route(script, abort)
  const viewer = await app.open('components/pageHorizontal/pageVerticalPDF', { ...file, navTitle: '说明书' })

  await test.step("opens the file, which can't be drawn at first", async () => {
    for (const script of drawingScripts) {
      await expect(viewer.getByText('文件无法显示')).toBeVisible()
      // Without naming `abort`, this would also end what `makeWebViewOlder` does to the script.
      await page.unroute(script, abort)
      const answered = page.waitForResponse(script)
      await viewer.getByRole('button', { name: '重试' }).tap()
      await answered
    }
  })

  const firstPage = viewer.getByRole('img', { name: '第1页' })
  const shape = async (box: Locator) => {
    const { width, height } = (await box.boundingBox())!
    return width / height
  }

  await test.step('sees both pages in their shape', async () => {
    await expect.poll(() => ink(firstPage)).toBeGreaterThan(0.03)
    expect(await shape(firstPage)).toBeCloseTo(400 / 600, 1)
    expect(await shape(viewer.getByRole('img', { name: '第2页' }))).toBeCloseTo(600 / 400, 1)
  })

  const width = async () => (await firstPage.boundingBox())!.width
  const plainWidth = await width()
  /**
   * Taps twice, and again if the second tap came too late for a double tap, until the page is `zoom` times as wide as
   * at first.
   */
  const doubleTapUntil = (zoom: number) =>
    expect(async () => {
      for (let i = 0; i < 2; i++) await page.touchscreen.tap(CENTRE.x, CENTRE.y)
      await expect.poll(width, { timeout: 1000 }).toBeCloseTo(plainWidth * zoom, 0)
    }).toPass()

  await test.step('zooms by taps and with two fingers', async () => {
    await doubleTapUntil(2)
    await doubleTapUntil(1)
    await touch(
      page,
      numbersBetween(40, 120).map((distance) => [
        { x: CENTRE.x - distance, y: CENTRE.y },
        { x: CENTRE.x + distance, y: CENTRE.y },
      ]),
    )
    await expect.poll(width).toBeGreaterThan(plainWidth * 2)
  })

  await test.step('turns the page', async () => {
    await viewer.getByRole('button', { name: '旋转' }).click()
    await expect.poll(() => shape(firstPage)).toBeCloseTo(600 / 400, 1)
    const screenHeight = (await viewer.locator('main').boundingBox())!.height
    await expect.poll(async () => (await firstPage.boundingBox())!.height).toBeCloseTo(screenHeight, 0)
    // The turned page is drawn anew, as fine as the screen can show it.
    const pointsPerPixel = () =>
      firstPage.locator('canvas').evaluate((canvas: HTMLCanvasElement) => canvas.width / canvas.clientWidth)
    await expect.poll(pointsPerPixel).toBeGreaterThan(1)
    await expect.poll(() => ink(firstPage)).toBeGreaterThan(0.03)
    await viewer.getByRole('button', { name: '转回' }).click()
    await expect.poll(() => shape(firstPage)).toBeCloseTo(400 / 600, 1)
  })

  await test.step('opens the file in another app to print it, where the browser shows no PDF', async () => {
    await page.evaluate(() => Object.defineProperty(navigator, 'pdfViewerEnabled', { value: false }))
    const opened = page.waitForEvent('popup')
    await viewer.getByRole('button', { name: '打印' }).tap()
    await opened
    await expect(page.locator('.van-toast--loading')).toBeHidden()
  })

  await test.step('opens a file that is gone', async () => {
    const gone = { downloadPath: 'files', newFileName: 'gone.pdf', navTitle: '国家标准' }
    await expect(await app.open('components/pageHorizontal/pageVerticalPDF', gone)).toContainText(
      '文件无法显示',
    )
  })
})

test('protected pictures are shown by swiping, and one that is gone says so', async ({ app, page }) => {
  await app.as(OFFICER)
  const pictures = ['headlines/1.png', 'headlines/none.png'].map((path) => ({
    filePath: `${app.url}/api/file-server/file/download?uploadPath=${path}`,
  }))
  await page.addInitScript(
    (value) => localStorage.setItem('photoPage', value),
    encryptedForStore({ pageList: pictures, currentItem: pictures[0], currentIndex: 0 }),
  )
  // With "10" the viewer only shows the pictures that it finds under `photoPage`, and deletes none.
  const viewer = await app.open('pages/lawEnforcementCheck/liveCheck/photoMax', { isAdd: '10' })
  const picture = viewer.locator('main img')
  await expect(picture).toBeVisible()
  expect(await picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)

  const swipe = (from: number, to: number) =>
    touch(
      page,
      numbersBetween(from, to).map((x) => [{ x, y: 420 }]),
    )
  // There is no picture before the first one.
  await swipe(100, 300)
  await expect(viewer).toContainText('1/2')

  // Over a slow network the first picture doesn't stand in for the second one: the officer would delete the wrong one.
  const answerSecond = await holdRequests(page, /none\.png/)
  await swipe(300, 100)
  await expect(viewer).toContainText('2/2')
  await expect(picture).toHaveCount(0)
  answerSecond()
  await expect(viewer.getByLabel('图片无法显示')).toBeVisible()
  await expect(picture).toHaveCount(0)
  await swipe(100, 300)
  await expect(picture).toBeVisible()
})

test('a dictation goes into the text, and a failed one can be repeated', async ({ app, page }) => {
  await app.as(OFFICER)
  const screen = await app.open('pages/scanPage/voiceInput', { code: '1' })
  await screen.getByLabel('内容').fill('现场发现：')
  await screen.getByRole('button', { name: '语音录入' }).click()
  const button = screen.getByRole('button', { name: '长按录制语音' })
  /** A recording takes real time. */
  const speak = async (milliseconds = 1800) => {
    const { x, y } = (await button.boundingBox())!
    await page.mouse.move(x + 30, y + 30)
    await page.mouse.down()
    await page.waitForTimeout(milliseconds)
    await page.mouse.up()
  }
  // A short tap records nothing.
  await button.click()
  await app.fault(voiceApi.voiceDiscern, 500, { times: 1 })
  // The recorder is loaded late: the officer has given up a first attempt by then, and holds the button again. The
  // first attempt must not keep the second one from ending.
  await page.route(/\/microphone-/, async (route) => {
    await page.waitForTimeout(1500)
    await route.continue()
  })
  await speak(500)
  // The button ends an attempt a moment after it was let go.
  await page.waitForTimeout(400)
  // The back end fails to write down the second attempt, and the officer dictates once more.
  await speak()
  await expect(page.getByText('上传失败')).toBeVisible()
  await speak()
  await expect(screen.getByLabel('内容')).toHaveValue(/^现场发现：（模拟识别：[1-3]秒语音）$/)
  await expect(button).toBeHidden()
})

test('files are attached as they are picked, refused ones are named', async ({ page, backend }) => {
  // The page with the widgets is built first.
  test.setTimeout(180_000)
  const site = await serveSite('gallery', backend)
  await signIn(page.context(), backend, OFFICER)
  await page.goto(`${site.url}?open=compose`)
  const sheet = page.getByRole('dialog', { name: '写信' })
  const attach = async (...names: string[]) => {
    const chooser = page.waitForEvent('filechooser')
    await sheet.getByRole('button', { name: '上传附件' }).click()
    await (
      await chooser
    ).setFiles(names.map((name) => ({ name, mimeType: '', buffer: Buffer.from('附件的内容') })))
  }
  // Only the last ending of a name tells the type of its file.
  await attach('通知.txt.pdf', '安装包.apk')
  await expect(page.getByText('安装包.apk的格式不支持上传')).toBeVisible()
  await expect(sheet).toContainText('附件1个')
  await attach('台账.xlsx')
  await expect(sheet).toContainText('附件2个')

  await sheet.getByRole('button', { name: '台账.xlsx' }).click()
  await page.getByRole('button', { name: '预览' }).click()
  await expect(page.getByText('该类型的文件请用其他应用打开')).toBeVisible()
  await page.getByRole('button', { name: '返回' }).last().click()

  await sheet.getByRole('button', { name: '通知.txt.pdf' }).click()
  await page.getByRole('button', { name: '删除', exact: true }).click()
  const question = page.getByRole('dialog').filter({ hasText: '确定要删除吗？' })
  await question.getByRole('button', { name: '确认' }).click()
  await expect(sheet).toContainText('附件1个')
  await expect(sheet).toContainText('台账.xlsx')
  await site.close()
})

test('a paper that the back end makes for Word is fetched with the login, and can be signed once it was opened in another app', async ({
  app,
  page,
}) => {
  await app.call(proofSamplingApi.save, OFFICER, { gpId: '1', objectName: '罗满仓' })
  await app.as(OFFICER)
  const path = '/agri-law-server/writ/7.docx'
  await page.route(`**${proofSamplingApi.download.path}*`, (route) =>
    route.fulfill({ json: { code: 'S0000', data: path } }),
  )
  const tokens: (string | undefined)[] = []
  await page.route(`**${path}`, (route) => {
    tokens.push(route.request().headers().token)
    return route.fulfill({ body: FIRST_BYTES_OF_DOCX, contentType: 'application/octet-stream' })
  })
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('1份抽样取证凭证').click()
  await page.getByText('罗满仓').click()
  await page.getByText('文书预览并签字').click()
  const viewer = app.screen('pages/comPages/webView/viewBook')
  await expect(viewer.getByText('该类型的文件请用其他应用打开')).toBeVisible()
  await expect(viewer.getByRole('button', { name: '当事人签字' })).toHaveCount(0)
  const opened = page.waitForEvent('download')
  await viewer.getByRole('button', { name: '打开文件' }).click()
  expect((await opened).suggestedFilename()).toBe('抽样取证凭证.docx')
  await expect(viewer.getByRole('button', { name: '当事人签字' })).toBeVisible()
  expect(tokens).toEqual([expect.stringMatching(/./)])

  // The signed paper may have the same address as the unsigned one, so it is loaded again.
  await viewer.getByRole('button', { name: '当事人签字' }).click()
  await expect(app.screen('pages/invesEvidence/signature/index').locator('canvas')).toBeVisible()
  await page.goBack()
  await expect.poll(() => tokens.length).toBe(2)
})
