/** Who stands for the party in a record. */
export const emptyPerson = {
  personUsername: '',
  personSex: '',
  personIdcard: '',
  personWork: '',
  personAddress: '',
  personMobile: '',
  duties: '',
}
export type PartyPerson = typeof emptyPerson

/** What every screen that enters such a person takes and answers. */
export interface EntersPartyPerson {
  args: {
    /** The record that the person is entered for; what is typed is kept for it. */
    id?: string
    /** Set: shown, not changed. */
    readonly?: string
  }
  handed: Partial<PartyPerson>
  answer: PartyPerson
}
