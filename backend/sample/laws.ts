import type { Law, LawPart } from '@/api/law'
import type { BasisRegion, DiscretionRegion, Provision } from '@/api/unlawfulAct'

/** 1 licences, 2 labels, 3 records, 4 quality, 5 how work is done. */
type DutyClass = 1 | 2 | 3 | 4 | 5

/** The names of the classes of duties. Unlawful acts are sorted into the same classes. */
export const actClasses: Record<string, string> = {
  1: '许可资质',
  2: '标签标识',
  3: '台账档案',
  4: '产品质量',
  5: '生产经营行为',
}

interface Duty {
  class: DutyClass
  /** The act that breaks the duty. */
  act: string
  /** The duty in the words of the law. */
  text: string
  /** The least and the highest fine, in yuan. */
  from: number
  to: number
}

/**
 * The regulation of each field of agricultural law, in the order of the law types' codes: what it covers, when it was
 * issued, and its duties as "class|act|duty|least fine|highest fine". Articles, penalties, unlawful acts and their
 * discretion all follow from the duties, so that every link between them leads somewhere.
 */
const fields: [name: string, covers: string, issued: string, duties: string][] = [
  [
    '种子',
    '农作物种子的选育、生产、经营和使用',
    '2021-09-28',
    `1|未取得种子生产经营许可证生产经营种子|从事种子生产经营的，应当取得种子生产经营许可证，并按照载明的种类、地点和期限开展活动|10000|50000
2|销售的种子没有标签或者标签内容不符合规定|销售的种子应当加工、包装并附有标签，标签应当如实标明品种名称、质量指标和生产经营者信息|2000|20000
3|未按规定建立、保存种子生产经营档案|种子生产经营者应当建立生产经营档案，记载种子来源、质量检验和销售去向，保存期限不少于五年|2000|20000
4|生产经营假种子|禁止以非种子冒充种子，禁止种子的种类、品种与标签标注的内容不符|20000|200000
4|生产经营劣种子|销售的种子质量应当达到规定标准和标签标注的指标|10000|100000
5|推广、销售应当审定未经审定的农作物品种|应当审定的主要农作物品种未经审定的，不得发布广告、推广和销售|20000|200000
5|未在种子仓库设置品种隔离标识|种子仓库应当按照品种和批次分区存放，并设置醒目的隔离标识|500|5000`,
  ],
  [
    '农药',
    '农药的生产、经营、使用和废弃物回收',
    '2022-03-31',
    `1|未取得农药经营许可证经营农药|经营农药的，应当取得农药经营许可证，经营限制使用农药的还应当具备相应的储存和管理条件|5000|50000
2|经营的农药标签内容不符合规定|农药标签应当与核准的内容一致，不得擅自修改使用范围、使用方法和安全间隔期|2000|20000
3|未执行农药采购台账、销售台账制度|农药经营者应当建立采购台账和销售台账，如实记录产品名称、批号、数量和购买人，保存期限不少于二年|2000|20000
4|经营假农药|禁止经营以非农药冒充的农药，以及有效成分种类与标签不符的农药|5000|50000
4|经营劣质农药|禁止经营超过质量保证期或者有效成分含量不符合标准的农药|2000|20000
5|不按照标签标注的使用范围、使用方法使用农药|农药使用者应当按照标签标注的使用范围、使用方法、剂量和注意事项使用农药，不得扩大使用范围|500|50000
5|不履行农药包装废弃物回收义务|农药经营者应当在经营场所设置回收装置，回收其售出农药的包装废弃物并作好记录|2000|20000`,
  ],
  [
    '肥料',
    '肥料的登记、生产、经营和质量监督',
    '2020-11-26',
    `1|生产、销售未取得登记证的肥料产品|应当登记的肥料产品未取得登记证的，不得生产、销售|5000|30000
2|肥料包装标识的养分含量与登记内容不符|肥料包装应当标明产品名称、养分含量、登记证号和执行标准，标明的内容应当与登记内容一致|2000|20000
3|未按规定建立肥料进货查验记录|肥料经营者进货时应当查验登记证和合格证明，并建立进货查验记录|1000|10000
4|销售有效养分含量不足的肥料|销售的肥料应当达到包装标明的养分含量|5000|50000
5|夸大宣传肥料的增产效果|肥料的宣传内容应当真实，不得作出增产幅度的保证|1000|10000`,
  ],
  [
    '兽药',
    '兽药的生产、经营、使用和残留监控',
    '2021-05-27',
    `1|无兽药经营许可证经营兽药|经营兽药的，应当取得兽药经营许可证，并具备与所经营兽药相适应的场所、设备和人员|10000|100000
2|兽药包装未附标签和说明书|兽药包装应当附有标签和说明书，标明适应症、用法用量、休药期和批准文号|2000|30000
3|兽药经营者未建立购销记录|兽药经营者应当建立购销记录，载明商品名称、批号、有效期和购销单位|1000|10000
4|经营假兽药|禁止经营以非兽药冒充的兽药和未经批准生产、进口的兽药|10000|100000
5|未按规定使用兽药或者未建立用药记录|养殖者应当按照标签和说明书使用兽药，并建立完整、真实的用药记录|10000|50000
5|在休药期内出售动物用于食品消费|用药后的动物在休药期满前，不得出售用于食品消费|30000|100000`,
  ],
  [
    '饲料',
    '饲料和饲料添加剂的生产、经营和使用',
    '2019-07-25',
    `1|未取得生产许可证生产饲料|生产饲料和饲料添加剂的，应当取得生产许可证|10000|100000
2|经营无标签、无合格证的饲料|销售的饲料应当附有产品标签和质量检验合格证|2000|20000
3|未实行饲料进货查验制度|饲料经营者进货时应当查验产品标签、合格证和许可证明文件，并建立购销台账|2000|20000
4|在饲料中添加禁止使用的物质|禁止在饲料和动物饮用水中添加国家禁止使用的药品和其他物质|10000|100000
5|对饲料进行拆包、分装后再销售|饲料经营者不得对饲料进行拆包、分装，不得添加任何物质|2000|20000`,
  ],
  [
    '动物防疫',
    '动物疫病的预防、控制、检疫和无害化处理',
    '2022-07-28',
    `1|未取得动物防疫条件合格证从事动物饲养、屠宰|开办动物饲养场、屠宰场所的，应当取得动物防疫条件合格证|10000|100000
2|种用、乳用动物未按规定佩戴畜禽标识|饲养的种用、乳用动物应当佩戴畜禽标识|500|5000
3|未按规定建立或者保存养殖档案|动物饲养场应当建立养殖档案，记录免疫、检疫、用药和无害化处理情况|1000|10000
5|未按规定对动物实施强制免疫|饲养动物的单位和个人应当履行强制免疫义务，按照规定实施免疫接种|1000|10000
5|屠宰、经营、运输未附有检疫证明的动物|屠宰、经营、运输的动物应当附有检疫证明|3000|30000
5|未按规定处理病死动物|病死动物应当按照规定进行无害化处理，不得随意弃置|3000|30000`,
  ],
  [
    '农产品质量安全',
    '食用农产品的生产、收储运和质量安全监督',
    '2023-01-12',
    `2|销售的农产品未按规定包装、标识|农产品生产企业和农民专业合作社销售的农产品，按照规定应当包装或者附加标识的，经包装或者附加标识后方可销售|500|10000
3|未建立、保存农产品生产记录|农产品生产企业、农民专业合作社应当建立生产记录，载明投入品使用、疫病防治和收获日期，保存期限不少于二年|500|10000
4|销售农药、兽药残留不符合标准的农产品|农药、兽药等化学物质残留不符合质量安全标准的农产品，不得销售|5000|100000
5|未按规定开具承诺达标合格证|销售食用农产品应当按照规定开具承诺达标合格证|100|1000
5|使用禁用的投入品生产农产品|农产品生产者不得使用国家禁止使用的农业投入品|10000|200000`,
  ],
  [
    '农业机械',
    '农业机械的销售、维修、操作和安全监督',
    '2018-09-29',
    `1|未取得操作证件驾驶拖拉机、联合收割机|驾驶拖拉机、联合收割机的人员，应当取得相应的操作证件|100|500
2|销售的农业机械无安全警示标志|农业机械的危险部位应当有安全防护装置和警示标志|1000|10000
5|拖拉机违反规定载人|拖拉机不得违反规定载人，联合收割机作业时无关人员不得搭乘|100|500
5|使用拼装的农业机械作业|不得使用拼装或者已经报废的农业机械从事作业|200|2000`,
  ],
  [
    '渔业',
    '渔业水域的养殖、捕捞和资源保护',
    '2020-05-28',
    `1|未取得捕捞许可证擅自进行捕捞|从事捕捞活动的，应当取得捕捞许可证，并随身携带|1000|50000
3|水产养殖单位未填写养殖生产记录|水产养殖单位应当填写养殖生产记录，记载苗种、饲料和用药情况|500|5000
5|在禁渔区、禁渔期进行捕捞|任何单位和个人不得在禁渔区、禁渔期进行捕捞|1000|50000
5|使用电鱼、毒鱼、炸鱼等方法进行捕捞|禁止使用电鱼、毒鱼、炸鱼等破坏渔业资源的方法进行捕捞|2000|50000
5|使用小于最小网目尺寸的网具|捕捞网具的网目尺寸不得小于规定的最小尺寸|500|20000`,
  ],
  [
    '植物检疫',
    '植物及植物产品的检疫和有害生物防控',
    '2017-11-30',
    `1|未经检疫调运应施检疫的植物、植物产品|应施检疫的植物、植物产品调运前应当经过检疫，取得植物检疫证书|500|5000
2|伪造、涂改植物检疫标志|植物检疫单证、印章和标志不得伪造、涂改、买卖和转让|1000|10000
5|未按规定隔离试种引进的种苗|从省外引进的种子、苗木应当按照规定隔离试种|500|5000
5|擅自开拆检疫的植物产品包装|已经检疫的植物产品，在运输途中不得擅自开拆包装和调换内容|500|5000`,
  ],
  [
    '生猪屠宰',
    '生猪定点屠宰和肉品品质检验',
    '2023-07-27',
    `1|未经定点从事生猪屠宰活动|生猪屠宰实行定点制度，未经定点的单位和个人不得从事生猪屠宰活动|50000|100000
2|出厂的生猪产品未附肉品品质检验合格标志|经检验合格的生猪产品，应当附具肉品品质检验合格证，并加盖验讫印章|5000|50000
3|未建立生猪进厂查验登记制度|生猪定点屠宰厂应当如实记录进厂生猪的来源、数量和检疫证明号，保存期限不少于二年|5000|50000
4|对生猪注水或者注入其他物质|禁止对生猪、生猪产品注水或者注入其他物质|50000|100000`,
  ],
]

