import type { LawArticle } from '@/api/case/simple'
import { lawRegulationsApi, type LawRow } from '@/api/law'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { EXPIRED, laws, NOT_YET_IN_FORCE, type SampleLaw } from '../sample/laws'
import { answer, num, page, refuse, suggestions } from '../server/answer'
import { popularSharedSearches, shareSearchesAmongOfficers } from '../server/history'
import { lawTypes } from './lawType'
import { latestFirst } from '../server/now'

const PAGE_SIZE = 10

/** The names of a law's `status`, which counts from 1. */
const validity = ['现行有效', '失效', '已被修改', '尚未生效']
const kinds = [...new Set(laws.map((law) => law.kind))].map((label, i) => ({ id: String(i + 1), label }))
const years = [...new Set(laws.map((law) => law.issued.slice(0, 4)))].sort().reverse()
const newestFirst = [...laws].sort((a, b) => latestFirst(a.issued, b.issued))

/** The whole text of each law, without its HTML, to search in. */
const texts = new Map(
  laws.map((law) => [
    law,
    law.lawRegulationsDataVOList.map((part) => part.articleContent.replace(/<[^>]+>/g, '')).join('\n'),
  ]),
)

shareSearchesAmongOfficers('lawRegulations', {
  examples: ['种子管理条例', '农药', '裁量办法', '动物防疫', '程序规定'],
})

function row(law: SampleLaw): LawRow {
  const { lawRegulationsId, lawName, status, issued, inForceFrom } = law
  return {
    lawRegulationsId,
    lawName,
    status,
    issuedTime: `${issued} 00:00:00`,
    useTime: `${inForceFrom} 00:00:00`,
  }
}

answer(lawRegulationsApi.searchHot, ({ params }) =>
  popularSharedSearches(params.moduleCode, num(params.size, 5)),
)
answer(lawRegulationsApi.link, ({ params }) =>
  suggestions(newestFirst.map((law) => law.lawName).filter((name) => name.includes(params.searchKey.trim()))),
)
answer(lawRegulationsApi.appList, () => ({
  lawType: lawTypes.map(({ code, shortName }) => ({ id: code, label: shortName })),
  type: kinds,
  status: validity.map((label, i) => ({ id: String(i + 1), label })),
  // The app searches by the year itself, not by this id.
  year: years.map((label, i) => ({ id: String(i + 1), label })),
}))

// Laws whose titles hold the searched text stand before those that only mention it.
answer(lawRegulationsApi.selectByCondition, ({ params }) => {
  const key = (params.searchKey ?? '').trim()
  const kind = kinds.find((one) => one.id === params.lawClassify)?.label
  const filteredLaws = newestFirst.filter(
    (law) =>
      (!params.lawType || law.type === params.lawType) &&
      (!params.lawClassify || law.kind === kind) &&
      (!params.status || String(law.status) === params.status) &&
      (!params.year || law.issued.startsWith(params.year)),
  )
  const titleMatches = filteredLaws.filter((law) => law.lawName.includes(key))
  const textMatches = filteredLaws.filter(
    (law) => !titleMatches.includes(law) && texts.get(law)!.includes(key),
  )
  const start = (num(params.current, 1) - 1) * PAGE_SIZE
  return [...titleMatches, ...textMatches].slice(start, start + PAGE_SIZE).map(row)
})

/** An article may list items, such as "（三）…", which stand in the law as paragraphs of their own. */
const ITEM = /^（(.+?)）/

/** The articles of a law, and the items that they list, each with the number by which it is cited. */
export function articlesOf({ lawRegulationsId, lawName, lawRegulationsDataVOList }: SampleLaw): LawArticle[] {
  let lastArticle = ''
  return lawRegulationsDataVOList.flatMap(({ code, articleContent }) => {
    // Headings have no code, nor has the name of the authority at the end.
    if (!code) return []
    const text = articleContent.replace(/<[^>]+>/g, '')
    const [, item] = ITEM.exec(text) ?? []
    // An article's number stands before the first wide blank.
    const [article] = text.split('　')
    if (!item) lastArticle = article
    return {
      code: `${lawRegulationsId}-${code}`,
      lawName,
      articleNo: item ? `${lastArticle}第（${item}）项` : article,
      splitContent: item ? text : text.slice(article.length + 1),
    }
  })
}

/** The laws in force for a law type: first its own, then those that hold for all types. */
export const lawsInForce = (lawType: string) =>
  newestFirst
    .filter((law) => law.status !== EXPIRED && law.status !== NOT_YET_IN_FORCE)
    .filter((law) => !law.type || law.type === lawType)
    .sort((a, b) => Number(!a.type) - Number(!b.type))

answer(summaryProcedureApi.getLawList, ({ params }) =>
  lawsInForce(params.lawType).map((law) => ({ id: law.lawRegulationsId, label: law.lawName })),
)
answer(summaryProcedureApi.getIllegalList, ({ params }) => {
  const law = laws.find((one) => one.lawRegulationsId === params.id) ?? refuse('法规不存在')
  return { lawRegulationsDataVOList: articlesOf(law) }
})
answer(summaryProcedureApi.getIllegalPage, ({ params }) => {
  const key = params.searchKey.trim()
  const matches = lawsInForce(params.lawTypeCode)
    .flatMap(articlesOf)
    .filter((one) => `${one.lawName}${one.articleNo}${one.splitContent}`.includes(key))
  return page(matches, params)
})

answer(
  lawRegulationsApi.queryById,
  ({ params }) => laws.find((one) => one.lawRegulationsId === params.id) ?? refuse('法规不存在'),
)
