/** The approval of a unit's seal on a document, by the key of its process and where its requests lie. */
export const SEAL_PROCESS = 'Process_1728958027612'
export const SEAL_TABLE = 'process_electronic_signature_examine'
