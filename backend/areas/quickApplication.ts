import { licenseHubApi, type LicenseMenuGroup, type QuickInputItem } from '@/api/license/hub'
import {
  quickApplicationApi,
  type QuickApplicationApp,
  type QuickApplicationGroup,
} from '@/api/quickApplication'
import { quickInputSets } from '@/rules/quickInputSets'
import type { Route } from '@/stack/pageTable'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { hasRole, roles, type Account } from './accounts'

type Tile = [name: string, route: Route, icon: string]

/**
 * The look-ups in registries that have a tile, in the order in which their hub page shows them. A new tile belongs at
 * the end of its group, and a new group last: see `catalogue`.
 */
const lookups: { group: string; colour: string; tiles: Tile[] }[] = [
  {
    group: '种子',
    colour: '#2e9e5b',
    tiles: [
      ['生产经营', 'pages/license/seed/seedLicense', 'certificate'],
      ['品种查询', 'pages/license/seed/seedQuery', 'search'],
      ['经营备案', 'pages/license/seed/seedRecord', 'records-o'],
      ['引种备案', 'pages/license/seed/seedImportRecord', 'exchange'],
      ['品种权保护', 'pages/license/seed/seedProtect', 'shield-o'],
      ['停止推广', 'pages/license/seed/seedStop', 'stop-circle-o'],
    ],
  },
  {
    group: '农药',
    colour: '#d9822b',
    tiles: [
      ['农药登记', 'pages/license/pesticide/pesticideRegister', 'description-o'],
      ['生产许可', 'pages/license/pesticide/pesticideProdLicense', 'certificate'],
      ['经营许可', 'pages/license/pesticide/pesticideSaleLicense', 'shop-o'],
      ['禁限用农药', 'pages/license/pesticide/pesticideStop', 'warning-o'],
    ],
  },
  {
    group: '兽药',
    colour: '#2f80d1',
    tiles: [
      ['生产企业', 'pages/license/veterinaryDrug/veterinaryDrugEnterprise', 'hotel-o'],
      ['经营许可', 'pages/license/veterinaryDrug/veterinaryDrugSaleLicense', 'shop-o'],
      ['批准文号', 'pages/license/veterinaryDrug/veterinaryDrugNo', 'notes-o'],
      ['国家标准', 'pages/license/veterinaryDrug/veterinaryDrugStandard', 'balance-list-o'],
      ['进口兽药', 'pages/license/veterinaryDrug/veterinaryDrugOuterRegister', 'logistics'],
      ['国内新兽药', 'pages/license/veterinaryDrug/veterinaryDrugInnerRegister', 'new-o'],
      ['批签发进口', 'pages/license/veterinaryDrug/veterinaryDrugOuterBiology', 'passed'],
      ['批签发国产', 'pages/license/veterinaryDrug/veterinaryDrugInnerBiology', 'passed'],
      ['临床试验', 'pages/license/veterinaryDrug/clinicalTrialInfo', 'cluster-o'],
      ['化药抽检', 'pages/license/veterinaryDrug/chemicalDrugSampling', 'filter-o'],
      ['生药抽检', 'pages/license/veterinaryDrug/crudeDrugSampling', 'filter-o'],
      ['兽药说明书', 'pages/license/veterinaryDrug/veterinaryDrugInnerSpecification', 'comment-o'],
      ['生产入库', 'pages/license/veterinaryDrug/enterpriseInnerStorageProd', 'down'],
      ['生产出库', 'pages/license/veterinaryDrug/enterpriseOuterStorageProd', 'upgrade'],
      ['生产退货', 'pages/license/veterinaryDrug/enterpriseBackStorageProd', 'revoke'],
      ['经营入库', 'pages/license/veterinaryDrug/enterpriseInnerStorageLicense', 'down'],
      ['经营出库', 'pages/license/veterinaryDrug/enterpriseOuterStorageLicense', 'upgrade'],
    ],
  },
  {
    group: '饲料',
    colour: '#8a6d3b',
    tiles: [
      ['进口登记', 'pages/license/fodder/fodderRegister', 'logistics'],
      ['生产许可', 'pages/license/fodder/fodderLicense', 'certificate'],
      ['批准文号', 'pages/license/fodder/fodderNo', 'notes-o'],
      ['产品备案', 'pages/license/fodder/fodderRecord', 'records-o'],
    ],
  },
  {
    group: '肥料',
    colour: '#7a56c2',
    tiles: [
      ['肥料登记', 'pages/license/manure/manureRegister', 'description-o'],
      ['产品备案', 'pages/license/manure/manureRecord', 'records-o'],
      ['登记/备案', 'pages/license/manure/manureRecordAndRegister', 'newspaper-o'],
    ],
  },
  {
    group: '农产品',
    colour: '#c0392b',
    tiles: [
      ['无公害产品', 'pages/license/agriculture/productLicense', 'like-o'],
      ['地理标志', 'pages/license/agriculture/productGeography', 'location-o'],
      ['绿色食品', 'pages/license/agriculture/productGreen', 'flower-o'],
    ],
  },
  {
    group: '种畜禽',
    colour: '#16808a',
    tiles: [
      ['经营许可', 'pages/license/animal/animalLicense', 'shop-o'],
      ['种公牛名单', 'pages/license/animal/cowList', 'label-o'],
    ],
  },
]