/** The values of a law's `status`. */
const IN_FORCE = 1
export const EXPIRED = 2
const AMENDED = 3
export const NOT_YET_IN_FORCE = 4

/**
 * Laws beside these regulations. `type` is the code of the law type, or empty for a law that holds for all. Each line
 * of `articles` is one article.
 */
const otherLaws: [
  name: string,
  kind: string,
  status: number,
  issued: string,
  type: string,
  articles: string,
][] = [
  [
    '青穗市农业投入品监督管理办法',
    '政府规章',
    IN_FORCE,
    '2023-04-20',
    '',
    `为了加强本市农业投入品监督管理，根据省有关条例，结合本市实际，制定本办法。
农业投入品生产经营者应当在经营场所的显著位置悬挂许可证件，并在许可范围内经营。
农业投入品的标签应当字迹清晰、内容完整，不得遮盖、涂改。
农业投入品经营者应当使用电子台账，在销售后二十四小时内上传购销信息。
农业投入品经营者不得销售质量不合格的产品，发现问题产品应当立即下架并报告。
违反本办法第二条规定的，责令限期改正；逾期不改正的，处一千元以上五千元以下罚款。
违反本办法第三条规定的，责令限期改正；逾期不改正的，处五百元以上三千元以下罚款。
违反本办法第四条规定的，责令限期改正；逾期不改正的，处五百元以上三千元以下罚款。
违反本办法第五条规定的，依照省有关条例从重处罚。
本办法自2023年7月1日起施行。`,
  ],
  [
    '禾川省农业行政处罚裁量办法',
    '行政规范性文件',
    IN_FORCE,
    '2024-02-08',
    '',
    `为了规范农业行政处罚裁量，保证过罚相当，制定本办法。
行使裁量权应当综合考虑违法行为的事实、性质、情节和社会危害程度。
违法行为轻微并及时改正，没有造成危害后果的，不予处罚。
当事人主动消除危害后果、如实供述违法行为或者配合查处有立功表现的，应当从轻或者减轻处罚。
在疫情防控期间实施违法行为，或者一年内因同类行为受过处罚的，应当从重处罚。
作出处罚决定前，应当在案件处理意见中说明裁量的理由。
本办法自2024年5月1日起施行。`,
  ],
  [
    '禾川省农业综合行政执法程序规定',
    '政府规章',
    IN_FORCE,
    '2022-12-09',
    '',
    `为了规范农业综合行政执法行为，保护公民、法人和其他组织的合法权益，制定本规定。
执法人员不得少于二人，并应当主动出示执法证件。
现场检查应当制作笔录，由当事人核对后签名；当事人拒绝签名的，应当注明情况。
先行登记保存的证据，应当在七日内作出处理决定。
作出较大数额罚款决定前，应当告知当事人有要求听证的权利。
对违法事实确凿、处罚较轻的，可以当场作出处罚决定。
执法全过程应当以文字、音像等形式记录并归档保存。
本规定自2023年3月1日起施行。`,
  ],
  [
    '禾川省农药包装废弃物回收处理办法',
    '政府规章',
    AMENDED,
    '2019-10-18',
    '2',
    `为了防治农药包装废弃物污染，保护农业生态环境，制定本办法。
县级人民政府应当统筹设置农药包装废弃物回收站点。
农药使用者应当将包装废弃物交回经营者或者回收站点，不得随意丢弃。
回收站点应当对包装废弃物分类贮存，并防止扬散、流失和渗漏。
本办法自2020年1月1日起施行。`,
  ],
  [
    '禾川省种子质量监督抽查规则',
    '行政规范性文件',
    IN_FORCE,
    '2020-03-06',
    '1',
    `种子质量监督抽查应当随机确定被抽查企业和抽查品种。
抽样人员应当会同被抽查企业封存样品，并填写抽样单。
被抽查企业对检验结果有异议的，可以自收到通知之日起十五日内申请复检。
抽查结果应当向社会公布。`,
  ],
  [
    '禾川省畜禽养殖废弃物利用条例',
    '地方性法规',
    NOT_YET_IN_FORCE,
    '2026-11-27',
    '6',
    `为了促进畜禽养殖废弃物综合利用，防治养殖污染，制定本条例。
畜禽养殖场应当配套建设粪便、污水贮存和处理设施，并保持正常运行。
鼓励采取种植和养殖相结合的方式就近利用畜禽养殖废弃物。
未经处理的畜禽养殖废弃物不得直接向环境排放。
本条例自2027年2月1日起施行。`,
  ],
]

