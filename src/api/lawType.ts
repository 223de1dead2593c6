import { get } from './operation'
import { PDT_PATH } from './paths'

/** A type of law is named after what it is about, such as 种子 (seeds) or 渔业 (fisheries). */
export interface LawType {
  lawTypeId: string
  code: string
  fullName: string
  shortName: string
}

export const lawTypeApi = {
  /** The law types to choose from; with `companyId` those of that unit. The local back end answers all of them. */
  findSystemDefList: get<{ companyId?: string }, LawType[]>(PDT_PATH + '/lawType/findSystemDefList', {
    withoutLogin: true,
  }),
  /** All law types. */
  findList: get<{}, LawType[]>(PDT_PATH + '/lawType/findList', { withoutLogin: true }),
}
