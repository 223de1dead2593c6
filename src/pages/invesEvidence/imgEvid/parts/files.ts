import { LARGEST_FILE } from '@/api/file'
import { pick } from '@/components/dialog/prompts'
import { pickVideo, takeVideo } from '@/platform/camera'
import { pickFiles } from '@/platform/files'
import { tip } from '@/utils/tipTool'

const MEGABYTE = 1024 * 1024
/** The largest size of a copy, in megabytes. */
const LARGEST_COPY = 10

const isPdf = async (file: File) => (await file.slice(0, 1024).text()).includes('%PDF-')

/** Lets the officer choose a copy of a paper, as a picture or a PDF. He is told why a file can't be used. */
export async function pickCopy(): Promise<File | undefined> {
  const formats = ['jpeg', 'png', 'jpg', 'pdf']
  const { files, refused } = await pickFiles({ formats, maxBytes: LARGEST_COPY * MEGABYTE })
  const [file] = files
  if (refused.length) {
    const isTooLarge = refused[0].why === 'size'
    tip(isTooLarge ? `文件超过${LARGEST_COPY}MB，无法上传` : '仅支持上传图片或PDF文件')
  }
  if (!file) return undefined
  if (!file.size) return void tip('文件为空，请重新选择')
  // The name alone doesn't make a PDF.
  if (/\.pdf$/i.test(file.name) && !(await isPdf(file))) return void tip('该文件不是有效的PDF，请重新选择')
  return file
}

export async function pickFilm(): Promise<File | undefined> {
  const source = await pick({
    cancel: '取消',
    options: [
      { text: '拍摄', value: takeVideo },
      { text: '从相册选择', value: pickVideo },
    ],
  })
  const film = await source?.()
  if (!film) return undefined
  if (!film.size) return void tip('视频内容为空，请重新拍摄')
  if (film.size > LARGEST_FILE) return void tip(`视频超过${LARGEST_FILE / MEGABYTE}MB，请缩短后重新拍摄`)
  return film
}
