import type { SheetCode } from '@/rules/approvalSheets'

/**
 * The rows of each kind of approval sheet, from which `approvalPaper` makes the paper. They name fields of the sheet's
 * record, some by a path such as "lawUserDTOList.0.userName".
 *
 * They also decide who approves a sheet: each level whose opinion stands here takes a step (`sheetProcesses.ts`). The
 * form for a new sheet asks for the other rows (`desktopApprovals.ts`).
 */

export type Row =
  /** One value. `none` is shown if it is missing, `day` leaves out its time, `words` has the text for each code. */
  | { label: string; field: string; none?: string; day?: true; words?: Record<string, string> }
  /** A period. `from` and `to` are the fields of its two times, and `day` shows only their days. */
  | { label: string; from: string; to: string; day?: true }
  /**
   * All choices with a box to tick; `among` has their labels by the stored value. The field `more` is written after a
   * ticked "其他" or, with `always`, after any ticked choice.
   */
  | {
      label: string
      field: string
      among: Record<string, string> | { dictionary: string }
      more?: string
      always?: true
      /** Several may be chosen, joined by "@". */
      several?: true
    }
  /** An opinion, with the names of those who gave it or their signatures, and the day. */
  | { label: string; opinion: string; date: string; caption?: string; names?: string; sign?: string }
  /** A heading over the rows that follow. An empty one ends their group. */
  | { heading: string }

interface Layout {
  /** False if the name of the unit doesn't stand above the title. */
  showsUnit?: false
  rows: Row[]
}

/** A missing value stays empty. */
const plain = (label: string, field: string): Row => ({ label, field })
/** A missing value is shown as "-". */
const dash = (label: string, field: string): Row => ({ label, field, none: '-' })
const day = (label: string, field: string): Row => ({ label, field, day: true })
const remark = dash('备注', 'remark')
const caseName = plain('案件名称', 'caseName')

/** An opinion of the officers who have the case in hand, with their names. */
const officers = (label: string, opinion: string, caption: string, names = 'lawUserNames'): Row => ({
  label,
  opinion,
  caption,
  names,
  date: 'updateTimeStr',
})
/** The opinion of one level of approval, with the signatures of those who gave it. */
const signed = (level: 'organization' | 'legal' | 'office', label: string, caption: string): Row => ({
  label,
  opinion: `${level}Opinion`,
  caption,
  sign: `${level}Sign`,
  date: `${level}Time`,
})

/** For choices of which the label itself is stored. */
export const labelsAsKeys = (labels: string[]) => Object.fromEntries(labels.map((label) => [label, label]))

const partyHeading: Row = { heading: '当事人' }
const end: Row = { heading: '' }
const personOrUnit: Row[] = [
  { heading: '当事人：个人或个体工商户' },
  dash('姓名', 'personUsername'),
  { label: '性别', field: 'personSex', none: '-', words: { 1: '男', 2: '女' } },
  dash('民族', 'personNation'),
  dash('出生日期', 'personBirthday'),
  dash('身份证(其他有效证件)号码', 'personIdcard'),
  dash('工作单位和职位', 'personWork'),
  dash('住所', 'personAddress'),
  dash('联系电话', 'personMobile'),
  dash('字号名称', 'personName'),
  dash('统一社会信用代码(注册码)', 'personCreditCode'),
  { heading: '当事人：单位' },
  dash('名称', 'unitName'),
  dash('统一社会信用代码', 'unitCreditCode'),
  dash('法定代表人（负责人）', 'unitLegalPerson'),
  dash('联系电话', 'unitMobile'),
  dash('住所', 'unitAddress'),
  end,
]
const partyRows = (nameLabel: string, addressLabel: string): Row[] => [
  partyHeading,
  dash(nameLabel, 'litiName'),
  dash('法定代表人', 'litiLegalPerson'),
  dash(addressLabel, 'litiAddress'),
  dash('联系电话', 'litiMobile'),
  end,
]
const sealedParty: Row[] = [
  partyHeading,
  dash('姓名或名称', 'litiName'),
  dash('联系电话', 'litiMobile'),
  dash('身份证号码（统一社会信用代码）', 'litiIdCard'),
  dash('地址（住址）', 'litiAddress'),
  end,
]

