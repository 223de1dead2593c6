import { readFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { commonApi } from '@/api/common'
import { userApi } from '@/api/user'
import { versionApi } from '@/api/version'
import { answer, isTrue, forbid, num } from '../server/answer'
import { collection } from '../server/collection'
import { popularSearches, searches } from '../server/history'
import { requireSameUnit } from '../server/rights'
import { hasRole, roles } from './accounts'
import { addRoutes } from '../server/routes'
import { regionOf } from './area'
import { units } from './units'

answer(commonApi.getConfig, () => ({ appDefaultColor: '#2F80D1', defaultColor: '#2F80D1' }))

answer(commonApi.searchHistory, ({ params, user }) =>
  searches
    .filter(
      (one) =>
        one.userId === user.id &&
        one.moduleCode === params.moduleCode &&
        (!params.searchContentType || one.searchContentType === params.searchContentType),
    )
    .sort((a, b) => b.time - a.time)
    .slice(0, num(params.size, 6))
    .map(({ id, label }) => ({ id, label })),
)

answer(commonApi.queryListAll, ({ params }) => popularSearches(params.moduleCode, num(params.size, 5)))

answer(commonApi.delete, ({ params, user }) => {
  const named = params.searchHistoryId.split(',')
  const own = searches.filter((one) => one.userId === user.id && one.moduleCode === params.moduleCode)
  searches.remove(
    own.filter((one) => isTrue(params.isDeleteAll) || named.includes(one.id)).map((one) => one.id),
  )
})

interface LawParam {
  id: string
  officeId: string
  paramCode: string
  paramValue: string
}
const lawParams = collection<LawParam>('lawParams', () => [
  { id: '1', officeId: '101', paramCode: 'office_name', paramValue: '青穗市农业农村局' },
  { id: '2', officeId: '101', paramCode: 'district_abbr', paramValue: '青' },
  { id: '3', officeId: '101', paramCode: 'office_abbr', paramValue: '农' },
  { id: '4', officeId: '101', paramCode: 'link_address', paramValue: '青穗市东篱区田园路18号' },
  { id: '5', officeId: '101', paramCode: 'reconsider_govt', paramValue: '青穗市人民政府' },
  { id: '6', officeId: '101', paramCode: 'lawsuit_unit', paramValue: '青穗市东篱区' },
  { id: '7', officeId: '101', paramCode: 'pay_fine_bank', paramValue: '禾川农村商业银行任一网点' },
  ...units
    .all()
    .slice(1, 13)
    .flatMap(({ id, area }) => {
      const { name } = regionOf(area)!
      const values = {
        office_name: `${name}农业农村局`,
        district_abbr: name[0],
        office_abbr: '农',
        reconsider_govt: `${name}人民政府`,
        lawsuit_unit: name,
      }
      return Object.entries(values).map(([paramCode, paramValue], i) => ({
        id: `${id}${i}`,
        officeId: id,
        paramCode,
        paramValue,
      }))
    }),
])
const paramOf = (officeId: string, code: string) =>
  lawParams.find((one) => one.officeId === officeId && one.paramCode === code)

/** What a unit writes into each of its documents. */
export const lawParam = (unitId: string, code: string) =>
  paramOf(unitId, code)?.paramValue ?? (code === 'office_name' ? (units.get(unitId)?.authority ?? '') : '')

answer(commonApi.getParam, ({ params, user }) => lawParam(user.unitId, params.paramCode))
/** What officers write into documents; where fines are paid to is for the unit's administrators. */
const written = [
  'office_name',
  'district_abbr',
  'office_abbr',
  'link_address',
  'reconsider_govt',
  'reconsider_parent',
  'lawsuit_unit',
  'detain_day',
]
answer(commonApi.saveForGp, ({ params, user }) => {
  requireSameUnit({ unitId: params.officeId }, user)
  if (!written.includes(params.paramCode) || !hasRole(user, roles.officer.enName)) forbid()
  lawParams.save({ ...params, id: paramOf(user.unitId, params.paramCode)?.id })
})

const NEWEST = (
  JSON.parse(readFileSync(new URL('../../package.json', import.meta.url), 'utf8')) as { version: string }
).version
const PACKAGE = '/app/vantelo.apk'
answer(versionApi.appVersion, () => ({
  versionCode: process.env.NEWEST_VERSION ?? NEWEST,
  versionUpdateType: '1',
  downloadUrl: PACKAGE,
  updateContent: '修复已知问题，提升使用体验。',
}))

/** The phone app, once it has been built here. */
addRoutes((app) =>
  app.get('/api' + PACKAGE, async (_, reply) => {
    const built = await readFile('android/app/build/outputs/apk/release/app-release.apk').catch(
      () => undefined,
    )
    return built ? reply.type('application/vnd.android.package-archive').send(built) : reply.code(404).send()
  }),
)
answer(userApi.getAppDownloadPath, () => ({ path: '/shareApp/code.png' }))
