/**
 * The kinds of documents that officers write for an investigation in this app. App and back end take from here what
 * differs between them.
 */

/**
 * What a signer is asked above the canvas on which he signs: to confirm a sentence by a tick, for his opinion about
 * pictures, or how he is related to the person for whom he takes a document.
 */
type SignerAsks = 'confirmation' | 'opinion' | 'relation'

interface Signer {
  /** The text of the button that lets him sign. */
  label: string
  /** The record's field for the path of his signature. */
  field: string
  /** The record's field for the time when he signed. */
  dateField?: string
  /** Whether that field holds only the day, or the time to the second. */
  dated?: 'day' | 'moment'
  asks?: SignerAsks
  /** The sentence that he confirms by a tick. */
  confirms?: string
}

interface DocumentKind {
  /** The code of the kind on the page of a case and in approvals. */
  code: string
  /** The number that the viewer and the signature page take as `fileType`. */
  number: number
  name: string
  /** The part of the address that all operations on these documents share. */
  path: string
  /** The names of those operations that are called otherwise than usual. */
  spelling?: { list?: string; detail?: string; save?: string; download?: string; sign?: string }
  /** The list comes page by page. */
  paged?: true
  /** The ids of documents to delete are sent in the address rather than in a form. */
  deletesByAddress?: true
  idField: string
  /** A save answers the bare id, not a record with the id in it. */
  savesToId?: true
  /** A save sends all fields of the form, because no back end promises to keep those that aren't sent. */
  savedWhole?: true
  /** The key under which the phone stores whether the officer may change the open document: 1 yes, 2 read only. */
  rightKey: string
  /**
   * The list doesn't say whether the officer may change or delete a document. The app lets him try, and the back
   * end refuses.
   */
  unguarded?: true
  signers: Signer[]
  /** Whether all signers or any of them must have signed for the document to count as signed; if missing, the first. */
  signedBy?: 'all' | 'any'
  /** Officers apply for the unit's seal on the document, by an approval. */
  sealed?: true
  /** The `format` that a download needs for the screen, if any. For the printer it is always 2. */
  screenFormat?: 1 | 3
  /** The operation that prints the text alone, for the unit's printed forms, and the `format` that it needs. */
  overprint?: { operation: string; format: number }
  /** Cases of the simple procedure have this kind of document too. */
  simple?: true
  /** The field in which a case says how many of these documents it has. */
  counted?: string
  /** The field in which a case says how many of them are sealed. */
  sealsCounted?: string
  /** The signer's opinion about the pictures and his own words travel in one field, as "4|…". */
  opinionInOne?: true
  /**
   * If the record has no end time, the moment at which its paper is shown is proposed as the end, but only on the day
   * of its start. It is stored and printed once somebody signs.
   */
  closesOpenEnd?: true
  /**
   * The record's field for the time when the document was handed to the person who signs for it, perhaps days after
   * it was prepared.
   */
  handedOverField?: string
}

const TRUE_AS_READ = '以上内容我已看过，情况属实。'

/** `more` is what differs in a kind of document. */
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
const partyConfirmsWithDay = {
  dateField: 'litigantSignDate',
  dated: 'day',
  asks: 'confirmation',
  confirms: TRUE_AS_READ,
} as const
const witnessSignsWithDay = { dateField: 'witnessSignDate', dated: 'day' } as const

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
    signers: [party(partyConfirmsWithDay), witness(witnessSignsWithDay)],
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
    // This field holds the count, whatever its name says.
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
    signers: [party(partyConfirmsWithDay), witness(witnessSignsWithDay)],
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

/** The signatures on a document in the order of its signers; an empty text where one is missing. */
export const signaturesOn = ({ signers }: DocumentKind, record: object) =>
  signers.map(({ field }) => (record as Record<string, string | undefined>)[field] ?? '')

/** The change to a record that removes all signatures and their dates. */
export function emptiedSignatures({ signers }: DocumentKind) {
  const change: Record<string, string> = {}
  for (const { field, dateField } of signers) {
    change[field] = ''
    if (dateField) change[dateField] = ''
  }
  return change
}

/** Whether anybody has signed, though others may be missing. */
export const hasSignature = (kind: DocumentKind, record: object) => signaturesOn(kind, record).some(Boolean)

/** Whether the document counts as signed, by the rule of its kind. */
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
