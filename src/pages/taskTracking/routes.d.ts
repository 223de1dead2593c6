export {}

declare module '@/stack' {
  interface Pages {
    'pages/taskTracking/detail': { args: { id: string } }
    'pages/taskTracking/checkDetail': {
      args: {
        /** The id of the assignment. */
        id: string
        /** "1": opened from the officer's own task, to carry it out. */
        fromPage?: string
      }
    }
    'pages/taskTracking/checkTable': {
      args: {
        /** The id of the object whose documents are shown. */
        id: string
        taskAssignId: string
        /** The title of the page. The misspelt name can't be changed any more. */
        pageTitlt?: string
      }
    }
  }
}
