/** One of a case's officers. */
export interface LawPerson {
  lawUserId: string
  lawUserName: string
  userName?: string
  userId?: string
  /** 1: wrote the document, and stays on it. */
  isCreateUser?: number
  /** The case's own entry for the officer; a document gets one of its own. */
  proofPersonId?: string
  proofId?: string
}

export interface Officer extends LawPerson {
  check: boolean
  locked: boolean
}

/** The case's officers with what was chosen before. Who wrote the document can't leave it, nor can oneself. */
export function officersOf(userList: LawPerson[], chosen: LawPerson[], ownId: string | undefined): Officer[] {
  return userList.map((one) => {
    const before = chosen.find((other) => other.lawUserId === one.lawUserId)
    const isCreateUser = before?.isCreateUser === 1 ? 1 : one.isCreateUser
    const locked = !!before && (isCreateUser === 1 || one.lawUserId === ownId)
    return { ...one, ...before, isCreateUser, check: !!before, locked }
  })
}

/** A single choice can be moved, but not taken back. */
export function toggle(officers: Officer[], tapped: Officer, single: boolean): Officer[] {
  if (tapped.locked) return officers
  return officers.map((one) => {
    if (one.lawUserId === tapped.lawUserId) return { ...one, check: single || !one.check }
    return single ? { ...one, check: false, locked: false } : one
  })
}
