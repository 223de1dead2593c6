import { authApi } from '@/api/auth'
import { ok } from '@/api/operation'
import { scanCodeApi, voiceRecordApi, type TraceCodeResult } from '@/api/desktop'
import { scanCode } from '@/platform/scanner'
import { tipFailure } from '@/services/operations'
import { ensurePermission, SCAN_REASON } from '@/services/permissions'
import { openPage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'

const NOT_STORED = '该码尚未在追溯系统中入库'

type Code = { kind: 'input'; code: string } | { kind: 'login'; uuid: string } | { kind: 'product' }

/** What a scanned text is: a code of the desktop, which is a record, or the code of a product. */
export function classify(text: string): Code {
  const names = (...words: string[]) => words.every((word) => text.includes(word))
  try {
    if (names('name', 'code', 'voice')) {
      const { code } = JSON.parse(text) as { code?: string }
      if (code) return { kind: 'input', code }
    } else if (names('uuid', 'name', 'login')) {
      const { uuid } = JSON.parse(text) as { uuid?: string }
      if (uuid) return { kind: 'login', uuid }
    }
  } catch {
    // A product's code may hold the same words.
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
      modeId: 1,
      searchKey,
      navTitle: '农药登记',
      pdtPesticideRegisterId,
    })
  } else if (type === 'seed') {
    if (data) openPage('pages/thirdPage/seed', {}, { url: String(data) })
  } else tip('扫描二维码不合规')
}

async function follow(text: string) {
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

/** Reads any code that an officer meets and leads to what it stands for. */
export async function scanAnything() {
  if (!(await ensurePermission('camera', SCAN_REASON))) return
  const scanned = await scanCode({ album: true })
  if (typeof scanned !== 'string' && scanned.result) await withLoading(follow(scanned.result))
}
