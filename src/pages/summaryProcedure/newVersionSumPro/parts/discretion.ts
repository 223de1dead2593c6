import type { DiscretionStandard, TypedClause } from '@/api/case/simple'

/** The kind of clause that says how much was left to the officer, and why he decided so. */
export const DISCRETION = 3

export const standardClause = (standard: DiscretionStandard): TypedClause => ({
  type: DISCRETION,
  code: standard.lawDiscretionDataId,
  lawName: standard.lawDiscretionDataName,
  articleNo: standard.lawDiscretionDataNo,
  splitContent: standard.lawDiscretionDataContent,
  lawRegulationsFull: standard.lawDiscretionDataFull,
})

/** The officer's own words, if there are any. */
export const typedClause = (text: string): TypedClause[] =>
  text.trim()
    ? [
        {
          type: DISCRETION,
          code: '',
          lawName: '',
          articleNo: '',
          splitContent: '',
          lawRegulationsFull: text.trim(),
        },
      ]
    : []