const digits = '零一二三四五六七八九'
/** A number below a hundred in Chinese, as laws count their articles. */
function numeral(n: number) {
  const tens = Math.floor(n / 10)
  return `${tens > 1 ? digits[tens] : ''}${tens ? '十' : ''}${n % 10 ? digits[n % 10] : ''}`
}
const articleName = (n: number) => `第${numeral(n)}条`
const money = (yuan: number) => (yuan % 10_000 ? `${yuan}元` : `${yuan / 10_000}万元`)

export interface SampleLaw extends Law {
  lawRegulationsId: string
  kind: string
  /** The code of its law type; none for what applies to all. */
  type: string
  issued: string
  /** The day from which the law holds. */
  inForceFrom: string
}

export interface SampleAct {
  id: string
  name: string
  /** The code of its law type. */
  type: string
  classifyId: string
  basis: BasisRegion[]
  discretion: DiscretionRegion[]
}

/** The legal basis of an act in the whole province. What a city adds to it stands behind it in `basis`. */
export const provincialBasis = ({ basis }: SampleAct) => basis[0].regulationsDataAreaVOList[0]

export const laws: SampleLaw[] = []
export const acts: SampleAct[] = []

function chineseDate(date: string) {
  const [year, month, day] = date.split('-').map(Number)
  return `${year}年${month}月${day}日`
}

