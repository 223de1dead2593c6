import type { LawArticle } from '@/api/case/simple'
import { lawRegulationsApi, type LawRow } from '@/api/law'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { laws, type SampleLaw } from '../sample/laws'
import { answer, num, page, refuse, suggestions } from '../server/answer'
import { popularSearches, addUsualSearches } from '../server/history'
import { lawTypes } from './lawType'
import { latestFirst } from '../server/now'

const PAGE = 10

const validity = ['现行有效', '失效', '已被修改', '尚未生效']
const kinds = [...new Set(laws.map((law) => law.kind))].map((label, i) => ({ id: String(i + 1), label }))
const years = [...new Set(laws.map((law) => law.issued.slice(0, 4)))].sort().reverse()
const newestFirst = [...laws].sort((a, b) => latestFirst(a.issued, b.issued))

const texts = new Map(
  laws.map((law) => [
    law,
    law.lawRegulationsDataVOList.map((part) => part.articleContent.replace(/<[^>]+>/g, '')).join('\n'),
  ]),
)

addUsualSearches('lawRegulations', ['种子管理条例', '农药', '裁量办法', '动物防疫', '程序规定'])

function row(law: SampleLaw): LawRow {
  const { lawRegulationsId, lawName, status, issued, use } = law
  return { lawRegulationsId, lawName, status, issuedTime: `${issued} 00:00:00`, useTime: `${use} 00:00:00` }
}

answer(lawRegulationsApi.searchHot, ({ params }) => popularSearches(params.moduleCode, num(params.size, 5)))
answer(lawRegulationsApi.link, ({ params }) =>
  suggestions(newestFirst.map((law) => law.lawName).filter((name) => name.includes(params.searchKey.trim()))),
)
answer(lawRegulationsApi.appList, () => ({
  lawType: lawTypes.map(({ code, shortName }) => ({ id: code, label: shortName })),
  type: kinds,
  status: validity.map((label, i) => ({ id: String(i + 1), label })),
  year: years.map((label, i) => ({ id: String(i + 1), label })),
}))

/** Titles that hold the text stand before laws that only mention it. */
answer(lawRegulationsApi.selectByCondition, ({ params }) => {
  const key = (params.searchKey ?? '').trim()
  const kind = kinds.find((one) => one.id === params.lawClassify)?.label
  const fits = newestFirst.filter(
    (law) =>
      (!params.lawType || law.type === params.lawType) &&
      (!params.lawClassify || law.kind === kind) &&
      (!params.status || String(law.status) === params.status) &&
      (!params.year || law.issued.startsWith(params.year)),
  )
  const named = fits.filter((law) => law.lawName.includes(key))
  const mentioned = fits.filter((law) => !named.includes(law) && texts.get(law)!.includes(key))
  const from = (num(params.current, 1) - 1) * PAGE
  return [...named, ...mentioned].slice(from, from + PAGE).map(row)
})

const AS_ITEM = /^（(.+?)）/

/** The articles of a law, and the items that one of them lists. */
export function articlesOf({ lawRegulationsId, lawName, lawRegulationsDataVOList }: SampleLaw): LawArticle[] {
  let above = ''
  return lawRegulationsDataVOList.flatMap(({ code, articleContent }) => {
    if (!code) return []
    const text = articleContent.replace(/<[^>]+>/g, '')
    const [, item] = AS_ITEM.exec(text) ?? []
    const [article] = text.split('　')
    if (!item) above = article
    return {
      code: `${lawRegulationsId}-${code}`,
      lawName,
      articleNo: item ? `${above}第（${item}）项` : article,
      splitContent: item ? text : text.slice(article.length + 1),
    }
  })
}

/** The laws in force for a law type, its own before those for all. */
export const lawsInForce = (lawType: string) =>
  newestFirst
    .filter((law) => law.status !== 2 && law.status !== 4 && (!law.type || law.type === lawType))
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
  const found = lawsInForce(params.lawTypeCode)
    .flatMap(articlesOf)
    .filter((one) => `${one.lawName}${one.articleNo}${one.splitContent}`.includes(key))
  return page(found, params)
})

answer(
  lawRegulationsApi.queryById,
  ({ params }) => laws.find((one) => one.lawRegulationsId === params.id) ?? refuse('法规不存在'),
)
