import type { PesticideProdLicense, PesticideRegister } from '@/api/license/pesticide'
import { linkToRegistry, type Target } from '@/components/lookup/kinds'

export function labelLink({ certificateCode }: PesticideRegister): Target {
  return {
    route: 'components/pageHorizontal/pageHorizontalHTML',
    args: { certificateCode, navTitle: '农药标签预览' },
  }
}

/**
 * The page of the enterprise that holds the product's registration. It is found by its name. `holderId` only says
 * whether there is anything to show: it is empty when nothing is known of the holder.
 */
export function holderLink({ holderId, holderName }: PesticideRegister): Target | false {
  return (
    !!holderId && {
      route: 'pages/license/pesticide/enterpriseDetail',
      args: { enterpriseName: holderName, navTitle: '企业详情' },
    }
  )
}

/** The button of a maker's licence that leads to his registered pesticides. */
export const producerLinks = [
  linkToRegistry<PesticideProdLicense>({
    flag: 'linkRegister',
    text: '农药登记',
    route: 'pages/license/pesticide/pesticideRegister',
    searchKeyFrom: 'enterpriseName',
  }),
]

/** The badge of a pesticide, or of a maker's licence: banned or restricted, undefined for others. */
export function banOrRestriction({ disabled }: { disabled: string }) {
  return { 1: '禁用', 2: '限用' }[disabled]
}