/** A law holds from the first day of the third month after its issue. */
function firstDayInForce(issued: string) {
  const [year, month] = issued.split('-').map(Number)
  return new Date(Date.UTC(year, month + 2, 1)).toISOString().slice(0, 10)
}

/** `parts` are the law's articles, headings and signature. */
function addLaw(
  lawName: string,
  about: { kind: string; type: string; status: number; issued: string },
  parts: LawPart[],
): SampleLaw {
  const inForceFrom = firstDayInForce(about.issued)
  const law = {
    ...about,
    lawRegulationsId: String(laws.length + 1),
    lawName,
    inForceFrom,
    issuedTimeStr: chineseDate(about.issued),
    useTimeStr: chineseDate(inForceFrom),
    lawRegulationsDataVOList: parts,
  }
  laws.push(law)
  return law
}

/** Where a part of a law stands in its line. */
const CENTRED = 2
const AT_THE_RIGHT = 3

const heading = (text: string): LawPart => ({
  articleContent: `<strong>${text}</strong>`,
  location: CENTRED,
})
const article = (code: string, title: string, text: string): LawPart => ({
  code,
  articleContent: `<p><strong>${title}</strong>　${text}</p>`,
})

/** The text of an article without its number. An item of an article keeps its own. */
const plainText = (part: LawPart) => part.articleContent.replace(/<[^>]+>/g, '').replace(/^第.+?条　/, '')

