export const planStatus = { running: 1, complete: 2, closed: 3 } as const