// Each kind of sheet has its own words for those who approve it, though the levels are the same.
const bodyHead = signed('organization', '执法机构负责人意见', '执法机构负责人：')
const bodyInCharge = signed('organization', '承办机构意见', '承办机构负责人：')
const authorityHead = signed('office', '执法机关负责人意见', '执法机关负责人：')
const administrationHead = signed('office', '行政执法机关负责人意见', '行政执法机关负责人：')
const penaltyHead = signed('office', '农业行政处罚机关负责人意见', '农业行政处罚机关负责人：')
const undertakerOpinion = officers('承办人意见', 'undertakeOpinion', '承办人：')
const discussion = plain('集体讨论情况（集体讨论决定案件适用）', 'groupDiscussion')

const filing = (reasonLabel: string): Layout => ({
  rows: [
    caseName,
    day('受案时间', 'caseTime'),
    ...personOrUnit,
    officers(reasonLabel, 'briefcase', '执法人员：'),
    bodyHead,
    penaltyHead,
    remark,
  ],
})

/** The record has no field for the officers' opinion, so the paper repeats their reason (`briefcase`) there. */
const interruptionOrResumption = (reasonLabel: string): Layout => ({
  rows: [
    caseName,
    day('受案时间', 'caseTime'),
    ...personOrUnit,
    plain(reasonLabel, 'briefcase'),
    officers('承办人意见', 'briefcase', '承办人：'),
    bodyHead,
    authorityHead,
    remark,
  ],
})

const transfer = (factsLabel: string, ...opinions: Row[]): Layout => ({
  rows: [
    dash('案由', 'cause'),
    dash('案件来源', 'caseSource'),
    ...partyRows('姓名或名称', '住址或地址'),
    plain('受移送机关', 'transferUnit'),
    plain(factsLabel, 'lawFact'),
    plain('移送理由', 'transferReason'),
    undertakerOpinion,
    ...opinions,
    remark,
  ],
})

const execution = (...particulars: Row[]): Layout => ({
  showsUnit: false,
  rows: [
    ...partyRows('姓名(名称)', '地址(住址)'),
    plain('违法事实及处罚决定', 'lawFact'),
    ...particulars,
    undertakerOpinion,
    signed('organization', '承办机构意见', '承办机构：'),
    signed('office', '行政执法机关负责人意见', '行政执法机关负责人意见：'),
    remark,
  ],
})

const sealing = (...particulars: Row[]): Layout => ({
  rows: [...sealedParty, ...particulars, undertakerOpinion, bodyHead, authorityHead, remark],
})
const sealMethod = plain('查封（扣押）方式', 'sealMethod')
const sealPeriod: Row = {
  label: '查封（扣押）时间',
  from: 'sealBeginTime',
  to: 'sealEndTime',
  day: true,
}
const suspected = plain('涉嫌违法事实', 'illegalFacts')

