import type { KnownParty, Party } from '@/components/checkObject/party'

/** What every screen that enters a party takes and answers. */
export interface EntersParty {
  args: {
    /** The record that the party is saved into, where the screen does that. */
    id?: string
    /** The party as the directory has it. */
    objectId?: string
    /** Set: one of several steps, which the officer may go on from. */
    steps?: string
  }
  /** The party as the opener has it. */
  handed: KnownParty
  answer: {
    party: Party
    /** He wants to go on to the next step. */
    next: boolean
  }
}
