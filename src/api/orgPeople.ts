import type { Notice, NoticeDraft } from './notice'
import { del, get, post, type Page } from './operation'
import { SYS_PATH } from './paths'

export interface Person {
  id: string
  name: string
  mobile?: string
  /** The number of his telephone at the office. */
  phone?: string
  photo?: string
  /** Of the law-enforcement certificate; empty while there is none. */
  lawNumber?: string
  postNameStr?: string
  /** Ids of the departments and units above, joined by ",". */
  parentIds: string
}

export interface Department {
  id: string
  name: string
  peopleCount: number
}

export interface UserGroup {
  groupName: string
  deptOrUserDTOList: Person[]
}

export const orgPeopleApi = {
  /**
   * The departments of the unit with that id, or the people of the department with that id. Here and in `getCustomize`,
   * `taskId` is the task for which people are chosen. The local back end ignores it.
   */
  appQueryDeptAndPersonPart: get<
    { officeId: string; taskId?: string },
    { departList: Department[]; peopleList: Person[] }
  >(SYS_PATH + '/app/sys/user/appQueryDeptAndPersonPart'),
  /** All people of a unit or of a department. */
  appQueryPersonByOffice: get<{ officeId: string }, Person[]>(
    SYS_PATH + '/app/sys/user/appQueryPersonByOffice',
  ),
  /** The people of the officer's unit whose names hold the text. */
  appQueryAllByCompany: get<{ searchKey: string }, Person[]>(SYS_PATH + '/app/sys/user/appQueryAllByCompany'),
  /** The groups of colleagues that the officer has put together. */
  getCustomize: get<{ taskId?: string }, UserGroup[]>(SYS_PATH + '/app/sys/user/group/treeData'),
  /** Saves a notice as a draft, or publishes it. */
  save: post<NoticeDraft, void>(SYS_PATH + '/app/notify/save'),
  /** Deletes notices. Their ids are joined by ",". */
  delete: del<{ ids: string }, void>(SYS_PATH + '/notify/delete'),
  /**
   * The first few of the notices that the officer has published, and of his drafts. `isSelf` is always false, which
   * stands for notices that he wrote himself, as in `notice.ts`.
   */
  appIssueList: get<
    { searchKey: string; isSelf: boolean },
    { notifyDTOIssueIPage: Page<Notice>; notifyDTODraftIPage: Page<Notice> }
  >(SYS_PATH + '/app/notify/appIssueList', { history: 'notifyIssue' }),
}