const licenceMenu: LicenseMenuGroup[] = lookups.map(({ group, colour, tiles }, groupIndex) => ({
  name: group,
  children: tiles.map(([name, route, icon], index) => ({
    id: `${groupIndex + 1}${String(index + 1).padStart(2, '0')}`,
    name,
    href: '/' + route,
    icon,
    quickApplicationIconColor: colour,
  })),
}))

answer(licenseHubApi.licenseList, () => licenceMenu)

// The `type` of a button says what a tap does: 1 inserts its text, and the others open a list to choose from.
const provinces: QuickInputItem = { label: '省份', type: 2 }
const years: QuickInputItem = { label: '年份', type: 3 }
const texts = (...labels: string[]): QuickInputItem[] => labels.map((label) => ({ label, type: 1 }))

/** The buttons that help to type a number. Look-ups that are missing here get provinces and years. */
const quickInputs: Record<number, QuickInputItem[]> = {
  [quickInputSets.pollutionFreeProducts]: [...texts('WGH-'), provinces, years],
  [quickInputSets.greenFood]: [...texts('LB-'), years],
  [quickInputSets.seedVarieties]: [
    ...texts('国审'),
    provinces,
    years,
    { label: '作物', type: 4, children: ['玉米', '稻', '小麦', '大豆', '棉花', '油菜'] },
  ],
  [quickInputSets.seedLicences]: [...texts('农种许字'), provinces, years],
  [quickInputSets.pesticides]: [...texts('PD', 'WP', 'LS'), years],
  [quickInputSets.pesticideMakers]: [...texts('农药生许'), provinces],
  [quickInputSets.pesticideDealers]: [...texts('农药经许'), provinces],
  [quickInputSets.veterinaryDrugs]: [...texts('兽药字', '兽药生字'), years],
  [quickInputSets.importedFeeds]: [...texts('外饲准字'), years],
  [quickInputSets.feedMakers]: [...texts('饲证', '饲预'), provinces, years],
  [quickInputSets.feeds]: [...texts('饲预字', '饲添字'), provinces, years],
  [quickInputSets.fertilizers]: [...texts('农肥', '微生物肥'), years],
  [quickInputSets.fertilizersAndFilings]: [...texts('农肥', '微生物肥'), years],
}

answer(
  licenseHubApi.quickList,
  ({ params }) => quickInputs[Number(params.quickInputType)] ?? [provinces, years],
)

/** Some look-ups of different groups have the same name, such as "经营许可". */
const isAmbiguous = (name: string) =>
  lookups.filter(({ tiles }) => tiles.some(([one]) => one === name)).length > 1

