import { parse } from 'exifr'
import { toGcj02, type Coordinates } from './mapCoordinates'

interface PhotoData {
  DateTimeOriginal?: Date
  latitude?: number
  longitude?: number
}

const tags = ['DateTimeOriginal', 'GPSLatitude', 'GPSLongitude', 'GPSLatitudeRef', 'GPSLongitudeRef']

/** When and where a photo was taken, if the camera wrote this into the file. */
export async function photoOrigin(photo: Blob): Promise<{ time?: Date; place?: Coordinates }> {
  const content = await photo.arrayBuffer()
  const data = (await parse(content, tags).catch(() => undefined)) as PhotoData | undefined
  const { DateTimeOriginal: time, latitude, longitude } = data ?? {}
  const hasPlace = latitude !== undefined && longitude !== undefined
  return { time, place: hasPlace ? toGcj02(latitude, longitude) : undefined }
}
