export {}

declare module '@/stack' {
  interface Pages {
    'pages/lawEnforcementCheck/checkRecord': {
      args: {
        /** "1" a new inspection. */
        isAdd?: string
        /** "true": begun against a licence's product, which comes as JSON. */
        isLicense?: string
        illegalProduct?: string
      }
    }
  }
}
