import { FILE_PATH } from '@/api/paths'
import { ok, type Envelope } from '@/api/operation'
import { baseUrl, joinUrl } from '@/utils/appConfig'
import { http } from '@/utils/http'
import { tip } from '@/utils/tipTool'

export const fileApi = { uploadFile: joinUrl(baseUrl, FILE_PATH + '/file/upload') }

export const docFile = {
  /**
   * Sends a file with other fields to the file service, or to another `address`. Only with an `address` may `file` be
   * undefined. `name` is the field that holds the file. Returns the service's answer, which may be a refusal. If no
   * usable answer comes, the officer reads `failure`, and the promise rejects.
   */
  async uploadFile<A = string>(
    file: Blob | undefined,
    fields: object = {},
    name = 'file',
    failure = '上传失败',
    address = '',
  ): Promise<Envelope & { data?: A }> {
    try {
      if (!file && !address) throw new Error('There is no file')
      return (await http.upload(address || fileApi.uploadFile, { file, name, fields })) as Envelope & {
        data?: A
      }
    } catch (error) {
      // When the login has expired, `http` throws `undefined`, and a prompt tells the officer.
      if (error !== undefined) tip(failure)
      throw error
    }
  },

  /**
   * Stores a file in the folder `uploadPath` and returns its path there. Undefined if that failed; the officer
   * is told.
   */
  async store(file: Blob, uploadPath: string, address?: string): Promise<string | undefined> {
    // The two `undefined` stand for the usual `name` and `failure`.
    const reply = await docFile
      .uploadFile(file, { uploadPath }, undefined, undefined, address)
      .catch(() => undefined)
    if (reply && ok(reply) && reply.data) return reply.data
    if (reply) tip(reply.msg || '上传失败')
    return undefined
  },
}
