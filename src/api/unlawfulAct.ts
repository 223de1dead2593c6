import type { SearchText, Suggestion } from './common'
import { get, post, type Page } from './operation'
import { PDT_PATH } from './paths'

export interface UnlawfulAct {
  lawEhaviorId: string
  lawEhaviorName: string
  /** The short name of its law type. */
  shortName: string
}

export interface Provision {
  lawRegulationsId: string
  /** The code of the article in its law. */
  code: string
  lawName: string
  articleNo: string
  /** The text of the article. */
  splitContent: string
}

/** The legal basis of an act in one region. */
export interface BasisRegion {
  areaName: string
  regulationsDataAreaVOList: {
    /** What the act violates. */
    affirmRegulationsList: Provision[]
    /** On what its penalty rests. */
    punishRegulationsList: Provision[]
  }[]
}

/** One region's standard for how high the fine for an act is. */
export interface DiscretionRegion {
  areaName: string
  lawName: string
  contentList: string[]
}

export interface ListedAct {
  lawEhaviorId: string
  lawEhaviorName: string
  /** 1: the officer keeps it at the top. */
  top: number
  /** 1: an act that the officer wrote. */
  custom: number
}

/** Narrows a search to a law type or a class of acts. An empty text stands for all. */
interface ActFilter {
  lawTypeCode?: string
  classifyId?: string
}

const ACTS = PDT_PATH + '/app/law/lawEhavior/'
const TOP = PDT_PATH + '/app/law/lawEhaviorTop/'

export const unlawfulActApi = {
  searchHot: get<{ moduleCode: string; size: number } & ActFilter, SearchText[]>(ACTS + 'searchHot'),
  link: get<{ searchKey: string } & ActFilter, Suggestion[]>(ACTS + 'link'),
  appList: get<{ searchKey: string; current: number; lawTypeCode: string }, UnlawfulAct[]>(ACTS + 'appList', {
    history: 'lawEhavior',
  }),
  queryById: get<{ id: string }, Omit<UnlawfulAct, 'lawEhaviorId'>>(ACTS + 'queryById'),
  /** The articles that an act violates, and those on which its penalty rests, by region. */
  lawList: get<{ lawEhaviorId: string }, BasisRegion[]>(PDT_PATH + '/app/law/lawEhaviorRegulations/appList'),
  /** The standards of discretion for the fine, by region. */
  freeList: get<{ lawEhaviorId: string }, DiscretionRegion[]>(
    PDT_PATH + '/app/law/lawEhaviorDiscretion/list',
  ),
  /** The acts of a law type: those that the officer keeps at the top, those that he wrote himself, then all others. */
  findListByTop: get<
    { lawEhaviorName: string; lawTypeCode: string; current: number; size: number },
    Page<ListedAct>
  >(ACTS + 'findListByTop'),
  /** Keeps an act at the top of the officer's list. */
  lawEhaviorTop: post<{ lawEhaviorId: string }, void>(TOP + 'save'),
  /**
   * Takes an act from the top. Answers its new place, counted from 1, in the list that `findListByTop` answers to the
   * same `lawEhaviorName` and `lawTypeCode`.
   */
  lawEhaviorTopDelete: post<{ lawEhaviorId: string; lawEhaviorName: string; lawTypeCode: string }, number>(
    TOP + 'delete',
  ),
}
