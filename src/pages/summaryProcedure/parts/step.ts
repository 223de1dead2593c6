/** An item of a decision that is written item by item. */
export interface PenaltyStep {
  args: { id: string }
  answer: {
    /** The officer goes on to the next item that is still to do. */
    next: boolean
  }
}
