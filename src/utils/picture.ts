export interface Size {
  width: number
  height: number
}

interface Part extends Size {
  left: number
  top: number
}

/** A part of a picture as a photo of its own, of that size; as large as it was, unless said otherwise. */
export function drawn(picture: CanvasImageSource, part: Part, size: Size = part): Promise<File> {
  const canvas = document.createElement('canvas')
  const [width, height] = [Math.round(size.width), Math.round(size.height)]
  Object.assign(canvas, { width, height })
  const pen = canvas.getContext('2d')!
  // A photo knows no transparency and would turn it black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, width, height)
  pen.drawImage(picture, part.left, part.top, part.width, part.height, 0, 0, width, height)
  return new Promise((done, fail) =>
    canvas.toBlob(
      (blob) =>
        blob ? done(new File([blob], 'photo.jpg', { type: blob.type })) : fail(new Error('No picture')),
      'image/jpeg',
      0.9,
    ),
  )
}

/** Enough to read a label in it, and quickly sent. */
const LONGEST = 2400

/** A photo as it is sent: upright, and no larger than it need be. Rejects for what is no picture. */
export async function sendable(file: Blob): Promise<File> {
  const picture = await createImageBitmap(file)
  const { width, height } = picture
  const scale = Math.min(1, LONGEST / Math.max(width, height))
  const sent = await drawn(
    picture,
    { left: 0, top: 0, width, height },
    { width: width * scale, height: height * scale },
  )
  picture.close()
  return sent
}
