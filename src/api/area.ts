import { get, type Page, type PageQuery } from './operation'
import { LAW_PATH, SYS_PATH } from './paths'

export interface Area {
  id: string
  /** The same as `id`. */
  code: string
  name: string
  /** "2" province, "3" city, "4" county, "5" township; "1" is the nation. */
  type: string
  checkObjectCount?: number
}

/** The type of the areas that hold the check objects. */
export const TOWNSHIP = '5'

/** The same areas, as the law service names them. */
export interface Division {
  xzqhid: string
  xzqhbm: string
  xzqhmc: string
  /** "1" province, "2" city, "3" county, "4" township. */
  xzqhjb: string
}

export interface Office {
  id: string
  name: string
}

export const areaApi = {
  /** With a law type only the objects that are supervised under it are counted. */
  listByParentId: get<{ parentId: string; lawTypeCode?: string }, Area[]>(
    SYS_PATH + '/sys/area/listByParentId',
    { open: true },
  ),
  listByParentIdTwo: get<{ parentId: string }, Area[]>(SYS_PATH + '/sys/area/listByParentId2', {
    open: true,
  }),
  /** From the top level down to that area. */
  listByAreaId: get<{ areaId: string }, Area[]>(SYS_PATH + '/app/sys/area/listByAreaId', { open: true }),
  getXzqhDataBySjxzqhid: get<{ sjxzqhid: string }, Division[]>(LAW_PATH + '/app/data/getXzqhDataBySjxzqhid', {
    open: true,
  }),
  listByAreaIdNew: get<{ xzqhid: string }, Division[]>(LAW_PATH + '/app/data/getParentListByXzqhid', {
    open: true,
  }),
  officePageList: get<PageQuery & { name?: string; total?: number }, Page<Office>>(
    SYS_PATH + '/sys/office/officePageList',
    {
      open: true,
    },
  ),
  queryDeptTreeByUnitId: get<{ officeId: string; type?: number }, Office[]>(
    SYS_PATH + '/sys/office/deptListByRecursion',
    {
      open: true,
    },
  ),
  postList: get<PageQuery & { tenantId?: string }, Office[]>(SYS_PATH + '/sys/post/postList', { open: true }),
}
