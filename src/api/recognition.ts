import { postFile } from './operation'
import { LAW_PATH, PDT_PATH } from './paths'

export type CardType = 'A' | 'B'
export const IDENTITY_CARD: CardType = 'A'
export const BUSINESS_LICENCE: CardType = 'B'

/** What stands on a card; an identity card has the first half, a licence the second. */
export interface RecognisedCard {
  realName?: string
  /** "男" or "女" */
  sex?: string
  identityCode?: string
  addressDesc?: string
  /** The ethnic group. */
  minZu?: string
  /** YYYY-MM-DD */
  birthDate?: string

  legalPerson?: string
  unitName?: string
  address?: string
  creditCode?: string
}

/** What the back end reads from a photo. */
export const recognitionApi = {
  card: postFile<{ file: Blob; type: CardType }, RecognisedCard>(
    LAW_PATH + '/app/insp/checklist/cardIdentification',
  ),
  /** The text in a picture, its lines divided by line breaks. */
  extractWord: postFile<{ file: Blob }, string>(PDT_PATH + '/app/law/lawEhavior/extractWord'),
}