/** Where in its law a duty or a penalty stands: the code of the part, and the number by which it is cited. */
interface Place {
  code: string
  articleNo: string
}

function provision(law: SampleLaw, { code, articleNo }: Place): Provision {
  const part = law.lawRegulationsDataVOList.find((one) => one.code === code)!
  return {
    lawRegulationsId: law.lawRegulationsId,
    code,
    lawName: `《${law.lawName}》`,
    articleNo,
    splitContent: plainText(part),
  }
}

/** The authority that regulations name as responsible. */
const authority = '县级以上人民政府农业农村主管部门'

/**
 * Writes the regulation of a field from its duties, and adds it to the library. Answers also where each duty and its
 * penalty stand in it, in the order of the duties.
 */
function addRegulation(
  type: string,
  name: string,
  covers: string,
  issued: string,
  duties: Duty[],
  status: number,
) {
  const title = `禾川省${name}管理条例`
  const parts: LawPart[] = []
  let chapter = 0
  function beginChapter(text: string) {
    chapter++
    parts.push(heading(`第${numeral(chapter)}章　${text}`))
  }
  let lastArticle = 0
  function addArticle(text: string): Place {
    lastArticle++
    const place = { code: `${chapter}.${lastArticle}`, articleNo: articleName(lastArticle) }
    parts.push(article(place.code, place.articleNo, text))
    return place
  }

  beginChapter('总则')
  addArticle(
    `为了规范${covers}，保障农业生产安全，维护农民和生产经营者的合法权益，根据有关法律、行政法规，结合本省实际，制定本条例。`,
  )
  addArticle(`在本省行政区域内从事${covers}以及相关监督管理活动，适用本条例。`)
  addArticle(
    `${authority}负责本行政区域内的${name}监督管理工作；市场监督管理、公安、生态环境等部门按照各自职责做好相关工作。`,
  )
  addArticle(`生产经营者对其生产经营活动负责，应当诚信自律，接受社会监督。`)
  addArticle(`任何单位和个人有权举报违反本条例的行为。接到举报的部门应当及时处理，并为举报人保密。`)

  // The last two duties are items of one article, as many laws have them. Each other duty has an article of its own.
  beginChapter('生产经营规范')
  const dutyPlaces = duties.slice(0, -2).map((duty) => addArticle(`${duty.text}。`))
  const listPlace = addArticle('从事相关活动，还应当遵守下列规定：')
  duties.slice(-2).forEach((duty, i) => {
    const item = `（${numeral(i + 1)}）`
    const code = listPlace.code + item
    parts.push({ code, articleContent: `<p>${item}${duty.text}${i ? '。' : '；'}</p>` })
    dutyPlaces.push({ code, articleNo: `${listPlace.articleNo}第${item}项` })
  })

  beginChapter('监督检查')
  addArticle(
    `${authority}应当制定年度监督检查计划，随机抽取检查对象，随机选派执法检查人员，并及时公布检查结果。`,
  )
  addArticle(
    '执法人员进行监督检查时，可以进入生产经营场所实施现场检查，查阅、复制有关合同、票据和台账，对有关产品抽样检验，查封、扣押有证据证明违法的产品和工具。',
  )
  addArticle('执法人员不得少于二人，并应当出示执法证件；对知悉的商业秘密应当保密。')
  addArticle('监督抽查不得向被抽查人收取费用。被抽查人对检验结果有异议的，可以依法申请复检。')

  beginChapter('法律责任')
  const penaltyPlaces = duties.map((duty, i) => {
    const fine = `${money(duty.from)}以上${money(duty.to)}以下罚款`
    const withdrawal = duty.class === 1 ? '；情节严重的，由发证机关吊销有关许可证件' : ''
    return addArticle(
      `违反本条例${dutyPlaces[i].articleNo}规定，${duty.act}的，由${authority}责令改正，没收违法所得，并处${fine}${withdrawal}。`,
    )
  })
  addArticle('监督管理人员玩忽职守、滥用职权、徇私舞弊的，依法给予处分；构成犯罪的，依法追究刑事责任。')

  beginChapter('附则')
  addArticle(`本条例自${chineseDate(firstDayInForce(issued))}起施行。`)
  parts.push({ articleContent: '禾川省人民代表大会常务委员会', location: AT_THE_RIGHT })

  const law = addLaw(title, { kind: '地方性法规', type, status, issued }, parts)
  return { law, dutyPlaces, penaltyPlaces }
}

