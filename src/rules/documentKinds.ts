/**
 * The documents of a case, a row a kind, for app and back end: what a kind is called and how it travels, who
 * signs it, whether it is sealed, and which stored key holds the right to change it.
 */

/** What is asked above the canvas, beside the signature itself. */
type SignerAsks = 'confirmation' | 'opinion' | 'relation'

interface Signer {
  /** On the button that lets him sign. */
  label: string
  /** Of the record: where the stored path of his signature stands. */
  field: string
  /** Of the record: when he signed, and whether as a day or to the second. */
  dateField?: string
  dated?: 'day' | 'moment'
  asks?: SignerAsks
  /** What he confirms by a tick. */
  confirms?: string
}

interface DocumentKind {
  /** Names the kind in hubs and approvals. */
  code: string
  /** `fileType` of the viewer and the signature page. */
  number: number
  name: string
  /** Where its operations lie, and which of them are spelt otherwise than usual. */
  path: string
  spelling?: { list?: string; detail?: string; save?: string; download?: string; sign?: string }
  /** Its list comes page by page. */
  paged?: true
  /** Deleting sends its ids in the address rather than in a form. */
  deletesByAddress?: true
  /** Of the record: the field that holds its id. */
  idField: string
  /** A save answers its id alone, not in a record. */
  savesToId?: true
  /** No back end promises that a save of it keeps what isn't sent. */
  savedWhole?: true
  /** The stored key of the right to change one: 1 may, 2 may read only. */
  rightKey: string
  /** Its list doesn't say who may change or delete one: the back end decides when it is done. */
  unguarded?: true
  signers: Signer[]
  /** Whose signatures make it a signed one: all of them, or any; the first signer's unless said otherwise. */
  signedBy?: 'all' | 'any'
  /** The unit's seal is applied for by an approval. */
  sealed?: true
  /** The format that its download wants for the screen, where it wants any; 2 is always for the printer. */
  screenFormat?: 1 | 3
  /** The operation that makes it for the unit's printed forms, with the format that asks for it. */
  overprint?: { operation: string; format: number }
  /** A case of the simple procedure has it too. */
  simple?: true
  /** Under which names the hub of a case reads how many there are, and how many of them are sealed. */
  counted?: string
  sealsCounted?: string
  /** What was said about its pictures travels as one text, the signer's own words in it. */
  opinionInOne?: true
  /** An end that is still open is set when it is shown on the day of its start, and kept with the signature. */
  closesOpenEnd?: true
  /** The field that says when it was handed over to who signs for it, perhaps days after it was prepared. */
  handedOverField?: string
}

const TRUE_AS_READ = '以上内容我已看过，情况属实。'

const party = (more: Partial<Signer> = {}): Signer => ({
  label: '当事人签字',
  field: 'litigantSign',
  ...more,
})
const witness = (more: Partial<Signer> = {}): Signer => ({
  label: '见证人签字',
  field: 'witnessSign',
  ...more,
})
const confirmedByDay = {
  dateField: 'litigantSignDate',
  dated: 'day',
  asks: 'confirmation',
  confirms: TRUE_AS_READ,
} as const
const witnessByDay = { dateField: 'witnessSignDate', dated: 'day' } as const

