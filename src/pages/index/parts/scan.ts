import { authApi } from '@/api/auth'
import { ok } from '@/api/operation'
import { scanCodeApi, voiceRecordApi, type TraceCodeResult } from '@/api/desktop'
import { scanCode } from '@/platform/scanner'
import { tipFailure } from '@/services/operations'
import { ensurePermission, SCAN_REASON } from '@/services/permissions'
import { openPage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'

/** The message by which the traceability system says that it doesn't know a code. */
const NOT_STORED = '该码尚未在追溯系统中入库'

/** The desktop program shows codes of two kinds: "input" to dictate a text into it, and "login" to sign in there. */
type Code = { kind: 'input'; code: string } | { kind: 'login'; uuid: string } | { kind: 'product' }

/** Tells the desktop's codes, which are JSON records, from the codes on products. */
export function classify(text: string): Code {
  const hasWords = (...words: string[]) => words.every((word) => text.includes(word))
  try {
    if (hasWords('name', 'code', 'voice')) {
      const { code } = JSON.parse(text) as { code?: string }
      if (code) return { kind: 'input', code }
    } else if (hasWords('uuid', 'name', 'login')) {
      const { uuid } = JSON.parse(text) as { uuid?: string }
      if (uuid) return { kind: 'login', uuid }
    }
  } catch {
    // It is no JSON: the address on a product may hold the same words.
  }
  return { kind: 'product' }
}

function openProduct({ type, data }: TraceCodeResult) {
  const record = (data ?? {}) as Record<string, string>
  if (type === 'beast') {
    if (record.msg === NOT_STORED) return tip(NOT_STORED)
    openPage('pages/license/veterinaryDrug/scanCodeDetail', { data: JSON.stringify(data) })
  } else if (type === 'pesticide') {
    if (!record.certificateCode) return tip('暂无数据')
    const { certificateCode: searchKey, pdtPesticideRegisterId } = record
    openPage('pages/license/pesticide/pesticideRegister', {
      // With a `modeId` the page searches as soon as it opens.
      modeId: 1,
      searchKey,
      navTitle: '农药登记',
      pdtPesticideRegisterId,
    })
  } else if (type === 'seed') {
    // `data` is the address of the seed's own page. Without one, nothing opens.
    if (data) openPage('pages/thirdPage/seed', {}, { url: String(data) })
  } else tip('扫描二维码不合规')
}

async function openScanned(text: string) {
  const code = classify(text)
  if (code.kind === 'input') {
    const reply = await voiceRecordApi.scanQrcodeCallback({ code: code.code })
    if (!ok(reply)) return tipFailure(reply)
    openPage('pages/scanPage/voiceInput', { code: code.code })
  } else if (code.kind === 'login') {
    const reply = await authApi.scanQrcodeCallback({ uuid: code.uuid })
    if (!ok(reply)) return tipFailure(reply)
    openPage('pages/index/authorization', {}, { uuid: code.uuid })
  } else {
    const reply = await scanCodeApi.scanningCode({ qrLink: text })
    if (!ok(reply)) return tipFailure(reply)
    openProduct(reply.data)
  }
}

export async function scanAnything() {
  if (!(await ensurePermission('camera', SCAN_REASON))) return
  const scanned = await scanCode({ album: true })
  // If `scanned` is a text, it says why nothing was scanned. The scanner has shown that to the officer.
  if (typeof scanned !== 'string' && scanned.result) await withLoading(openScanned(scanned.result))
}
