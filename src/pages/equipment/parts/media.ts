import type { EquipmentRecord } from '@/api/equipment'
import { baseUrl, joinUrl } from '@/utils/appConfig'

const isVideo = (path: string | undefined) => !!path?.endsWith('mp4')

/** In `files` a video's poster stands right behind it. */
export function mediaOf({ files = '' }: Pick<EquipmentRecord, 'files'>) {
  const paths = files.split(',').filter(Boolean)
  const videos = paths.flatMap((path, i) => (isVideo(path) ? [{ path, poster: paths[i + 1] }] : []))
  const pictures = paths.filter((path, i) => !isVideo(path) && !isVideo(paths[i - 1]))
  return { videos, pictures }
}

/** The address of the picture for a record in a list: its first file or, if that is a video, the video's poster. */
export function thumbnail(record: Pick<EquipmentRecord, 'files'>) {
  const [first, second = ''] = record.files.split(',')
  return joinUrl(baseUrl, isVideo(first) ? second : first)
}