export const documentKinds = {
  inquiry: {
    code: 'gp_proof_inquiry',
    number: 1,
    name: '询问笔录',
    path: 'proof/gpProofInquiry',
    spelling: { list: 'queryByGeneralId', detail: 'findById' },
    deletesByAddress: true,
    idField: 'id',
    rightKey: 'askShowUpdate',
    counted: 'inquiryCount',
    signers: [
      party({
        dateField: 'signDate',
        dated: 'day',
        asks: 'confirmation',
        confirms: '以上内容我已看过，与我所说一致。',
      }),
    ],
    closesOpenEnd: true,
    screenFormat: 3,
  },
  siteRecord: {
    code: 'gp_proof_siterecord',
    number: 2,
    name: '现场检查（勘验）笔录',
    path: 'proof/gpProofSiterecord',
    deletesByAddress: true,
    idField: 'id',
    rightKey: 'checkShowUpdate',
    counted: 'siterecordCount',
    signers: [party(confirmedByDay), witness(witnessByDay)],
    simple: true,
    closesOpenEnd: true,
    screenFormat: 3,
  },
  sampling: {
    code: 'gp_proof_sampling',
    number: 3,
    name: '抽样取证凭证',
    path: 'proof/gpProofSampling',
    spelling: { save: 'savePc' },
    idField: 'proofSamplingId',
    rightKey: 'sempShowUpdate',
    counted: 'samplingCount',
    sealsCounted: 'samplingCompanySignCount',
    signedBy: 'all',
    signers: [
      party({
        field: 'objectSign',
        dateField: 'objectSignTime',
        dated: 'moment',
        asks: 'confirmation',
        confirms: TRUE_AS_READ,
      }),
      witness({ dateField: 'witnessSignTime', dated: 'moment' }),
    ],
    sealed: true,
    overprint: { operation: 'downloadTaoDa', format: 1 },
  },
  productConfirmation: {
    code: 'gp_proof_prod_confir',
    number: 4,
    name: '产品确认通知书',
    path: 'proof/gpProofProdConfir',
    idField: 'proofProfConfirId',
    rightKey: 'prodConfirShowUpdate',
    unguarded: true,
    signers: [{ label: '签字确认', field: 'sign' }],
    savesToId: true,
    savedWhole: true,
    paged: true,
  },
  preservation: {
    code: 'gp_proof_evid',
    number: 5,
    name: '证据先行登记保存通知书',
    path: 'proof/gpProofEvid',
    idField: 'proofEvidId',
    rightKey: 'evidsaveShowUpdate',
    counted: 'evidCount',
    sealsCounted: 'evidCompanySignCount',
    signers: [],
    sealed: true,
    overprint: { operation: 'downloadTaoDa', format: 1 },
  },
  sealDecision: {
    code: 'gp_proof_seal_deci',
    number: 6,
    name: '查封（扣押）决定书',
    path: 'proof/gpProofSealDeci',
    spelling: { detail: 'findById' },
    idField: 'id',
    rightKey: 'sealShowUpdate',
    // A count, whatever its name says.
    counted: 'lawbehaName',
    sealsCounted: 'sealDeciCompanySignCount',
    signers: [],
    sealed: true,
    overprint: { operation: 'download', format: 3 },
  },
  sealRecord: {
    code: 'gp_proof_seal_record',
    number: 7,
    name: '查封（扣押）现场笔录',
    path: 'proof/gpProofSealRecord',
    deletesByAddress: true,
    idField: 'id',
    rightKey: 'sceneShowUpdate',
    counted: 'recordCount',
    signers: [party(confirmedByDay), witness(witnessByDay)],
    closesOpenEnd: true,
    screenFormat: 3,
  },
  scenePhoto: {
    code: 'gp_proof_photo',
    number: 8,
    name: '现场检查（勘验）影像证据',
    path: 'proof/gpProofPhoto',
    idField: 'id',
    rightKey: 'photoEvidShowUpdate',
    counted: 'photoCount',
    signedBy: 'any',
    signers: [party({ field: 'litiSign', asks: 'opinion' }), witness({ asks: 'opinion' })],
  },
  photocopy: {
    code: 'gp_proof_photocopy',
    number: 9,
    name: '现场检查（勘验）影印证据',
    path: 'proof/gpProofPhotocopy',
    idField: 'gpProofPhotocopyId',
    rightKey: 'evidfileShowUpdate',
    signers: [{ label: '签字确认', field: 'sign', asks: 'opinion' }],
  },
  /** All copies of a case, signed at once. */
  photocopies: {
    code: 'gp_proof_photocopy',
    number: 11,
    name: '现场检查（勘验）影印证据',
    path: 'proof/gpProofPhotocopy',
    spelling: { download: 'manyDownload' },
    idField: 'gpId',
    rightKey: 'evidfileShowUpdate',
    signers: [{ label: '签字确认', field: 'sign', asks: 'opinion' }],
  },
  extractionSheet: {
    code: 'gp_proof_image',
    number: 10,
    name: '证据材料',
    path: 'proof/gpProofImage',
    spelling: { list: 'findListByClassifyNamePc', save: 'savePc' },
    idField: 'gpProofImageId',
    rightKey: 'evidfileShowUpdate',
    counted: 'imageCount',
    signedBy: 'any',
    signers: [party({ field: 'sign', asks: 'opinion' }), witness()],
    opinionInOne: true,
    savedWhole: true,
    simple: true,
  },
  electronicRecord: {
    code: 'gp_proof_electronic_record',
    number: 13,
    name: '电子数据证据提取笔录',
    path: 'proof/gpProofElectronicRecord',
    deletesByAddress: true,
    idField: 'id',
    rightKey: 'electronicShowUpdate',
    screenFormat: 1,
    counted: 'electronicCount',
    signedBy: 'any',
    signers: [
      party({ label: '被检查人签字', dateField: 'litigantSignDate', dated: 'moment' }),
      witness({ dateField: 'witnessSignDate', dated: 'moment' }),
    ],
  },
  goodsList: {
    code: 'gp_goods_list',
    number: 14,
    name: '场所、设施、财物清单',
    path: 'goods/gpGoodsList',
    spelling: { detail: 'detail', download: 'documentPreview', sign: 'saveSign' },
    deletesByAddress: true,
    idField: 'id',
    rightKey: 'goodsShowUpdate',
    screenFormat: 1,
    savedWhole: true,
    counted: 'goodsCount',
    signedBy: 'any',
    signers: [party(), witness()],
  },
  delivery: {
    code: 'gp_delivery_proof',
    number: 15,
    name: '送达回证',
    path: 'delivery/gpDeliveryProof',
    deletesByAddress: true,
    idField: 'id',
    rightKey: 'deliveryShowUpdate',
    screenFormat: 1,
    counted: 'deliveryProofCount',
    signers: [{ label: '收件人签字', field: 'receiverSign', asks: 'relation' }],
    handedOverField: 'deliveryTime',
  },
} as const satisfies Record<string, DocumentKind>

export type DocumentKindName = keyof typeof documentKinds

export const kindOf = (name: DocumentKindName): DocumentKind => documentKinds[name]

/** By their signers; empty where one is missing. */
export const signaturesOn = ({ signers }: DocumentKind, record: object) =>
  signers.map(({ field }) => (record as Record<string, string | undefined>)[field] ?? '')

/** What takes all signatures off it. */
export const noSignatures = ({ signers }: DocumentKind) =>
  Object.fromEntries(
    signers.flatMap(({ field, dateField }) => [field, dateField ?? field]).map((field) => [field, '']),
  )

/** Somebody has signed it, though others may be missing. */
export const hasSignature = (kind: DocumentKind, record: object) => signaturesOn(kind, record).some(Boolean)

export function isSigned(kind: DocumentKind, record: object) {
  const signatures = signaturesOn(kind, record)
  if (kind.signedBy === 'any') return signatures.some(Boolean)
  return kind.signedBy === 'all' ? signatures.every(Boolean) : !!signatures[0]
}

export function kindByNumber(number: number | string | undefined): DocumentKindName | undefined {
  return (Object.keys(documentKinds) as DocumentKindName[]).find(
    (name) => documentKinds[name].number === Number(number),
  )
}
