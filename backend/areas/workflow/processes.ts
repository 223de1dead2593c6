import type { FlowButton } from '@/api/workflow'
import { SEAL_PROCESS, SEAL_TABLE } from '@/rules/sealProcess'
import { roles } from '../accounts'

/** The kinds of approvals ("processes") and their steps, as data. */

export interface Step {
  key: string
  name: string
  /** The role that an officer of the unit needs to take this step. */
  role?: string
  /**
   * In place of a role: the ids of the officers whom the approved record names. The step ends when all of them have
   * approved it. The first step can't have `officers`: `requireFirstApprover` finds its approver by the role.
   */
  officers?(businessId: string): string[]
  buttons: readonly (readonly [code: string, name: string])[]
  /** The fields of the form that officers may write at this step. */
  writes?: readonly string[]
}

export interface ProcessKind {
  key: string
  name: string
  category: string
  /** The form that the app shows on a task's page. */
  formUrl: string
  /** The table of the records that are approved. */
  table: string
  steps: readonly Step[]
  /** The fields that the starter writes before the process starts, and corrects if it is returned to him. */
  startFields?: readonly string[]
  startsFromProcessList?: true
}

/** The form that shows the paper to be approved. */
export const DOCUMENT_FORM = '/processForm/generalProgram/docPreview'

export const agreeButton = ['_flow_agree', '同意'] as const
/** They store the officer's opinion as a template, and fill in a stored one. */
export const templateButtons = [
  ['add_template', '存为模板'],
  ['import_template', '导入模板'],
] as const

/** The key of the step in which the starter sends the record for approval. */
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
        role: roles.approver.enName,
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

/** Areas add the processes that approve their own records. */
export function addProcess(kind: ProcessKind) {
  processKinds.push(kind)
}

export function stepOf({ steps, startFields }: ProcessKind, key: string): Step | undefined {
  if (key !== START) return steps.find((step) => step.key === key)
  // Only a starter with fields to correct gets a returned process back. Without them the process ends.
  const buttons: Step['buttons'] = startFields ? [['custom_agree', '重新提交']] : []
  return { key, name: '发起申请', writes: startFields, buttons }
}

/** Operations name a kind of process by its key and a version. */
export const definitionId = (key: string) => `${key}:1`

export const findProcessKind = (keyOrId: string | undefined) =>
  processKinds.find((kind) => kind.key === keyOrId?.split(':')[0])

/** The buttons of a step as the app reads them. `isHide` "0" shows a button. */
export const shownButtons = (step: Step | undefined): FlowButton[] =>
  (step?.buttons ?? []).map(([code, name]) => ({ code, name, isHide: '0' }))
