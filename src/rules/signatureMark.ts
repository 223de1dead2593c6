/**
 * A short mark for a signature, made from the address of its picture. It stands for the signature in a header of
 * requests, where the whole address is too long.
 */
export function signatureMark(address: string) {
  let hash = 0x811c9dc5
  for (const letter of address) hash = Math.imul(hash ^ letter.codePointAt(0)!, 0x01000193)
  return (hash >>> 0).toString(36)
}
