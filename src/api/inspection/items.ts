import { get, getToChange, post, type Page, type PageQuery } from '../operation'
import { LAW_PATH } from '../paths'

/** "1" concerns the inspected party itself, "2" one of its products; an empty text is both. */
export type InspType = '' | '1' | '2'

/** A class of items to check, and how far an inspection has chosen it. Each item is an illegal act. */
export interface ItemClass {
  lawEhaviorClassifyId: string
  classifyName: string
  /** 0 none of its items, 1 some, 2 all. */
  isChoose: number
  /** How many of its items are chosen. */
  chooseNumber: number
  lawEhaviorVOList: { lawEhaviorId: string }[]
}

export interface ItemLawType {
  lawTypeId: string
  code: string
  fullName: string
  chooseNumber: number
  lawEhaviorClassifyVOList: ItemClass[]
}

export interface CheckItem {
  lawEhaviorId: string
  lawEhaviorName: string
  /** 1 if it is chosen, else 0: a single item has no "some", as a class has. */
  isChoose: number
}

interface ItemTemplate {
  templateId: string
  templateName: string
  /** "1" of one officer, "2" of his unit. */
  useRange: string
}

const CHECK = LAW_PATH + '/app/insp/checklist/'

/** Which items an inspection checks. */
export const checkItemsApi = {
  getCheckProjectList: get<{ checklistId: string; lawTypeCode: string; inspType: InspType }, ItemLawType[]>(
    CHECK + 'checkProjectTypeList',
  ),
  /** The items of a class whose names contain `lawEhaviorName`. */
  getCheckProjectContent: get<
    { checklistId: string; classifyId: string; lawEhaviorName: string; inspType: InspType },
    CheckItem[]
  >(CHECK + 'checkProjectList'),
  /**
   * Chooses all items of a class that concern `inspType` (`isChoose` 2), or none of them (0). With 1 the class stays as
   * it is stored.
   */
  saveCurrentCheckProject: post<
    {
      checklistId: string
      inspType: InspType
      classifyVOList: { lawEhaviorClassifyId: string; isChoose: number; lawTypeCode: string }[]
    },
    void
  >(CHECK + 'chooseInspProjectTypeList'),
  /** Of a class's items that concern `inspType`, chooses those that are sent with `isChoose` 1, and no others. */
  saveCheckProjectItem: post<
    {
      checklistId: string
      classifyId: string
      inspType: InspType
      lawEhaviorVOList: CheckItem[]
      lawTypeCode: string
    },
    void
  >(CHECK + 'chooseInspProject'),
  saveTemplate: post<{ checklistId: string; templateName: string; useRange: number }, void>(
    CHECK + 'saveInspProjectTemplate',
  ),
  getTemplateList: get<PageQuery, Page<ItemTemplate>>(CHECK + 'findPageOfTemplate'),
  /** Adds the template's items to those that are chosen. */
  importTemplate: post<{ checklistId: string; templateId: string }, void>(
    CHECK + 'chooseInspProjectTemplate',
  ),
  delTemplate: getToChange<{ templateId: string }, void>(CHECK + 'deleteTemplate'),
}
