/**
 * What travels between the app and the language model, over one connection for each question: one request,
 * and frames with the next pieces of the answer.
 */

export interface ChatTurn {
  role: 'user' | 'assistant'
  content: string
}

export interface ModelRequest {
  header: { app_id: string; uid: string }
  parameter: { chat: { domain: string; temperature: number; max_tokens: number } }
  /** The conversation so far, ending with the question. */
  payload: { message: { text: ChatTurn[] } }
}

export interface ModelFrame {
  /** `code` 0: accepted; `status` 0 the first frame, 1 further ones, 2 the last. */
  header: { code: number; status?: number; message?: string }
  payload?: { choices?: { text?: { content?: string }[] } }
}
