import { computed, proxyRefs, watch } from 'vue'
import { ok, type Reply } from '@/api/operation'
import { numberApi, type NumberQuery } from '@/api/case/sealDecision'
import { tipFailure } from '@/services/operations'
import { currentUser } from '@/services/session'
import { onClose } from '@/stack'
import { noCheck } from '@/utils/dataTool'
import { respCode } from '@/utils/respCode'
import { tip } from '@/utils/tipTool'

const unit = () => currentUser()?.companyDTO
/** The unit lets the back end propose its numbers. */
const hasProposedNumbers = () => Number(unit()?.caseConfig) === 2
/** The unit's officers type the numbers, and one document may have several. */
const mayHaveSeveralNumbers = () => Number(unit()?.caseConfig) === 3

const EMPTY = '案号不能为空'
/** With these codes a back end refuses a number that another document has already. */
const TAKEN: string[] = [respCode.REPEAT, respCode.NUMBER_TAKEN]

interface NumberField<V> {
  /** The word for the kind of document, before the year. */
  mark: string
  checkedPartOf: (value: V) => string | undefined
}

/**
 * Hint and rules for the form field that holds a number. The rules check its last part, which `checkedPartOf` answers.
 */
export const numberRules = <V, R>({ mark, checkedPartOf }: NumberField<V>) => ({
  hint: `行政区划简称+执法机关简称+执法类别简称+${mark}+年度+序号`,
  required: EMPTY,
  // `noCheck()` checks the number (`no`). A rule has only one message, so there is a rule for each of its messages.
  rules: [EMPTY, '案号必须为正整数', '案号必须为正整数-正整数'].map((message) => ({
    message,
    // The second parameter only tells TypeScript the type of the form's record.
    test: (value: V, _: R) => noCheck(checkedPartOf(value), mayHaveSeveralNumbers()).showMsg !== message,
  })),
})

interface Numbering<K extends string> {
  /** The code of the kind of document. */
  writCode: string
  /** The fields of the typed parts: district, organ, year and number. */
  fields: [K, K, K, K]
  values: () => Partial<Record<K, string>>
  /** The same parts as the document is stored with; undefined for a new one. */
  storedValues: () => Partial<Record<K, string>> | undefined
  write: (values: Partial<Record<K, string>>) => void
  /** Stands in brackets after the organ. */
  lawType: () => string | undefined
  /** The word for the kind of document, before the year. */
  mark: () => string
  /** The back end is told which of its proposed numbers are used, and which are free again. */
  reportsUse?: boolean
  /** Asks for the next number of the year that is written now. */
  next: () => Promise<Reply<string | undefined>>
}

export type DocumentNumber = ReturnType<typeof useNumber>

/**
 * The number of a document. In some units the officer types it. In others the back end reserves one for him: a save
 * uses it, and if he leaves without a save, it is given back, but only with `reportsUse`. Each year has numbers of its
 * own.
 */
export function useNumber<K extends string>(
  document: { id: string; state: string },
  { writCode, fields, values, storedValues, write, lawType, mark, reportsUse, next }: Numbering<K>,
) {
  const [areaField, organField, yearField, noField] = fields
  const numberInForm = (): NumberQuery => ({
    officeId: unit()?.id ?? '',
    writCode,
    enforceLawType: lawType() ?? '',
    behaviorIlk: mark(),
    year: values()[yearField] ?? '',
    no: values()[noField] ?? '',
  })
  /** The year for which the number was proposed. */
  let proposedYear = ''
  /** The number that the back end has reserved for this officer; undefined once a document has it. */
  let reserved: NumberQuery | undefined

  function giveBack() {
    if (reportsUse && reserved) numberApi.backNo(reserved)
    reserved = undefined
  }
  onClose(giveBack)

  watch(
    () => document.state,
    (state) => {
      if (state !== 'ready') return
      // A new document begins with the number that the back end has just reserved for it, or with that of its draft.
      proposedYear = numberInForm().year
      if (!document.id && hasProposedNumbers()) reserved = numberInForm()
    },
  )

  /**
   * Gives the document the next number in place of the reserved one. True if that has worked, and not if the officer has
   * typed another year before the number came.
   */
  async function takeNext() {
    giveBack()
    const query = numberInForm()
    const reply = await next()
    if (!ok(reply)) {
      tipFailure(reply, '取号失败')
      return false
    }
    if (!reply.data) {
      tip('取号失败')
      return false
    }
    const nextNumber = { ...query, no: reply.data }
    if (numberInForm().year !== query.year) {
      if (reportsUse) numberApi.backNo(nextNumber)
      return false
    }
    write({ ...values(), [noField]: reply.data })
    reserved = nextNumber
    return true
  }

  /** Runs when the officer has left a part of the number. If he has typed another year, takes its next number. */
  async function followTypedYear(leftField: string) {
    if (leftField !== yearField) return
    const typedYear = numberInForm().year
    if (typedYear === proposedYear || !/^\d{4}$/.test(typedYear) || !hasProposedNumbers()) return
    proposedYear = typedYear
    const { [yearField]: storedYear, [noField]: storedNo } = storedValues() ?? {}
    if (storedNo && typedYear === storedYear) {
      // The officer has corrected a slip. Another number would leave this one to a colleague's document.
      giveBack()
      write({ ...values(), [noField]: storedNo })
      return
    }
    const hasNumber = await takeNext()
    // The officer can try again by leaving the field once more, unless he has left it with another year meanwhile.
    if (!hasNumber && proposedYear === typedYear) proposedYear = ''
  }

  async function markUsed() {
    const reply = await numberApi.useNo(numberInForm())
    if (!ok(reply)) tipFailure(reply, '用号失败')
  }

  return proxyRefs({
    values: computed(values),
    write,
    /** The whole number, part by part: texts, and the fields that the officer types between them. */
    parts: computed(() => [
      { field: areaField, label: '区划', width: 2 },
      { field: organField, label: '机关', width: 2 },
      `（${lawType() ?? ''}）${mark()}〔`,
      { field: yearField, label: '年度', digits: true, width: 2 },
      '〕',
      { field: noField, label: '序号', digits: !mayHaveSeveralNumbers(), width: 3 },
      '号',
    ]),
    followTypedYear,
    /**
     * If a colleague has the number by now, a new one takes its place: numbers are reserved only for a while, and a
     * draft may be older.
     */
    async onRefused(code: string | undefined) {
      if (!hasProposedNumbers() || !TAKEN.includes(code ?? '')) return
      // The reserved number is the colleague's now. Given back, it would be free for a second document.
      if (reserved?.no === numberInForm().no) reserved = undefined
      if (await takeNext()) tip(`编号已被使用，已换为${numberInForm().no}号，请核对后再保存`)
    },
    /** If the officer has typed another number than the reserved one, that is given back. */
    onSaved() {
      if (reserved?.no === numberInForm().no) reserved = undefined
      else giveBack()
      if (reportsUse && hasProposedNumbers()) markUsed()
    },
  })
}
