/** Which ledger of a product a page shows: what was bought, or what was sold. Its address calls this `leaderType`. */
export const PURCHASES = 1
export const SALES = 2
