import type { Suggestion } from './common'
import { get, type Page, type PageQuery } from './operation'
import { COMMUNITY_PATH } from './paths'

/** A teaching file. */
export interface ClassRoomRecord {
  classRoomId: string
  title: string
  lawType?: { shortName: string }
  createTime: string
  /** Its path in the file service; a video's may be a whole address. */
  filename: string
}

const ROOM = COMMUNITY_PATH + '/app/classRoom/'

export const classRoomApi = {
  /**
   * Searches by `searchKey`, or lists all files. To list all, the app sends an empty `areaId`, `status` 1, and the
   * `total` of the page before.
   */
  list: get<
    PageQuery & { searchKey?: string; areaId?: string; total?: number; status?: number },
    Page<ClassRoomRecord>
  >(ROOM + 'listForApp', { history: 'ClassRoomSearchHistory' }),
  /** Suggests titles. */
  link: get<{ searchKey: string }, Suggestion[]>(ROOM + 'searchListLenovo'),
  queryById: get<{ classRoomId: string }, ClassRoomRecord>(ROOM + 'queryById'),
}
