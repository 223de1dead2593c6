import { onsitePunishApi } from '@/api/onsitePunish'
import { clauseFromArticle } from '@/rules/penaltyClauses'
import { acts } from '../../../sample/laws'
import { answer, num, page, refuse, suggestions } from '../../../server/answer'
import { popularSharedSearches, shareSearchesAmongOfficers } from '../../../server/history'
import { articlesOf, lawsInForce } from '../../law'
import { standardsOf } from './steps'

/** Searches the laws for the older form of a fine on the spot: for clauses, and for standards of discretion. */

shareSearchesAmongOfficers('BasisSearchHistory', { examples: ['台账', '标签', '许可证', '处罚'] })
shareSearchesAmongOfficers('selectByArticleSearchHistory', { examples: ['台账', '标签', '许可证'] })

answer(onsitePunishApi.searchList, ({ params }) => {
  const searchKey = params.searchKey.trim()
  // Without a law type, only the laws that hold for all types are searched.
  const matches = lawsInForce(params.lawTypeCode ?? '')
    .flatMap(articlesOf)
    .filter((one) => `${one.lawName}${one.articleNo}${one.splitContent}`.includes(searchKey))
  return page(matches, params, clauseFromArticle)
})
/**
 * This request never names a law type. Only the laws that hold for all types are suggested, because the search finds
 * these whatever the case is about.
 */
answer(onsitePunishApi.searchListLenovo, ({ params }) =>
  suggestions(
    lawsInForce('')
      .map((law) => law.lawName)
      .filter((name) => name.includes(params.searchKey.trim())),
  ),
)

/** Each region that has issued standards of discretion for an act has an entry of its own. */
const discretionArticles = acts.flatMap((act) =>
  act.discretion.map(({ lawName }, regionIndex) => ({
    act,
    regionIndex,
    lawDiscretionId: `${act.id}-${regionIndex}`,
    articleContent: `《${lawName}》：${act.name}`,
  })),
)

answer(onsitePunishApi.selectByArticle, ({ params }) => {
  const matches = discretionArticles.filter((one) => one.articleContent.includes(params.searchKey.trim()))
  return page(matches, params)
})
answer(onsitePunishApi.selectByArticleLenovo, ({ params }) =>
  suggestions(acts.map((act) => act.name).filter((name) => name.includes(params.searchKey.trim()))),
)
answer(onsitePunishApi.selectDetail, ({ params }) => {
  const { act, regionIndex } =
    discretionArticles.find((one) => one.lawDiscretionId === params.lawDiscretionId) ??
    refuse('裁量标准不存在')
  return standardsOf(act, regionIndex)
})

answer(onsitePunishApi.selectFreeHot, ({ params }) =>
  popularSharedSearches(params.moduleCode, num(params.size, 5)),
)