export const approvalLayouts: Record<SheetCode, Layout> = {
  gp_filing: filing('简要案情及立案理由'),
  gp_filing_no: filing('简要案情及不予立案理由'),
  gp_filing_repeal: filing('简要案情及撤销立案理由'),
  gp_reviproc_casestate: {
    rows: [
      caseName,
      ...personOrUnit,
      plain('案件调查过程', 'surveyConclusion'),
      plain('涉嫌违法事实及证据材料', 'factEvidence'),
      officers('调查结论及处理意见', 'conclusionOpinion', '执法人员：'),
      signed('organization', '执法机构意见', '执法机构负责人：'),
      signed('legal', '法制审核（案件审核）意见', '法制审核（案件审核）负责人：'),
      penaltyHead,
    ],
  },
  gp_decision_approval: {
    rows: [
      caseName,
      ...personOrUnit,
      plain('陈述申辩或听证情况', 'stateHearing'),
      officers('执法人员处理意见', 'disposeOpinion', '执法人员：'),
      bodyHead,
      signed('legal', '法制审核（案件审核）意见', '审核人员：'),
      discussion,
      penaltyHead,
    ],
  },
  gp_decision_not_approval: {
    rows: [
      caseName,
      ...personOrUnit,
      plain('涉嫌违法事实及不予处罚理由', 'lawFact'),
      plain('陈述申辩或听证情况', 'stateHearing'),
      undertakerOpinion,
      signed('organization', '执法机构意见', '执法机构负责人：'),
      signed('legal', '法制审核意见', '法制审核负责人：'),
      discussion,
      authorityHead,
    ],
  },
  gp_close_case: {
    rows: [
      caseName,
      day('立案日期', 'filingTime'),
      plain('办案人员', 'undertakeUser'),
      plain('处理决定文书', 'decisionWrit'),
      day('处理决定日期', 'decisionTime'),
      {
        label: '结案情形',
        field: 'closeCondition',
        among: { dictionary: 'close_condition' },
        more: 'closeConditionContent',
      },
      plain('行政处罚内容', 'decision'),
      {
        label: '行政处罚决定的执行方式',
        field: 'decisionType',
        among: { dictionary: 'decision_type' },
        more: 'decisionTypeContent',
        always: true,
      },
      plain('罚没物品处置情况', 'confiscateCondition'),
      bodyHead,
      penaltyHead,
      remark,
    ],
  },
  gp_legal_examine: {
    rows: [
      caseName,
      plain('执法机构', 'lawUnit'),
      day('送审时间', 'sendCheckTime'),
      day('退卷时间', 'unwindingTime'),
      {
        label: '审核内容',
        field: 'checkContent',
        among: { dictionary: 'case_review_content' },
        more: 'checkContentElse',
        several: true,
      },
      { label: '审核意见和建议', opinion: 'legalOpinion', date: 'legalTime' },
      remark,
    ],
  },
  gp_beforehand_review_opinion: {
    showsUnit: false,
    rows: [
      dash('案由', 'cause'),
      ...partyRows('姓名(名称)', '地址(住址)'),
      plain('陈述、申辩的事实、理由和证据', 'factReasons'),
      officers('复核人意见', 'reviewOpinion', '复核人：'),
      signed('organization', '复核机构意见', '复核机构负责人：'),
      signed('office', '行政执法机关负责人意见', '执法机关负责人意见：'),
      remark,
    ],
  },
  gp_proof_sampling_examine: {
    rows: [
      ...partyRows('姓名或名称', '住址或地址'),
      day('抽样取证时间', 'time'),
      dash('抽样取证地点', 'address'),
      plain('违法事实', 'lawFact'),
      plain('抽样取证物品及数量', 'samplingProd'),
      plain('抽样取证理由及依据', 'samplingReason'),
      undertakerOpinion,
      bodyInCharge,
      administrationHead,
      remark,
    ],
  },
  gp_proof_evid_examine: {
    rows: [
      ...partyRows('姓名或名称', '住址或地址'),
      { label: '保存时间', from: 'saveTimeStart', to: 'saveTimeEnd' },
      { label: '保存方式', field: 'saveType', none: '异地保存', words: { 1: '就地保存', 2: '异地保存' } },
      dash('保存地点', 'saveAddress'),
      plain('违法事实', 'lawFact'),
      plain('保存证据物品及数量', 'saveProd'),
      plain('保存证据理由及依据', 'saveReason'),
      undertakerOpinion,
      bodyInCharge,
      administrationHead,
      remark,
    ],
  },
  gp_transfer_crime_examine: transfer('涉嫌违法事实及处理情况', bodyHead, authorityHead),
  gp_transfer_examine: transfer('违法事实及处理情况', bodyInCharge, administrationHead),
  gp_proof_stop_examine: interruptionOrResumption('简要案情及中止理由'),
  gp_proof_continue_examine: interruptionOrResumption('简要案情及恢复调查理由'),
  gp_proof_seal_examine: sealing(
    sealMethod,
    dash('保存地点', 'location'),
    sealPeriod,
    suspected,
    plain('查封（扣押）物品及数量', 'sealProductNumber'),
    plain('查封（扣押）理由及依据', 'sealReason'),
  ),
  gp_proof_seal_extend_examine: sealing(
    { heading: '原查封（扣押）' },
    sealMethod,
    plain('保存地点', 'location'),
    sealPeriod,
    { heading: '延长查封（扣押）' },
    plain('查封（扣押）方式', 'extendSealMethod'),
    plain('保存地点', 'extendLocation'),
    { label: '查封（扣押）时间', from: 'extendSealBeginTime', to: 'extendSealEndTime', day: true },
    end,
    suspected,
    plain('延长查封（扣押）物品及数量', 'extendSealProductNumber'),
    plain('延长查封（扣押）理由及依据', 'extendSealReason'),
  ),
  gp_proof_seal_deal_examine: sealing(
    sealMethod,
    dash('保存地点', 'location'),
    sealPeriod,
    plain('物品及数量', 'productNumber'),
    {
      label: '处理决定',
      field: 'dealDecision',
      among: labelsAsKeys(['解除查封（扣押）', '予以销毁', '予以没收', '其他']),
      more: 'dealDecisionOther',
    },
    plain('理由及依据', 'reason'),
  ),
  gp_case_report_deal_examine: {
    rows: [
      dash('接报人姓名', 'recipientName'),
      dash('举报类别', 'reportType'),
      dash('举报时间', 'reportTime'),
      dash('举报方式', 'reportMethod'),
      { heading: '举报人信息' },
      dash('姓名（名称）', 'reportName'),
      dash('联系电话', 'reportMobile'),
      dash('是否回复', 'reportReply'),
      dash('是否保密', 'reportSecrecy'),
      dash('联系地址', 'reportAddress'),
      dash('电子邮箱', 'reportEmail'),
      end,
      plain('举报内容及证明材料', 'reportDesc'),
      officers('接报人意见', 'recipientOpinion', '接报人：'),
      signed('organization', '执法机构意见', '执法机构负责人：'),
      plain('答复情况', 'replySituation'),
      plain('办理情况', 'dealSituation'),
      remark,
    ],
  },
  gp_source_register_examine: {
    rows: [
      {
        label: '来源分类',
        field: 'sourceType',
        among: {
          check: '执法检查',
          report: '群众举报',
          transfer: '其他部门移送',
          assign: '上级交办',
          other: '其他:',
        },
        more: 'other',
      },
      { heading: '案源提供人：执法人员' },
      dash('姓名', 'lawUserDTOList.0.userName'),
      dash('执法证号', 'lawUserDTOList.0.lawNumber'),
      dash('姓名', 'lawUserDTOList.1.userName'),
      dash('执法证号', 'lawUserDTOList.1.lawNumber'),
      { heading: '案源提供人：举报人' },
      dash('单位名称', 'reportUnitName'),
      dash('法定代表人（负责人）', 'reportUnitLegalPerson'),
      dash('个人姓名', 'reportPersonUsername'),
      dash('身份证件号码', 'reportPersonIdcard'),
      dash('联系电话', 'reportLinkMobile'),
      dash('其他联系方式', 'reportOtherLink'),
      dash('联系地址', 'reportLinkAddress'),
      { heading: '案源提供人：移送、交办部门' },
      dash('名称', 'transferName'),
      dash('联系人', 'transferLinkMan'),
      dash('联系电话', 'transferLinkMobile'),
      dash('联系地址', 'transferLinkAddress'),
      partyHeading,
      dash('名称(姓名)', 'litiName'),
      dash('住所(住址)', 'litiAddress'),
      dash('联系电话', 'litiMobile'),
      end,
      officers('案源内容', 'sourceContent', '登记人：', 'registrantNames'),
      signed('organization', '案源处理意见', '执法机构负责人：'),
      remark,
    ],
  },
  gp_execute_delay_pay_examine: execution(plain('当事人申请延期（分期）缴纳罚款的理由', 'delayReason')),
  gp_execute_confiscate_examine: execution(
    plain('没收物品及数量', 'confiscateItems'),
    plain('处理方式', 'handleMethod'),
  ),
}
