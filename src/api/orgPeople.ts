import { del, get, post } from './operation'
import { SYS_PATH } from './paths'

export interface Person {
  id: string
  name: string
  mobile?: string
  phone?: string
  photo?: string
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

export interface NoticeDraft {
  id?: string
  /** A value of the dictionary "oa_notify_type". */
  type?: string
  title?: string
  /** HTML. */
  content?: string
  /** Stored paths joined by ",". */
  files?: string
  /** 0 keeps a draft, 1 sends. */
  status: number
  notifyRecordIds?: string
}

export interface Notice {
  id: string
  type: string
  title: string
  content: string
  files: string
  status: number
  createDate: string
}

export const orgPeopleApi = {
  appQueryDeptAndPersonPart: get<
    { officeId: string; taskId?: string },
    { departList: Department[]; peopleList: Person[] }
  >(SYS_PATH + '/app/sys/user/appQueryDeptAndPersonPart'),
  appQueryPersonByOffice: get<{ officeId: string }, Person[]>(
    SYS_PATH + '/app/sys/user/appQueryPersonByOffice',
  ),
  appQueryAllByCompany: get<{ searchKey: string }, Person[]>(SYS_PATH + '/app/sys/user/appQueryAllByCompany'),
  getCustomize: get<{ taskId?: string }, UserGroup[]>(SYS_PATH + '/app/sys/user/group/treeData'),
  save: post<NoticeDraft, void>(SYS_PATH + '/app/notify/save'),
  delete: del<{ ids: string }, void>(SYS_PATH + '/notify/delete'),
  appIssueList: get<{ searchKey: string; isSelf: boolean }, Notice[]>(SYS_PATH + '/app/notify/appIssueList'),
}
