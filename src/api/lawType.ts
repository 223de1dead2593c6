import { get } from './operation'
import { PDT_PATH } from './paths'

export interface LawType {
  lawTypeId: string
  code: string
  fullName: string
  shortName: string
}

export const lawTypeApi = {
  /** The law types to choose from; with `companyId` those of that unit. */
  findSystemDefList: get<{ companyId?: string }, LawType[]>(PDT_PATH + '/lawType/findSystemDefList', {
    open: true,
  }),
  /** All law types. */
  findList: get<{}, LawType[]>(PDT_PATH + '/lawType/findList', { open: true }),
}
