import DOMPurify from 'dompurify'
import { fetchPicture } from '@/components/imgToken/pictures'
import { videoAddress } from '@/components/video/videoAddress'
import { baseUrl, joinUrl } from '@/utils/appConfig'
import { isDownload } from '@/utils/http'

/** A transparent dot, until the picture is here. */
const NOTHING = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/** Stored HTML writes files as paths of the file service; older bodies leave out the first "/". */
const ofService = (address: string) => /^\/?file-server\//.test(address)

export const isStored = (address: string) => ofService(address) && isDownload(address)

/** A stored picture, which only a signed-in officer gets; `data-stored` keeps its path for the way back. */
function showPicture(image: HTMLImageElement, path: string) {
  image.dataset.stored = path
  image.src = NOTHING
  fetchPicture(joinUrl(baseUrl, path)).then(
    (url) => (image.src = url),
    () => {
      // Without a source the browser writes the picture's name in its place.
      image.removeAttribute('src')
      image.alt ||= '图片'
    },
  )
}

/** A film or recording gets an address that its player may read. */
async function showMedia(media: HTMLElement, path: string) {
  media.dataset.stored = path
  media.removeAttribute('src')
  const address = await videoAddress(path)
  if (!address) return
  media.setAttribute('src', address)
  // A player looks at its sources only once.
  media.closest<HTMLMediaElement>('video, audio')?.load()
}

/** What lies elsewhere in the file service is open to everybody. */
function showOpen(element: HTMLElement, path: string) {
  element.dataset.stored = path
  element.setAttribute('src', joinUrl(baseUrl, path))
}

/** HTML that people wrote, made safe to show. */
export function toContent(html = '') {
  const safe = DOMPurify.sanitize(html, {
    // What asks for something would pass for the app's own, a login page say.
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button', 'dialog', 'map', 'area'],
    ALLOW_DATA_ATTR: false,
    RETURN_DOM_FRAGMENT: true,
  })!
  for (const image of safe.querySelectorAll('img')) {
    const address = (image.getAttribute('src') ?? '').replace(baseUrl, '/')
    if (isStored(address)) showPicture(image, address)
    else if (ofService(address)) showOpen(image, address)
  }
  for (const media of safe.querySelectorAll<HTMLElement>('video, audio, source')) {
    if (media.tagName !== 'SOURCE') media.setAttribute('controls', '')
    const address = (media.getAttribute('src') ?? '').replace(baseUrl, '/')
    if (isStored(address)) showMedia(media, address)
    else if (ofService(address)) showOpen(media, address)
  }
  return safe
}

/** The way back: what is shown as HTML to store. */
export function toHtml(content: Element) {
  const { body } = new DOMParser().parseFromString(content.innerHTML, 'text/html')
  for (const image of body.querySelectorAll<HTMLImageElement>('[data-stored]')) {
    image.setAttribute('src', image.dataset.stored!)
    delete image.dataset.stored
  }
  return body.innerHTML
}
