/*
 * Serves the headlines and each user's favourites among them. The records are built from sample
 * texts, and every list starts from one sorted copy of them. Opening a headline adds to its stored
 * read count, while favourites are looked up from the collect area for each request rather than
 * kept on the record.
 */
import { collectApi } from '@/api/collect'
import { headlineApi, type HeadlineDetail, type WorkDynamic } from '@/api/headline'
import { drawPicture } from '../documents/pictures'
import { headlineTexts } from '../sample/headlines'
import { answer, num, page, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { lazyFile } from '../server/files'
import { favourites } from './collect'
import { latestFirst } from '../server/now'

type Headline = WorkDynamic & Pick<HeadlineDetail, 'workDynamicContent' | 'workDynamicDisclaimers'>

const headlines = collection<Headline>(
  'headlines',
  () =>
    headlineTexts.map(([createTime, title, colour, article], i) => {
      const picture = lazyFile(`headlines/${i + 1}.png`, `${title}.png`, () => drawPicture(title, colour))
      // Depends on the index alone, so a headline starts with the same count each time: index 3
      // gives 60 + (111 % 90) = 81. The range is 60 to 149.
      const inventedReadCount = 60 + ((i * 37) % 90)
      // The first paragraph is split off so that the picture can stand right after it.
      const [first, ...more] = article.split('\n').map((text) => `<p>${text}</p>`)
      return {
        workDynamicId: String(i + 1),
        workDynamicTitle: title,
        workDynamicImg: picture,
        createTime: `${createTime}:00`,
        readCount: inventedReadCount,
        workDynamicContent: `${first}<p><img src="${picture}" alt="${title}"></p>${more.join('')}`,
        workDynamicDisclaimers: '本文由各地执法机构供稿，仅供学习交流。',
      }
    }),
  'workDynamicId',
)

const ON_HOME_PAGE = 3
/**
 * Sorts a copy, because `sort` would reorder the array that `all()` hands out.
 */
const newestFirst = (): WorkDynamic[] =>
  [...headlines.all()].sort((a, b) => latestFirst(a.createTime, b.createTime))

answer(headlineApi.homePageList, () => newestFirst().slice(0, ON_HOME_PAGE))

answer(headlineApi.lawEnforcementheadlines, ({ params }) => {
  // `startDate` is the earliest day that the app shows already, and the app asks for the days before it. They are
  // collected from the latest to the earliest, but the answer has the latest day last.
  const days = new Map<string, WorkDynamic[]>()
  for (const headline of newestFirst()) {
    const date = headline.createTime.slice(0, 10)
    // Dates written as year-month-day sort as text in the order of time, so `<` is enough. The
    // start day itself is left out, or the app would get it twice.
    if (!params.startDate || date < params.startDate) days.set(date, [...(days.get(date) ?? []), headline])
  }
  // The cut must come before `reverse()`: with days 5, 4 and 3 and a length of 2, it keeps 5 and 4
  // and answers 4, 5.
  return [...days]
    .slice(0, num(params.length, 5))
    .reverse()
    .map(([date, workDynamicList]) => ({ date, workDynamicList }))
})

answer(headlineApi.lawEnforcementheadlinesDetails, ({ params, user }) => {
  const headline = headlines.get(params.id) ?? refuse('头条不存在')
  // The new count is taken from what `save` returns, as `headline` was read before the increase.
  const { readCount } = headlines.save({ workDynamicId: params.id, readCount: headline.readCount + 1 })
  const favouritesOfAll = favourites('workDynamic', params.id)
  const collectId = favouritesOfAll.find((one) => one.userId === user.id)?.id
  return { ...headline, readCount, collectNumber: favouritesOfAll.length, isCollect: !!collectId, collectId }
})

/**
 * An empty text matches every title, so it gives all the user's favourites.
 */
function favouriteHeadlines(userId: string, text = '') {
  const key = text.trim()
  return newestFirst().filter(
    (one) =>
      one.workDynamicTitle.includes(key) &&
      favourites('workDynamic', one.workDynamicId).some((favourite) => favourite.userId === userId),
  )
}

answer(collectApi.workDynamicList, ({ params, user }) =>
  page(favouriteHeadlines(user.id, params.workDynamicTitle), params),
)
answer(collectApi.searchList, ({ params, user }) => ({
  workDynamicPage: page(favouriteHeadlines(user.id, params.searchKey), { size: 3 }),
}))
answer(collectApi.link, ({ params, user }) =>
  favouriteHeadlines(user.id, params.searchKey)
    .slice(0, 8)
    .map((one) => ({ label: one.workDynamicTitle })),
)
