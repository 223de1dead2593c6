/*
 * Runs the phone's functions in a real browser page, through the global `phone`, and checks what
 * they return and what the officer sees on the way. One back end and one site serve the whole run
 * of tests, while the page is loaded anew before each test. Where a function opens a dialog, the
 * test keeps its unfinished promise, works the dialog by buttons, pictures or drags, and only then
 * awaits the result. The recorder answers through callbacks instead, which collect in `heard` in
 * the order they come.
 */
import { createCanvas } from '@napi-rs/canvas'
import { expect, test, type Page } from '@playwright/test'
import QRCode from 'qrcode'
import { startBackend } from '../scripts/backend'
import { drag } from './fingers'
// Declares `phone` and `heard`, the globals of the page that these tests open.
import type {} from './platform/main'
import { serveSite } from './site'

// Keeps these tests in order in one worker, even where the configuration asks for full
// parallelism. Spread over workers, `beforeAll` would start a back end and a site in each of them.
test.describe.configure({ mode: 'default' })

let site: Awaited<ReturnType<typeof serveSite>>
let backend: Awaited<ReturnType<typeof startBackend>>

test.beforeAll(async () => {
  test.setTimeout(180_000)
  backend = await startBackend()
  site = await serveSite('platform', backend.url)
})

test.afterAll(async () => {
  await site.close()
  backend.stop()
})

// Loading the page again empties `heard` and drops changes to browser objects, so the counts below
// can start from zero.
test.beforeEach(({ page }) => page.goto(site.url))

/** The code 6901234567892 as EAN-13: a 1 is a black bar. */
const BARS = '10100010110100111011001100110110111101010001101010100111010100001000100100100011101001101100101'

function barCode() {
  // The 95 bars at 4 pixels each, plus 80, make 460 pixels. The bars run from 40 to 420, which
  // leaves 40 white pixels on both sides, the quiet zone that a reader needs.
  const canvas = createCanvas(BARS.length * 4 + 80, 200)
  const drawing = canvas.getContext('2d')
  drawing.fillStyle = 'white'
  drawing.fillRect(0, 0, canvas.width, canvas.height)
  drawing.fillStyle = 'black'
  for (const [index, bar] of [...BARS].entries()) {
    if (bar === '1') drawing.fillRect(40 + index * 4, 20, 4, 160)
  }
  return canvas.toBuffer('image/png')
}

async function giveFromAlbum(page: Page, buffer: Buffer) {
  // The wait has to begin before the click, and can't be awaited yet, because the click is what
  // opens the chooser.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '相册' }).click()
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
}

test('codes are read from pictures, and after a picture without a code the officer can give another one', async ({
  page,
}) => {
  const text = 'https://codes.example/农药?id=1&b=2'
  const pictureWithoutCode = createCanvas(200, 200).toBuffer('image/png')
  // At first the network is lost, so the file that reads codes can't be loaded.
  await page.route(/zxing_reader/, (route) => route.abort())
  // Not awaited here: the promise stays open over both failed pictures below and settles only with
  // the QR code.
  const scanned = page.evaluate(() => phone.scanCode())
  await giveFromAlbum(page, pictureWithoutCode)
  await expect(page.getByText('网络异常，暂时无法识别')).toBeVisible()
  await page.unroute(/zxing_reader/)
  // The same picture now gets another message, which shows that the reader is loaded again after a
  // failed attempt.
  await giveFromAlbum(page, pictureWithoutCode)
  await expect(page.getByText('图片中没有找到二维码或条形码')).toBeVisible()
  await giveFromAlbum(page, await QRCode.toBuffer(text, { width: 300 }))
  expect(await scanned).toEqual({ result: text, type: 'qr_code' })
  await expect(page.getByRole('dialog')).toHaveCount(0)

  const bars = page.evaluate(() => phone.scanCode())
  await giveFromAlbum(page, barCode())
  expect(await bars).toEqual({ result: '6901234567892', type: 'ean_13' })

  const scanWithoutResult = page.evaluate(() => phone.scanCode())
  await page.getByRole('button', { name: '返回' }).click()
  expect(await scanWithoutResult).toBe('cancelled')
})

test('a recording is an MP3 that plays, and a second one can only begin after the first one', async ({
  page,
}) => {
  // The inner function runs in the page and can't see the test's variables, so the limit is handed
  // over as an argument.
  const start = (maxSeconds: number) =>
    page.evaluate(
      (maxSeconds) =>
        phone.startRecording({
          maxSeconds,
          onEnd: (recording) => heard.push(recording),
          onError: (why) => heard.push(why),
        }),
      maxSeconds,
    )
  const heardCount = () => page.evaluate(() => heard.length)

  expect(await start(60)).toBe(true)
  expect(await start(60)).toBe(false)
  // A recording takes real time: this one is to be longer than a second.
  await page.waitForTimeout(1500)
  // The next step reads `heard` without polling, so the recording must have arrived by the time
  // this call returns.
  await page.evaluate(() => phone.stopRecording())
  const played = await page.evaluate(async () => {
    const [errorOfSecondStart, recording] = heard
    // A string here is the reason of a failure. Returning it makes the comparison below show that
    // reason.
    if (typeof recording === 'string') return recording
    const sound = await new AudioContext().decodeAudioData(await recording.file.arrayBuffer())
    const loudest = sound.getChannelData(0).reduce((most, sample) => Math.max(most, sample), 0)
    return {
      errorOfSecondStart,
      longer: sound.duration > 1,
      audible: loudest > 0.1,
      type: recording.file.type,
    }
  })
  expect(played).toEqual({ errorOfSecondStart: 'busy', longer: true, audible: true, type: 'audio/mpeg' })

  // A recording ends at its limit. One that is discarded isn't handed over, and a short tap begins none.
  await start(0.5)
  // The three entries are 'busy', the first recording and this one, which ends by itself after
  // half a second.
  await expect.poll(heardCount).toBe(3)
  await start(60)
  await page.evaluate(() => phone.discardRecording())
  // Not awaited, so that the stop arrives while the start is still under way.
  const tapped = start(60)
  await page.evaluate(() => phone.stopRecording())
  expect(await tapped).toBe(false)
  expect(await heardCount()).toBe(3)
})

