import { lawRegulationsApi, type LawRow } from '@/api/law'
import { laws, type SampleLaw } from '../sample/laws'
import { answer, num, refuse } from '../server/answer'
import { popularSearches, usuallySearched } from '../server/history'
import { lawTypes } from './lawType'
import { latestFirst } from '../server/now'

const PAGE = 10
const MOST_SUGGESTIONS = 10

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

usuallySearched('lawRegulations', ['种子管理条例', '农药', '裁量办法', '动物防疫', '程序规定'])

function row(law: SampleLaw): LawRow {
  const { lawRegulationsId, lawName, status, issued, use } = law
  return { lawRegulationsId, lawName, status, issuedTime: `${issued} 00:00:00`, useTime: `${use} 00:00:00` }
}

answer(lawRegulationsApi.searchHot, ({ params }) => popularSearches(params.moduleCode, num(params.size, 5)))
answer(lawRegulationsApi.link, ({ params }) =>
  newestFirst
    .filter((law) => law.lawName.includes(params.searchKey.trim()))
    .slice(0, MOST_SUGGESTIONS)
    .map((law) => ({ label: law.lawName })),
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

answer(lawRegulationsApi.queryById, ({ params }) => {
  const law = laws.find((one) => one.lawRegulationsId === params.id) ?? refuse('法规不存在')
  const { lawRegulationsId, lawName, status, issuedTimeStr, useTimeStr, lawRegulationsDataVOList } = law
  return { lawRegulationsId, lawName, status, issuedTimeStr, useTimeStr, lawRegulationsDataVOList }
})