function readDuties(text: string): Duty[] {
  return text.split('\n').map((line) => {
    const [kind, act, duty, from, to] = line.trim().split('|')
    return { class: Number(kind) as DutyClass, act, text: duty, from: Number(from), to: Number(to) }
  })
}

for (const [name, kind, status, issued, type, articles] of otherLaws)
  addLaw(
    name,
    { kind, type, status, issued },
    articles.split('\n').map((text, i) => article(`${i + 1}`, articleName(i + 1), text.trim())),
  )
const cityLaw = laws[0]

/**
 * An area's standard for choosing the fine: for minor, usual and grave breaches of a duty. The fines for minor and for
 * grave ones each take a `share` of the way from the least to the highest fine.
 */
function discretion({ from, to }: Duty, standard: string, areaName: string, share: number): DiscretionRegion {
  // In whole hundreds of yuan.
  const step = Math.round(((to - from) * share) / 100) * 100
  const low = money(from + step)
  const high = money(to - step)
  return {
    areaName,
    lawName: standard,
    contentList: [
      `从轻：初次违法、涉案货值不足五千元且主动改正的，处${money(from)}以上${low}以下罚款。`,
      `一般：涉案货值五千元以上三万元以下，或者经责令后改正的，处${low}以上${high}以下罚款。`,
      `从重：涉案货值三万元以上、拒不改正或者造成农业生产损失的，处${high}以上${money(to)}以下罚款。`,
    ],
  }
}

/** The clauses of an area's law that an act breaks, and by which it is punished. */
const basisIn = (areaName: string, law: SampleLaw, dutyPlace: Place, penaltyPlace: Place): BasisRegion => ({
  areaName,
  regulationsDataAreaVOList: [
    {
      affirmRegulationsList: [provision(law, dutyPlace)],
      punishRegulationsList: [provision(law, penaltyPlace)],
    },
  ],
})

const cityArticle = (n: number): Place => ({ code: String(n), articleNo: articleName(n) })

for (const [fieldIndex, [name, covers, issued, text]] of fields.entries()) {
  const type = String(fieldIndex + 1)
  const duties = readDuties(text)
  const regulation = addRegulation(type, name, covers, issued, duties, IN_FORCE)
  duties.forEach((duty, i) => {
    const { law, dutyPlaces, penaltyPlaces } = regulation
    const basis = [basisIn('禾川省', law, dutyPlaces[i], penaltyPlaces[i])]
    const standards = [discretion(duty, `禾川省${name}行政处罚裁量基准`, '禾川省', 0.3)]
    // The city's law covers the first five fields. It has an article for each class of duties but the last, and the
    // penalty for a class stands four articles further on.
    if (fieldIndex < 5 && duty.class < 5) {
      basis.push(basisIn('青穗市', cityLaw, cityArticle(duty.class + 1), cityArticle(duty.class + 5)))
      standards.push(discretion(duty, '青穗市农业投入品行政处罚裁量基准', '青穗市', 0.2))
    }
    acts.push({
      id: String(acts.length + 1),
      name: duty.act,
      type,
      classifyId: String(duty.class),
      basis,
      discretion: standards,
    })
  })
}

// The first six regulations have replaced older ones, which had a duty less.
for (const [fieldIndex, [name, covers, issued, text]] of fields.slice(0, 6).entries()) {
  const formerIssued = `${Number(issued.slice(0, 4)) - 11}${issued.slice(4)}`
  const duties = readDuties(text).slice(0, -1)
  const { law } = addRegulation(String(fieldIndex + 1), name, covers, formerIssued, duties, EXPIRED)
  law.lawName += `（${formerIssued.slice(0, 4)}年）`
}
