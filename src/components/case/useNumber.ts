import { computed, proxyRefs, watch } from 'vue'
import { ok, type Reply } from '@/api/operation'
import { numberApi, type NumberQuery } from '@/api/case/sealDecision'
import { tipFailure } from '@/services/operations'
import { currentUser } from '@/services/session'
import { onClose } from '@/stack'
import { noCheck } from '@/utils/dataTool'
import { respCode } from '@/utils/respCode'
import { tip } from '@/utils/tipTool'

/** How the officer's unit numbers its documents. */
const unit = () => currentUser()?.companyDTO
const areProposed = () => Number(unit()?.caseConfig) === 2
/** Typed by hand, and one document may have several. */
const areSeveral = () => Number(unit()?.caseConfig) === 3

const EMPTY = '案号不能为空'
const TAKEN: string[] = [respCode.REPEAT, respCode.NUMBER_TAKEN]

/** For the field that a number stands in; `no` finds its last part there. */
export const numberRules = <V, R>(mark: string, no: (value: V) => string | undefined) => ({
  hint: `行政区划简称+执法机关简称+执法类别简称+${mark}+年度+序号`,
  required: EMPTY,
  rules: [EMPTY, '案号必须为正整数', '案号必须为正整数-正整数'].map((message) => ({
    message,
    test: (value: V, _: R) => noCheck(no(value), areSeveral()).showMsg !== message,
  })),
})

interface Numbering<K extends string> {
  writCode: string
  /** The fields of its typed parts: district, organ, year and number. */
  fields: [K, K, K, K]
  parts: () => Partial<Record<K, string>>
  write: (parts: Partial<Record<K, string>>) => void
  /** What stands between them. */
  lawType: () => string | undefined
  mark: () => string
  /** The service of numbers is told which are used, and which are free again. */
  counted?: boolean
  /** Asks for the next number of the year that is written now. */
  next: () => Promise<Reply<string | undefined>>
}

export type DocumentNumber = ReturnType<typeof useNumber>

/**
 * The number of a document: the back end proposes it, a save keeps it, and leaving without one gives it back.
 * Each year has numbers of its own.
 */
export function useNumber<K extends string>(
  document: { id: string; state: string },
  { writCode, fields, parts, write, lawType, mark, counted, next }: Numbering<K>,
) {
  const [area, organ, yearField, noField] = fields
  const shown = (): NumberQuery => ({
    officeId: unit()?.id ?? '',
    writCode,
    enforceLawType: lawType() ?? '',
    behaviorIlk: mark(),
    year: parts()[yearField] ?? '',
    no: parts()[noField] ?? '',
  })
  let year = ''
  /** Held for this officer, and on no paper yet. */
  let proposed: NumberQuery | undefined

  function giveBack() {
    if (counted && proposed) numberApi.backNo(proposed)
    proposed = undefined
  }
  onClose(giveBack)

  watch(
    () => document.state,
    (state) => {
      if (state !== 'ready') return
      year = shown().year
      if (!document.id && areProposed()) proposed = shown()
    },
  )

  async function takeNext() {
    giveBack()
    const reply = await next()
    if (!ok(reply)) return tipFailure(reply, '取号失败')
    if (reply.data) write({ ...parts(), [noField]: reply.data })
    proposed = shown()
    return true
  }

  function followYear() {
    const typed = shown().year
    if (typed === year || !/^\d{4}$/.test(typed) || !areProposed()) return
    year = typed
    takeNext()
  }

  async function markUsed() {
    const reply = await numberApi.useNo(shown())
    if (!ok(reply)) tipFailure(reply, '用号失败')
  }

  return proxyRefs({
    parts: computed(parts),
    write,
    line: computed(() => [
      { field: area, label: '区划', width: 2 },
      { field: organ, label: '机关', width: 2 },
      `（${lawType() ?? ''}）${mark()}〔`,
      { field: yearField, label: '年度', digits: true, width: 2 },
      '〕',
      { field: noField, label: '序号', digits: !areSeveral(), width: 3 },
      '号',
    ]),
    onLeft: (field: string) => field === yearField && followYear(),
    /** A proposal holds for a while only, and a draft may be older: a colleague has the number now. */
    async onRefused(code: string | undefined) {
      if (!areProposed() || !TAKEN.includes(code ?? '')) return
      if (await takeNext()) tip(`编号已被使用，已换为${shown().no}号，请核对后再保存`)
    },
    /** The document was saved. */
    onSaved() {
      if (proposed?.no === shown().no) proposed = undefined
      else giveBack()
      if (counted && areProposed()) markUsed()
    },
  })
}
