/**
 * A short mark for a signature, made from the address of its picture. It stands for the signature in a header of
 * requests, where the whole address is too long.
 */
export function signatureMark(address: string) {
  // The two large numbers are those of the hash function FNV-1a.
  let hash = 0x811c9dc5
  for (const letter of address) hash = Math.imul(hash ^ letter.codePointAt(0)!, 0x01000193)
  const unsigned = hash >>> 0
  return unsigned.toString(36)
}
