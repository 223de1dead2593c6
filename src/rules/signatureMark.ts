/** Names a signature where its whole address is too long: in a header that goes with every request. */
export function signatureMark(address: string) {
  let hash = 0x811c9dc5
  for (const letter of address) hash = Math.imul(hash ^ letter.codePointAt(0)!, 0x01000193)
  return (hash >>> 0).toString(36)
}