test('a text is copied, also where the browser offers no clipboard', async ({ page }) => {
  expect(await page.evaluate(() => phone.copyText('川农罚〔2026〕1号'))).toBe(true)
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('川农罚〔2026〕1号')
  const copied = await page.evaluate(() => {
    Object.defineProperty(navigator, 'clipboard', { value: undefined, configurable: true })
    return phone.copyText('第二次')
  })
  expect(copied).toBe(true)
  // The reload brings back the browser's own clipboard object, which the test needs for reading.
  await page.reload()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('第二次')
})

test('a place is pointed at on the map, by finger or by name, and survives a lost network', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 32.4, longitude: 105.8 })
  const address = page.getByRole('status')
  const place = page.evaluate(() => phone.choosePlace())
  await expect(address).toContainText('号')
  const firstAddress = await address.innerText()

  await test.step('moves the map while the network is lost', async () => {
    // The new address comes with the network.
    await context.setOffline(true)
    await drag(page, { x: 600, y: 300 }, { x: 120, y: 90 })
    await expect(address).toHaveText('地址查询失败，请检查网络')
    await context.setOffline(false)
    await expect(address).toContainText('号')
    // Differing from the first address proves that the lookup was made for the new position, not
    // that the old text came back.
    expect(await address.innerText()).not.toBe(firstAddress)
  })

  await test.step('finds a place by its name, and looks closer', async () => {
    // The place keeps this name while the officer looks closer.
    await page.getByLabel('搜索地名或地址').pressSequentially('新畦镇')
    await page.keyboard.press('Enter')
    await page.getByRole('listitem').getByRole('button').first().tap()
    await expect(address).toHaveText(/新畦镇$/)
    const closerPicture = page.waitForRequest(/stand-in\/map\/17\//)
    await page.getByRole('button', { name: '放大' }).tap()
    await closerPicture
    // Leaflet keeps this class on the map during a zoom. Checking the address earlier could pass
    // on the text from before the zoom.
    await expect(page.locator('.leaflet-zoom-anim')).toHaveCount(0)
    await expect(address).toHaveText(/新畦镇$/)
  })

  await test.step('finds a place that lies in view already', async () => {
    // This place keeps its name, too. It lies so near that the map moves there by some pixels only. These are whole
    // pixels, and the distance isn't, so the pin stands a little beside the place.
    await page.route(/stand-in\/map\/search/, async (route) => {
      const response = await route.fetch()
      const [found] = (await response.json()) as { lat: string }[]
      // `lat` is a string, so without `Number` the plus would append digits instead of adding. The
      // shift is about 56 metres north.
      await route.fulfill({ json: [{ ...found, lat: String(Number(found.lat) + 0.0005049) }] })
    })
    await page.getByLabel('搜索地名或地址').press('Enter')
    await page.getByRole('listitem').getByRole('button').first().tap()
    const closestPicture = page.waitForRequest(/stand-in\/map\/18\//)
    await page.getByRole('button', { name: '放大' }).tap()
    await closestPicture
    await expect(page.locator('.leaflet-zoom-anim')).toHaveCount(0)
    await expect(address).toHaveText(/新畦镇$/)
    // The next step needs search results at their true position.
    await page.unroute(/stand-in\/map\/search/)
  })

  await test.step('chooses a place by its whole address', async () => {
    await page.getByLabel('搜索地名或地址').clear()
    await page.getByLabel('搜索地名或地址').pressSequentially('麦溪县新畦镇稻香路12号')
    await page.keyboard.press('Enter')
    await page.getByRole('listitem').getByRole('button').first().tap()
    await page.getByRole('button', { name: '确定' }).tap()
    // This is the promise from the start of the test. With precision 0 the latitude may differ by
    // less than 0.5, so the starting 32.4 would fail.
    expect(await place).toMatchObject({
      latitude: expect.closeTo(33, 0),
      address: {
        province: '禾川省',
        city: '青穗市',
        district: '麦溪县',
        street: '新畦镇稻香路',
        streetNum: '12号',
      },
    })
  })

  await test.step('goes back without choosing a place', async () => {
    const choiceWithoutResult = page.evaluate(() => phone.choosePlace())
    await page.getByRole('button', { name: '返回' }).tap()
    expect(await choiceWithoutResult).toBe('cancelled')
  })
})
