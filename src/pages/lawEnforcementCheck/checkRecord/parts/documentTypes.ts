/** The `documentType` of an inspection's record, and that of a correction notice. Regional forms have others. */
export const RECORD = 'A1'
export const NOTICE = 'A2'
