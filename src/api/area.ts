import { get, type Page, type PageQuery } from './operation'
import { LAW_PATH, SYS_PATH } from './paths'

export interface Area {
  code: string
  name: string
}

interface AreaWithLevel extends Area {
  /** Its level, from 1 for the nation. */
  type?: string
}

export interface ObjectsArea extends Area {
  /** Its level, from 1 for the province, although `AreaWithLevel` counts from the nation. */
  type: string
  checkObjectCount?: number
}

/** The level of the areas that hold the check objects. */
export const TOWNSHIP = 4

/** The same areas, as the law service names them: by id, code, name and level. */
export interface Division {
  xzqhid: string
  xzqhbm: string
  xzqhmc: string
  /** "1" province, "2" city, "3" county, "4" township. */
  xzqhjb: string
}

/** A unit, one of its departments, or a position that an officer can hold. */
export interface Office {
  id: string
  name: string
}

export const areaApi = {
  /** With a law type only the objects that are supervised under it are counted. */
  listByParentId: get<{ parentId: string; lawTypeCode?: string }, ObjectsArea[]>(
    SYS_PATH + '/sys/area/listByParentId',
  ),
  /** The same areas without counts, also for somebody who isn't signed in. */
  listByParentIdTwo: get<{ parentId: string }, Area[]>(SYS_PATH + '/sys/area/listByParentId2', {
    withoutLogin: true,
  }),
  /** The areas from the province down to the one with that id. */
  listByAreaId: get<{ areaId: string }, AreaWithLevel[]>(SYS_PATH + '/app/sys/area/listByAreaId', {
    withoutLogin: true,
  }),
  /** The areas directly below the one with that id. */
  getXzqhDataBySjxzqhid: get<{ sjxzqhid: string }, Division[]>(LAW_PATH + '/app/data/getXzqhDataBySjxzqhid', {
    withoutLogin: true,
  }),
  /** The areas from the province down to the one with that id. */
  listByAreaIdNew: get<{ xzqhid: string }, Division[]>(LAW_PATH + '/app/data/getParentListByXzqhid', {
    withoutLogin: true,
  }),
  /** All units whose names hold the text. */
  officePageList: get<PageQuery & { name?: string; total?: number }, Page<Office>>(
    SYS_PATH + '/sys/office/officePageList',
    { withoutLogin: true },
  ),
  /** The app always sends `type` 2. */
  queryDeptTreeByUnitId: get<{ officeId: string; type?: number }, Office[]>(
    SYS_PATH + '/sys/office/deptListByRecursion',
    { withoutLogin: true },
  ),
  postList: get<PageQuery & { tenantId?: string }, Office[]>(SYS_PATH + '/sys/post/postList', {
    withoutLogin: true,
  }),
}
