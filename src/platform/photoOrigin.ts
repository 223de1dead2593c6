import { parse } from 'exifr'
import { toGcj02, type Coordinates } from './mapCoordinates'

interface PhotoData {
  /** A text if the camera wrote something that is no time. */
  DateTimeOriginal?: Date | string
  latitude?: number
  longitude?: number
}

const tags = ['DateTimeOriginal', 'GPSLatitude', 'GPSLongitude', 'GPSLatitudeRef', 'GPSLongitudeRef']

/** When and where a photo was taken, if the camera wrote this into the file. */
export async function photoOrigin(photo: Blob): Promise<{ time?: Date; place?: Coordinates }> {
  const content = await photo.arrayBuffer()
  const data = (await parse(content, tags).catch(() => undefined)) as PhotoData | undefined
  const { DateTimeOriginal: time, latitude, longitude } = data ?? {}
  // Some cameras write blanks or zeros for what they don't know. These are read as a time in 1899, and as a latitude
  // and longitude of 0 or NaN.
  const hasTime = time instanceof Date && time.getTime() > 0
  const hasPlace = latitude && longitude
  return {
    time: hasTime ? time : undefined,
    place: hasPlace ? toGcj02(latitude, longitude) : undefined,
  }
}
