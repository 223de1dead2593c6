import { parse } from 'exifr'
import { toMapCoordinates, type Coordinates } from './mapCoordinates'

/** When and where a photo was taken, as far as it knows. */
export async function photoOrigin(photo: Blob): Promise<{ time?: Date; place?: Coordinates }> {
  const known = (await parse(await photo.arrayBuffer(), [
    'DateTimeOriginal',
    'GPSLatitude',
    'GPSLongitude',
    'GPSLatitudeRef',
    'GPSLongitudeRef',
  ]).catch(() => undefined)) as { DateTimeOriginal?: Date; latitude?: number; longitude?: number } | undefined
  const { DateTimeOriginal: time, latitude, longitude } = known ?? {}
  const place =
    latitude === undefined || longitude === undefined ? undefined : toMapCoordinates(latitude, longitude)
  return { time, place }
}
