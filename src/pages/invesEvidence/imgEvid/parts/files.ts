import { pick } from '@/components/dialog/prompts'
import { pickVideo, takeVideo } from '@/platform/camera'
import { pickFiles } from '@/platform/files'
import { tip } from '@/utils/tipTool'

const MEGABYTE = 1024 * 1024
/** A copy of a paper, and what the file service takes at all. */
const MOST = { copy: 10, film: 50 }

const isPdf = async (file: File) => (await file.slice(0, 1024).text()).includes('%PDF-')

/** A copy of a paper: a picture or a PDF that is one. What can't be taken is refused with a word. */
export async function pickCopy(): Promise<File | undefined> {
  const formats = ['jpeg', 'png', 'jpg', 'pdf']
  const { files, refused } = await pickFiles({ formats, maxBytes: MOST.copy * MEGABYTE })
  const [file] = files
  if (refused.length)
    tip(refused[0].why === 'size' ? `文件超过${MOST.copy}MB，无法上传` : '仅支持上传图片或PDF文件')
  if (!file) return undefined
  if (!file.size) return void tip('文件为空，请重新选择')
  if (/\.pdf$/i.test(file.name) && !(await isPdf(file))) return void tip('该文件不是有效的PDF，请重新选择')
  return file
}

export async function filmScene(): Promise<File | undefined> {
  const way = await pick({
    cancel: '取消',
    options: [
      { text: '拍摄', value: takeVideo },
      { text: '从相册选择', value: pickVideo },
    ],
  })
  const film = await way?.()
  if (!film) return undefined
  if (!film.size) return void tip('视频内容为空，请重新拍摄')
  if (film.size > MOST.film * MEGABYTE) return void tip(`视频超过${MOST.film}MB，请缩短后重新拍摄`)
  return film
}
