/** Which ledger of a product a page shows, as `leaderType` in its address says: what was bought, or what was sold. */
export const PURCHASES = 1
export const SALES = 2
