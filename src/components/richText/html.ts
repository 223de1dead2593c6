import DOMPurify from 'dompurify'
import { fetchPicture } from '@/components/imgToken/pictures'
import { videoAddress } from '@/components/video/videoAddress'
import { baseUrl, joinUrl } from '@/utils/appConfig'
import { isDownload } from '@/utils/http'

/** A transparent dot, which is shown until the picture is loaded. */
const EMPTY_PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/** Stored HTML writes files as paths of the file service; older texts leave out the first "/". */
const isFileServicePath = (address: string) => /^\/?file-server\//.test(address)

/** Whether the address is that of a stored file that only a signed-in officer may load. */
export const needsLogin = (address: string) => isFileServicePath(address) && isDownload(address)

/** `data-stored` keeps the picture's path for `toHtml()`. */
function showPicture(image: HTMLImageElement, path: string) {
  image.dataset.stored = path
  image.src = EMPTY_PICTURE
  fetchPicture(joinUrl(baseUrl, path)).then(
    (url) => (image.src = url),
    () => {
      // Without a source the browser writes the picture's name in its place.
      image.removeAttribute('src')
      image.alt ||= '图片'
    },
  )
}

/** Shows a stored film or recording by an address that its player may read. */
async function showMedia(media: HTMLElement, path: string) {
  media.dataset.stored = path
  media.removeAttribute('src')
  const address = await videoAddress(path)
  if (!address) return
  media.setAttribute('src', address)
  // A player looks at its sources only once.
  media.closest<HTMLMediaElement>('video, audio')?.load()
}

function showPublicFile(element: HTMLElement, path: string) {
  element.dataset.stored = path
  element.setAttribute('src', joinUrl(baseUrl, path))
}

/** If the address lies on this back end, only its path is answered. */
const sourceOf = (element: Element) => (element.getAttribute('src') ?? '').replace(baseUrl, '/')

/** HTML that people wrote, made safe to show. Its stored pictures and films are loaded, and appear a little later. */
export function toContent(html = '') {
  const safe = DOMPurify.sanitize(html, {
    // Officers would take a form in such a text for one of the app, such as a login. A `style` would change the whole
    // app, and a tapped `area` would open its link in the app's place.
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button', 'dialog', 'map', 'area'],
    ALLOW_DATA_ATTR: false,
    RETURN_DOM_FRAGMENT: true,
  })!
  for (const image of safe.querySelectorAll('img')) {
    const address = sourceOf(image)
    if (needsLogin(address)) showPicture(image, address)
    else if (isFileServicePath(address)) showPublicFile(image, address)
  }
  for (const media of safe.querySelectorAll<HTMLElement>('video, audio, source')) {
    if (media.tagName !== 'SOURCE') media.setAttribute('controls', '')
    const address = sourceOf(media)
    if (needsLogin(address)) showMedia(media, address)
    else if (isFileServicePath(address)) showPublicFile(media, address)
  }
  return safe
}

/** Turns what `toContent()` has made, and the officer may have changed, back into HTML to store. */
export function toHtml(content: Element) {
  const { body } = new DOMParser().parseFromString(content.innerHTML, 'text/html')
  for (const element of body.querySelectorAll<HTMLElement>('[data-stored]')) {
    element.setAttribute('src', element.dataset.stored!)
    delete element.dataset.stored
  }
  return body.innerHTML
}
