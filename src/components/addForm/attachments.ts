import { getQueryParam } from '@/utils/dataTool'

export interface Attachment {
  name: string
  /** Stored path. */
  url: string
}

/** `files` holds stored paths, joined by commas. Each path names its file in the parameter `name`. */
export function attachmentsOf(files = ''): Attachment[] {
  return files
    .split(',')
    .filter(Boolean)
    .map((url) => ({ url, name: getQueryParam(url, 'name') ?? '' }))
}
