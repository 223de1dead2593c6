import type { FlowButton } from '@/api/workflow'
import { SEAL_PROCESS, SEAL_TABLE } from '@/rules/sealProcess'

/** The kinds of process and their steps, as data. */

export interface Step {
  key: string
  name: string
  /** Who may take it: officers of the unit with that role. */
  role?: string
  /** Or whom the business record names; all of them take it. */
  officers?(businessId: string): string[]
  /** What can be done there, by code and label. */
  buttons: readonly (readonly [code: string, name: string])[]
  /** The fields of the form that are written there. */
  writes?: readonly string[]
}

export interface ProcessKind {
  key: string
  name: string
  category: string
  /** The form that the task's page shows. */
  formUrl: string
  /** Where the business record lies. */
  table: string
  steps: readonly Step[]
  /** The fields of the form that are written before it starts; who wrote them mends them when it comes back. */
  startFields?: readonly string[]
  /** Officers begin it from the list of processes. */
  listed?: true
}

export const DOCUMENT_FORM = '/processForm/generalProgram/docPreview'

export const agreeButton = ['_flow_agree', '同意'] as const
export const templateButtons = [
  ['add_template', '存为模板'],
  ['import_template', '导入模板'],
] as const

export const START = 'start'

export const processKinds: ProcessKind[] = [
  {
    key: SEAL_PROCESS,
    name: '电子签章审批',
    category: '电子签章',
    formUrl: DOCUMENT_FORM,
    table: SEAL_TABLE,
    steps: [
      {
        key: 'office_seal',
        name: '机关负责人审批',
        role: 'approver',
        buttons: [
          ['use_signature_enable', '盖章'],
          ['use_signature_disable', '撤销盖章'],
          agreeButton,
          ['_flow_back', '退回'],
          ...templateButtons,
        ],
      },
    ],
  },
]

/** Other areas bring the processes that belong to them. */
export const addProcess = (kind: ProcessKind) => void processKinds.push(kind)

export const stepOf = ({ steps, startFields: begins }: ProcessKind, key: string): Step | undefined =>
  key === START
    ? { key, name: '发起申请', writes: begins, buttons: begins ? [['custom_agree', '重新提交']] : [] }
    : steps.find((step) => step.key === key)

/** A definition's id is its key with a version. */
export const definitionId = (key: string) => `${key}:1`

export const findProcessKind = (keyOrId: string | undefined) =>
  processKinds.find((kind) => kind.key === keyOrId?.split(':')[0])

export const shownButtons = (step: Step | undefined): FlowButton[] =>
  (step?.buttons ?? []).map(([code, name]) => ({ code, name, isHide: '0' }))
