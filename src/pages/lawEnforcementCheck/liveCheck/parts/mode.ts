/** With this value of `isAdd`, the pages of a check on site only show it and change nothing. */
export const READ_ONLY = '10'
