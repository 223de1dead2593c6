import type { ProductRecord } from '@/components/choose/products'

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/samplingForensics/addEdit': { args: { id?: string } }
    'pages/invesEvidence/samplingForensics/proList': {
      args: {
        /** Whose products: 1 a sampling voucher, 2 a confirmation notice, 3 a preservation notice, 4 a sealing decision, 5 the case; 6 picks one of the case. */
        pagetype: string
        /** Of the document; missing where the case itself is meant. */
        bookId?: string
      }
      answer: Partial<ProductRecord>
    }
  }
}
