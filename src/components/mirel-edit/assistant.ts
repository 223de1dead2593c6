/** The screen on which an assistant drafts a letter. */
export const ASSISTANT = 'pages/comPages/aimake/noticeAiMake'
