/** What the layer over all pages shows, by the numbers that it is opened with. */
export const promptTypes = {
  message: 1,
  signInAgain: 2,
  share: 3,
  update: 4,
  phoneNumbers: 5,
  sealPassword: 6,
  weChat: 7,
  choices: 8,
  shareFile: 9,
  completeProfile: 11,
  /** How the unit's seal is asked for, that it has none, how it goes, and that nobody could approve it. */
  stampMode: 13,
  noSeal: 14,
  flowRecord: 15,
  noApprover: 16,
} as const
