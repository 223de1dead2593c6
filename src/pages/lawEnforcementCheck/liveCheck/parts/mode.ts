/** `isAdd` of the pages that show a finished check and change nothing. */
export const READ_ONLY = '10'
