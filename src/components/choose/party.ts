import type { KnownParty, Party } from '@/components/checkObject/party'

/** What every screen that enters a party takes and answers. */
export interface EntersParty {
  args: {
    /** The record in which the screen saves the party, if it does so. */
    id?: string
    /** The party's entry in the directory of objects. */
    objectId?: string
    /** Set: the page is one of several steps, and offers a button for the next one. */
    steps?: string
  }
  /** The party's data so far, if the opening page has them. */
  handed: KnownParty
  answer: {
    party: Party
    /** The officer tapped the button for the next step. */
    next: boolean
  }
}
