import { onsitePunishApi } from '@/api/onsitePunish'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import type { DecisionNumberParts } from '@/rules/caseNumber'
import { answer, refuse } from '../../../server/answer'
import { refuseUnlessMayChange } from '../../../server/rights'
import type { Account } from '../../accounts'
import { lawParam } from '../../common'
import { lawTypes } from '../../lawType'
import {
  giveBackReservedNumbers,
  addSampleNumbers,
  reserveNumber,
  continueAfter,
  takeNumber,
} from '../../numbers'
import { FIRST_STEP, lawTypeShortName, simpleCaseSamples, requireSimpleCase, undecidedPenalty } from './cases'
import { changeSimpleCase } from './change'
import { removeProductsAndLicences, nothingInvolved } from './rows'

/** The kind of document under which these numbers are counted. */
const KIND = 'penaltyDecision'

type Parts = Pick<DecisionNumberParts, 'lawArea' | 'lawUnit' | 'year'>

/** A unit counts its decisions anew for each year and law type, and whenever the words before its numbers change. */
const seriesOf = ({ lawArea, lawUnit, year }: Parts, lawTypeCode: string, unitId: string) => ({
  unitId,
  kind: KIND,
  year,
  mark: [lawArea, lawUnit, lawTypeCode].join('/'),
})

// Some sample cases have numbers, which nobody else may get.
addSampleNumbers(() =>
  simpleCaseSamples()
    .filter(({ no }) => no)
    .map((one) => ({ ...seriesOf(one, one.lawTypeCode, one.unitId), no: one.no, recordId: one.id })),
)

/** The caller stores the number in the case. */
export function assignNumber(record: Parts & { id: string; lawTypeCode: string }, user: Account) {
  const series = seriesOf(record, record.lawTypeCode, user.unitId)
  const no = reserveNumber(series, user)
  takeNumber(series, no, record.id, user)
  return String(no)
}

/**
 * Reserves a number for the case, and answers it with the words that the unit writes before its numbers. If year, law
 * type and words are those of the case, it answers the number that the case has already.
 */
export function reserveCaseNumber(params: { id: string; year: string; lawTypeCode: string }, user: Account) {
  const { caseInfo, simpleCase } = requireSimpleCase(params.id, user)
  refuseUnlessMayChange(caseInfo, user)
  const { year, lawTypeCode } = params
  const lawArea = lawParam(user.unitId, 'district_abbr')
  const lawUnit = lawParam(user.unitId, 'office_abbr')
  const series = seriesOf({ lawArea, lawUnit, year }, lawTypeCode, user.unitId)
  const storedSeries = seriesOf(simpleCase, simpleCase.lawTypeCode, user.unitId)
  const isSameSeries = storedSeries.mark === series.mark && storedSeries.year === series.year
  const no = simpleCase.no && isSameSeries ? simpleCase.no : String(reserveNumber(series, user))
  return { lawArea, lawUnit, no }
}
answer(summaryProcedureApi.newOnBlurGetCaseNo, ({ params, user }) => ({
  no: reserveCaseNumber(params, user).no,
}))

/** Lets the numbers that the unit gets from now on follow this one, even if lower ones are free. */
export function skipToNumber(params: Parts & { lawType: string; no: string }, user: Account) {
  const no = Number(params.no)
  if (!Number.isInteger(no) || no < 1) refuse('请填写收案序号')
  const type = lawTypes.find(({ shortName }) => shortName === params.lawType) ?? refuse('请选择执法类别简称')
  continueAfter(seriesOf(params, type.code, user.unitId), no)
}
answer(summaryProcedureApi.newSkipNumber, ({ params, user }) => skipToNumber(params, user))

/**
 * The officer has left the form of the number without saving it. All numbers that were reserved for him for such
 * decisions are free again, whichever cases they were reserved for.
 */
answer(onsitePunishApi.cancelCaseNo, ({ params, user }) => {
  requireSimpleCase(params.id, user)
  giveBackReservedNumbers(KIND, user)
})

interface NumberChange extends Parts {
  id: string
  lawTypeCode: string
  no: string
  /** 1: the officer knows what another law type removes. */
  isReplaceLawType: number
}

/**
 * Saves the number that an officer has written for a case. With another law type, which is a part of the number, the
 * case loses its act, facts and penalty, and its products, licences, gear and catch.
 */
export function saveNumber(params: NumberChange, user: Account) {
  const { id, lawTypeCode, isReplaceLawType } = params
  const lawArea = params.lawArea.trim()
  const lawUnit = params.lawUnit.trim()
  const year = params.year.trim()
  const no = Number(params.no)
  if (!lawArea) refuse('请填写行政区划简称')
  if (!lawUnit) refuse('请填写执法机关简称')
  if (!lawTypeShortName(lawTypeCode)) refuse('请选择执法类别简称')
  if (!/^\d{4}$/.test(year)) refuse('请填写收案年度')
  if (!Number.isInteger(no) || no < 1) refuse('请填写收案序号')
  const { simpleCase } = requireSimpleCase(id, user)
  const isOtherLawType = simpleCase.lawTypeCode !== lawTypeCode
  if (isOtherLawType && isReplaceLawType !== 1) refuse('更换执法类别将清空违法行为、产品和处罚内容')
  changeSimpleCase(id, user, {
    lawArea,
    lawUnit,
    year,
    no: String(no),
    lawTypeCode,
    ...(isOtherLawType && {
      ...undecidedPenalty,
      ...nothingInvolved,
      page: FIRST_STEP,
      lawEhaviorId: '',
      lawEhaviorName: '',
      illegalDesc: '',
    }),
  })
  if (isOtherLawType) removeProductsAndLicences(id)
  // Refuses a number that another case has, or that is reserved for a colleague. That also undoes the change above.
  takeNumber(seriesOf({ lawArea, lawUnit, year }, lawTypeCode, user.unitId), no, id, user)
}
answer(summaryProcedureApi.newSaveCaseNo, ({ params, user }) => saveNumber(params, user))
