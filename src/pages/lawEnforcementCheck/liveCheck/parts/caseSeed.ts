import type { CaseChange } from '@/api/case/investigation'
import type { CaseSeed } from '@/api/inspection/products'
import { isUnit } from '@/rules/checkObject'

type Party = NonNullable<CaseSeed['inspObject']>

const unitFields = ['unitName', 'unitCreditCode', 'unitAddress', 'unitLegalPerson', 'unitMobile'] as const
const personFields = [
  'personName',
  'personCreditCode',
  'personAddress',
  'personUsername',
  'personSex',
  'personNation',
  'personIdcard',
  'personBirthday',
  'personWork',
  'personMobile',
] as const

/** The inspected party under the names that cases have for its fields. */
function partyFields(party: Party): CaseChange {
  const { checkObjectId, enterpriseNature, area } = party
  const fields = isUnit(party) ? unitFields : personFields
  return {
    objectDirectoryId: checkObjectId,
    // A case takes codes. An inspected party may have them in fields of their own.
    supervisesType: party.supervisesTypeCode || party.supervisesType,
    enterpriseType: party.enterpriseTypeCode || party.enterpriseType,
    enterpriseNature,
    area,
    ...Object.fromEntries(fields.map((field) => [field, party[field] || ''])),
  }
}

/**
 * What a new investigation takes over from an inspection: its party, its officers, and what was found in the law
 * type for which `seed` was loaded.
 */
export function caseFrom(seed: CaseSeed, lawTypeCode: string): CaseChange {
  const { checklistId, inspObject, lawEhaviorRespList, inspChecklistPersonList, inspProductList } = seed
  return {
    checklistId,
    lawTypeCode,
    ...(inspObject && partyFields(inspObject)),
    ...(lawEhaviorRespList.length && { ehaviorList: lawEhaviorRespList }),
    ...(inspChecklistPersonList.length && { personVOList: inspChecklistPersonList }),
    ...(inspProductList.length && {
      productVOList: inspProductList.map(
        ({ name, productVariety, brand, company, companyCode, productCode, spec, batch }) => ({
          name: name || productVariety || '',
          brand: brand || '',
          company,
          companyCode,
          productCode,
          spec,
          batch,
        }),
      ),
    }),
  }
}
