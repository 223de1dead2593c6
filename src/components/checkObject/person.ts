/**
 * The empty data of the person in whose presence a record is written: the party or who represents it, and in an inquiry
 * whoever is questioned.
 */
export const emptyPerson = {
  personUsername: '',
  personSex: '',
  personIdcard: '',
  /** For whom the person works. */
  personWork: '',
  personAddress: '',
  personMobile: '',
  /** The person's position there. */
  duties: '',
}
export type PartyPerson = typeof emptyPerson

/** What every screen that enters such a person takes and answers. */
export interface EntersPartyPerson {
  args: {
    /** The id of the record for which the person is entered. The draft belongs to this record. */
    id?: string
    /** Set: the person can't be changed. */
    readonly?: string
  }
  handed: Partial<PartyPerson>
  answer: PartyPerson
}
