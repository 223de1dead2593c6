/**
 * The numbers that tell the page `components/coverTabbar/index` which prompt to show over all other pages. No page
 * opens `weChat`, `photoSource` and `shareFile` yet.
 */
export const promptTypes = {
  message: 1,
  signInAgain: 2,
  share: 3,
  update: 4,
  phoneNumbers: 5,
  sealPassword: 6,
  weChat: 7,
  photoSource: 8,
  shareFile: 9,
  completeProfile: 11,
  /** Asks how a document shall get the unit's seal. */
  stampMode: 13,
  noSeal: 14,
  /** Shows how far the approval of a seal is. */
  flowRecord: 15,
  /** Says that nobody could approve a seal. */
  noApprover: 16,
} as const

/** Values of a message's `action`: its confirm button does this, and doesn't answer the page that opened the prompt. */
export const promptActions = { signInAgain: 1, openSettings: 2 }
