import { get } from './operation'
import { PDT_PATH } from './paths'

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
