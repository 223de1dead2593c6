interface SearchArgs {
  searchKey?: string
}

declare module '@/stack' {
  interface Pages {
    'pages/forum/writeAnswer': { args: { questionId: string; questionTitle: string } }
    'pages/forum/pageDetail/questionDetail': { args: { questionId: string; navTitle?: string } }
    'pages/forum/pageDetail/answerDetail': { args: { answerId: string; navTitle?: string } }
    'pages/forum/pageDetail/commentDetail': { args: { answerId: string } }
    'pages/forum/pageDetail/replyDetail': { args: { commentId: string } }
    'pages/forum/pageDetail/inviteAnswer': { args: { questionId: string } }
    'pages/forum/pageSearch/questionSearch': { args: SearchArgs }
    'pages/forum/pageSearch/myQuestionSearch': { args: SearchArgs }
    'pages/forum/pageSearch/myInviteSearch': { args: SearchArgs }
    'pages/forum/pageSearch/myAttentionSearch': { args: SearchArgs }
    'pages/forum/pageSearch/myAnswerSearch': { args: SearchArgs }
  }
}

export {}
