export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/deliveryProof/addEdit': { args: { id?: string } }
  }
}
