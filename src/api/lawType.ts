import { get } from './operation'
import { PDT_PATH } from './paths'

export interface LawType {
  lawTypeId: string
  code: string
  fullName: string
  shortName: string
}

export const lawTypeApi = {
  findSystemDefList: get<{ companyId?: string }, LawType[]>(PDT_PATH + '/lawType/findSystemDefList', {
    open: true,
  }),
  findList: get<{}, LawType[]>(PDT_PATH + '/lawType/findList', { open: true }),
}
