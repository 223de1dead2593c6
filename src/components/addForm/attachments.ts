import { getQueryParam } from '@/utils/dataTool'

export interface Attachment {
  name: string
  /** Stored path. */
  url: string
}

export function attachmentsOf(files = ''): Attachment[] {
  return files
    .split(',')
    .filter(Boolean)
    .map((url) => ({ url, name: getQueryParam(url, 'name') ?? '' }))
}