const applications: { type: string; colour: string; tiles: Tile[] }[] = [
  {
    type: '执法办案',
    colour: '#2f80d1',
    tiles: [
      ['执法检查', 'pages/lawEnforcementCheck/index', 'shop-o'],
      ['调查取证', 'pages/invesEvidence/index', 'photo-o'],
      ['简易程序', 'pages/summaryProcedure/index', 'edit'],
      ['案件报表', 'pages/caseReport/list', 'bar-chart-o'],
    ],
  },
  {
    type: '工作协同',
    colour: '#d9822b',
    tiles: [
      ['通知公告', 'pages/notice/myNoticeList', 'volume-o'],
      ['电子邮件', 'pages/mailbox/index', 'envelop-o'],
      ['任务跟踪', 'pages/taskTracking/index', 'flag-o'],
      ['工作查询', 'pages/workQuery/index', 'search'],
      ['定向抽选', 'pages/randomly-assigned/directional', 'aim'],
      ['非定向抽选', 'pages/randomly-assigned/non-directional', 'replay'],
      ['通告发布', 'pages/notice/noticeList', 'bullhorn-o'],
    ],
  },
  {
    type: '监管服务',
    colour: '#2e9e5b',
    tiles: [
      ['检查对象', 'pages/checkObject/index', 'manager-o'],
      ['执法人员', 'pages/checkPerson/index', 'friends-o'],
      ['农资监管', 'pages/agriculturalSupervision/index/index', 'shop-collect-o'],
      ['红黑榜', 'pages/redAndBlacklist/index', 'medal-o'],
    ],
  },
  {
    type: '学习交流',
    colour: '#7a56c2',
    tiles: [
      ['执法课堂', 'pages/lawSchoolroom/index', 'video-o'],
      ['帮助中心', 'pages/helpFeedback/index', 'question-o'],
    ],
  },
  ...lookups.map(({ group, colour, tiles }) => ({
    type: group,
    colour,
    // On the workbench a tile stands apart from its group, so an ambiguous name includes it.
    tiles: tiles.map(([name, ...rest]): Tile => [isAmbiguous(name) ? group + name : name, ...rest]),
  })),
]

const catalogue: QuickApplicationGroup[] = applications.map(({ type, colour, tiles }, typeIndex) => ({
  quickApplicationTypeName: type,
  quickApplicationAppVOS: tiles.map(([menuName, route, icon], index) => ({
    // Officers' choices are stored by these ids, so a new tile belongs at the end of its group, and a new group last.
    quickApplicationAppId: String((typeIndex + 1) * 100 + index + 1),
    menuName,
    quickPath: '/' + route,
    quickApplicationIcon: icon,
    quickApplicationIconColor: colour,
  })),
}))
const everyApplication = catalogue.flatMap((group) => group.quickApplicationAppVOS)

/**
 * The ids of the applications on the workbench of an officer who has chosen none yet. An id is made of the group and
 * the place in it: "203" is the third application of the second group.
 */
const usualIds = ['101', '102', '103', '201', '202', '203', '301']
const MOST_CHOSEN = 11

/** The `id` is the officer's. */
const chosenApplications = collection<{ id: string; applicationIds: string[] }>('quickApplications', () => [])

const isOpenTo = (user: Account, one: QuickApplicationApp) =>
  one.menuName !== '工作查询' || hasRole(user, roles.workQuery.enName)

answer(quickApplicationApi.allList, ({ user }) =>
  catalogue.map((group) => ({
    ...group,
    quickApplicationAppVOS: group.quickApplicationAppVOS.filter((one) => isOpenTo(user, one)),
  })),
)
answer(quickApplicationApi.list, ({ user }) => {
  const ids = chosenApplications.get(user.id)?.applicationIds ?? usualIds
  return ids.flatMap((id) =>
    everyApplication.filter((one) => one.quickApplicationAppId === id && isOpenTo(user, one)),
  )
})
answer(quickApplicationApi.edit, ({ params, user }) => {
  const applicationIds = params.quickApplicationAppDTOList.map((one) => one.quickApplicationAppId)
  if (applicationIds.length > MOST_CHOSEN) refuse(`最多添加${MOST_CHOSEN}个应用`)
  if (applicationIds.some((id) => !everyApplication.some((one) => one.quickApplicationAppId === id)))
    refuse('应用不存在')
  chosenApplications.save({ id: user.id, applicationIds: [...new Set(applicationIds)] })
})
