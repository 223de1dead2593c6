/** The cards on which an office notes calls and papers that come in or go out, and which pass from hand to hand. */

export interface CardLine {
  field: string
  label: string
  /**
   * "wrapped": one line of text that may wrap. "secrecy": the record stores the number of the chosen word in its
   * dictionary, counted from 1. "fixed": the line can't be typed. "opinion": the line shows what others said, and takes
   * a new opinion with its signature.
   */
  kind: 'text' | 'wrapped' | 'multiline' | 'date' | 'dictionary' | 'secrecy' | 'fixed' | 'opinion' | 'files'
  dictionary?: string
  /** The message if the line is still empty. A line without such a message may stay empty. */
  required?: string
}

export interface CardKind {
  title: string
  /** The address by which a process names its form. The app tells by it which card to show. */
  formUrl: string
  /** The back end's table of these cards. */
  table: string
  /** The folder of the file service for attached files. */
  folder: string
  lines: CardLine[]
}

const opinions = (names: Record<string, string>): CardLine[] =>
  Object.entries(names).map(([field, label]) => ({ field, label, kind: 'opinion' }))

/** The lines for those who deal with a call or a paper that came in. */
const handling: CardLine[] = [
  ...opinions({
    mainOpinions: '主要领导意见',
    slaveOpinions: '分管领导意见',
    officeOpinions: '办公室意见',
    departmentOpinions: '承办科室意见',
  }),
  { field: 'dealwith', label: '办理结果', kind: 'multiline' },
  { field: 'dealwithAttachment', label: '办理附件', kind: 'files' },
]
const attachment: CardLine = { field: 'attachment', label: '附件', kind: 'files' }
const secrecy: CardLine = {
  field: 'confidential',
  label: '密级',
  kind: 'secrecy',
  dictionary: 'process_post_card_confidential',
}
const title: CardLine = {
  field: 'fileTitle',
  label: '文件标题',
  kind: 'wrapped',
  required: '请输入文件标题',
}

export const officeCards = {
  call: {
    title: '电话信息记录卡',
    formUrl: '/processForm/callCard/processCallcardForm',
    table: 'process_receive_call_card',
    folder: '/agri-law-server/process/receivecallcard/',
    lines: [
      { field: 'receiveDate', label: '来电时间', kind: 'date' },
      { field: 'takeNotesUser', label: '记录人', kind: 'fixed' },
      {
        field: 'receiveCallType',
        label: '来电分类',
        kind: 'dictionary',
        dictionary: 'process_receive_call_type',
        required: '请选择来电分类',
      },
      { field: 'receiveCallInfo', label: '电话信息', kind: 'multiline', required: '请输入电话电信' },
      attachment,
      ...handling,
    ],
  },
  post: {
    title: '发文卡',
    formUrl: '/processForm/postCard/processPostcardForm',
    table: 'process_post_card',
    folder: '/agri-law-server/process/postcard/',
    lines: [
      title,
      { field: 'postFontSize', label: '发文字号', kind: 'text', required: '请输入发文字号' },
      { field: 'postDate', label: '发文日期', kind: 'fixed' },
      attachment,
      ...opinions({
        mainOpinions: '主要领导意见',
        slaveOpinions: '分管领导意见',
        officeOpinion: '办公室意见',
        lawOpinion: '法制科意见',
      }),
      { field: 'lordSent', label: '主送', kind: 'text' },
      { field: 'copySent', label: '抄送', kind: 'text' },
      secrecy,
      { field: 'openForm', label: '公开形式', kind: 'text' },
      { field: 'hostDept', label: '主办科室', kind: 'fixed' },
      { field: 'drafter', label: '拟稿人', kind: 'fixed' },
      { field: 'reviewer', label: '审稿人', kind: 'fixed' },
      { field: 'printNumber', label: '印数', kind: 'text' },
    ],
  },
  read: {
    title: '阅批卡',
    formUrl: '/processForm/readApprovalCard/processReadApprovalcardForm',
    table: 'process_file_read_card',
    folder: '/agri-law-server/process/filereadcard/',
    lines: [
      { field: 'sourceOffice', label: '来文机关', kind: 'text', required: '请输入来文机关' },
      { field: 'receiveDate', label: '收文日期', kind: 'date' },
      { field: 'fileNumber', label: '文号', kind: 'text' },
      secrecy,
      title,
      attachment,
      ...handling,
      { field: 'remark', label: '备注', kind: 'text' },
    ],
  },
} satisfies Record<string, CardKind>

export type CardName = keyof typeof officeCards

/** The name of the card that a process with this form has; undefined for all other processes. */
export const cardNameOf = (formUrl: string) =>
  (Object.keys(officeCards) as CardName[]).find((name) => officeCards[name].formUrl === formUrl)
