import type { GoodsListName } from '@/api/case/goodsList'
import type { ChoosesActs } from '@/components/choose/acts'
import type { ChoosesProduct, EntersProduct } from '@/components/choose/products'
import type { ChosenPerson } from '@/components/people/useChosenPeople'

declare module '@/stack' {
  interface Pages {
    /** Starts from what `startChoice` was given, and keeps its changes there when it is left by back. */
    'pages/comPages/choosePeople': { answer: ChosenPerson[] }
    'pages/comPages/checkPro/index': ChoosesProduct
    'pages/comPages/checkPro/entryPro': EntersProduct
    'pages/comPages/checkPro/proConfirm': EntersProduct
    'pages/comPages/checkPro/proCatalog': { args: { gpProofId?: string } }
    /** Chooses lists of goods; "handed" are those chosen before. */
    'pages/comPages/checkList': { handed: GoodsListName[]; answer: GoodsListName[] }
    /** Puts a specification together. */
    'pages/comPages/checkPro/proSpec': { args: { productId?: string; spec?: string }; answer: string }
    'pages/comPages/checkUnlawful/index': ChoosesActs
    'pages/comPages/checkUnlawful/search': ChoosesActs
    'pages/comPages/checkUnlawful/unlawful': ChoosesActs
    /** Drafts a text in conversation; answers the draft that the officer takes, as HTML. */
    'pages/comPages/aimake/noticeAiMake': {
      args: { hello: string; aiModule: 'mail' | 'notice' }
      answer: string
    }
  }
}
