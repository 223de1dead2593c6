import { FileTransfer } from '@capacitor/file-transfer'
import { Filesystem } from '@capacitor/filesystem'
import { storeFile } from './phoneFiles'

/** What the plugin says when the back end answered with an error's status. */
interface StatusError {
  data?: { httpStatus?: number; body?: string }
}

/**
 * Posts a form that holds a large file. On phones `fetch` hands the whole form to the system as one text, for which a
 * long film has no room. So here the form is stored as a file, and the system sends it from there.
 */
export async function postLargeForm(url: string, headers: Record<string, string>, form: FormData) {
  // A `Response` writes the form as `fetch` would. Its type names the boundary between the form's parts.
  const written = new Response(form)
  const contentType = written.headers.get('Content-Type')!
  const path = await storeFile(await written.blob(), `${Date.now()}.form`)
  try {
    const answer = await FileTransfer.uploadFile({
      url,
      path,
      headers: { ...headers, 'Content-Type': contentType },
    })
    return new Response(answer.response, { status: Number(answer.responseCode) })
  } catch (error) {
    const { httpStatus, body } = (error as StatusError).data ?? {}
    if (!httpStatus) throw error
    return new Response(body, { status: httpStatus })
  } finally {
    await Filesystem.deleteFile({ path }).catch(() => {})
  }
}
