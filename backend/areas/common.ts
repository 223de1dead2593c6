/*
 * Answers requests that belong to no single area of work: the app's colours, a user's past
 * searches, the texts that a unit puts into its documents, and the version and download of the
 * phone app. Unit texts are stored one row for each unit and code; reading falls back from the row
 * to the unit's own data, and saving replaces the row. The version answer and the download route
 * share one path, so they must change together.
 */
import { readFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { commonApi } from '@/api/common'
import { userApi } from '@/api/user'
import { versionApi } from '@/api/version'
import { answer, isTrue, forbid, num } from '../server/answer'
import { collection } from '../server/collection'
import { popularSharedSearches, searches } from '../server/history'
import { requireSameUnit } from '../server/rights'
import { hasRole, roles } from './accounts'
import { addRoutes } from '../server/routes'
import { regionOf } from './area'
import { units } from './units'

answer(commonApi.getConfig, () => ({ appDefaultColor: '#2F80D1', defaultColor: '#2F80D1' }))

// Without a content type, the user's searches of the whole module count. Sorting must come before
// the cut, or the newest searches could be missing.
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

answer(commonApi.queryListAll, ({ params }) => popularSharedSearches(params.moduleCode, num(params.size, 5)))

answer(commonApi.delete, ({ params, user }) => {
  const ids = params.searchHistoryId.split(',')
  // Ids are matched only among the user's own searches in the named module, so an id from
  // elsewhere is passed over without an error.
  const deleted = searches.filter(
    (one) =>
      one.userId === user.id &&
      one.moduleCode === params.moduleCode &&
      (isTrue(params.isDeleteAll) || ids.includes(one.id)),
  )
  searches.remove(deleted.map((one) => one.id))
})

/** A text that a unit writes into its documents. */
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
  // The texts of the other sample units follow from the names of their areas.
  ...units
    .all()
    .slice(1)
    .flatMap(({ id, area }) => {
      // Each of these units needs an area that `regionOf` knows. Otherwise taking the name fails
      // while the sample rows are built.
      const { name } = regionOf(area)!
      // There is no address or bank here, so `lawParam` answers an empty text for those codes
      // until a row is stored.
      const values = {
        office_name: `${name}农业农村局`,
        district_abbr: name[0],
        office_abbr: '农',
        reconsider_govt: `${name}人民政府`,
        lawsuit_unit: name,
      }
      // The index keeps the ids of one unit's rows apart: a unit with the id 102 would get 1020 to
      // 1024.
      return Object.entries(values).map(([paramCode, paramValue], index) => ({
        id: `${id}${index}`,
        officeId: id,
        paramCode,
        paramValue,
      }))
    }),
])
const paramOf = (officeId: string, code: string) =>
  lawParams.find((one) => one.officeId === officeId && one.paramCode === code)

/** Empty if the unit has no such text. */
export function lawParam(unitId: string, code: string) {
  // Only the name of the office has a second source. A stored row still wins over it.
  const nameOfAuthority = code === 'office_name' ? units.get(unitId)?.authority : undefined
  return paramOf(unitId, code)?.paramValue ?? nameOfAuthority ?? ''
}

answer(commonApi.getParam, ({ params, user }) => lawParam(user.unitId, params.paramCode))
/** The texts that officers may change. `pay_fine_bank`, where fines are paid, isn't one of them. */
const changedByOfficers = [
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
  if (!changedByOfficers.includes(params.paramCode) || !hasRole(user, roles.officer.enName)) forbid()
  // The id stands after the spread, so it overrides any id in the request. Reusing the stored
  // row's id matters because `paramOf` takes the first match and would never reach a second row
  // for the same code.
  lawParams.save({ ...params, id: paramOf(user.unitId, params.paramCode)?.id })
})

/**
 * Read once at load, so a new version number in the file shows only after a restart.
 */
const packageJson = readFileSync(new URL('../../package.json', import.meta.url), 'utf8')
const { version } = JSON.parse(packageJson) as { version: string }
const PHONE_APP = '/app/vantelo.apk'
answer(versionApi.appVersion, () => ({
  versionCode: process.env.NEWEST_VERSION ?? version,
  // The officer may put the update off.
  versionUpdateType: '1',
  downloadUrl: PHONE_APP,
  updateContent: '修复已知问题，提升使用体验。',
}))

/** The phone app, if it was built on this machine. */
addRoutes((app) =>
  app.get('/api' + PHONE_APP, async (_, reply) => {
    // The path is relative to the working directory, so the server has to run from the project's
    // root. The file is read anew for each request, and any failure to read it ends in a 404.
    const file = await readFile('android/app/build/outputs/apk/release/app-release.apk').catch(
      () => undefined,
    )
    return file ? reply.type('application/vnd.android.package-archive').send(file) : reply.code(404).send()
  }),
)
/** The picture of a code to scan, which leads to the download of the app. */
answer(userApi.getAppDownloadPath, () => ({ path: '/shareApp/code.png' }))
