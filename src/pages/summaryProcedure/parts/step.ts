/** An item of a decision that is written item by item. */
export interface PenaltyStep {
  args: { id: string }
  answer: {
    /** The officer wants to go on to the next item that is still to do. */
    next: boolean
  }
}
