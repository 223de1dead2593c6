export {}

declare module '@/stack' {
  interface Pages {
    'pages/taskTracking/detail': {
      args: {
        /** The id of the work plan. */
        id: string
      }
    }
    'pages/taskTracking/checkDetail': {
      args: {
        /** The id of one assignment of a work plan. */
        id: string
        /** "1": opened from the officer's own task, to carry it out. */
        fromPage?: string
      }
    }
    'pages/taskTracking/checkTable': {
      args: {
        /** The id of the inspected party whose documents are shown. */
        id: string
        taskAssignId: string
        /** The title of the page. The misspelt name can't be changed any more. */
        pageTitlt?: string
      }
    }
  }
}
