import { lawTypeApi, type LawType } from '@/api/lawType'
import { answer } from '../server/answer'

const fullNames = '种子 农药 肥料 兽药 饲料 动防 农产品质量安全 农机 渔业 植物检疫 生猪屠宰'.split(' ')

/**
 * The types of law. Their codes are those of the product families, too: 1 seed, 2 pesticide, 3 fertiliser,
 * 4 veterinary drug, 5 feed.
 */
export const lawTypes: LawType[] = fullNames.map((fullName, i) => ({
  lawTypeId: String(100 + i + 1),
  code: String(i + 1),
  fullName,
  shortName: fullName.slice(0, 2),
}))

/** The short names for the codes of law types; both are joined by ",". */
export function lawTypeNames(codes: string) {
  return codes
    .split(',')
    .map((code) => lawTypes.find((type) => type.code === code)?.shortName ?? '')
    .join()
}

answer(lawTypeApi.findList, () => lawTypes)
answer(lawTypeApi.findSystemDefList, () => lawTypes)
