/** The key of the process by which a unit's seal on a document is approved. */
export const SEAL_PROCESS = 'Process_1728958027612'
/** The table of the back end that holds the applications for a seal. */
export const SEAL_TABLE = 'process_electronic_signature_examine'
/** The `writCode` of the decision by which an officer fines on the spot. */
export const ON_THE_SPOT_DECISION = 'gp_punish_decision'

/**
 * How far the unit's seal on a document is, as its `examineStatus` says: not asked for, in approval, or approved. While
 * it is in approval, the paper may bear it already.
 */
export const sealStates = { none: 1, running: 2, sealed: 3 }

/**
 * When the seal is put on, as the `examineType` of a request says: after the approval, at once and approved later, or
 * as the back end decides.
 */
export const sealModes = { approved: 1, atOnce: 2, asBackEndDecides: 3 }
