import dayjs from 'dayjs'
import type { PhotoCaption } from '@/api/file'
import { addressAt, addressText } from '@/platform/mapService'
import { photoOrigin } from '@/platform/photoOrigin'
import type { Place } from '@/services/location'
import type { PhotoFacts } from '@/services/waitingPhotos'
import { getCurDateFullTime } from '@/utils/dates'

type Spot = Pick<Place, 'longitude' | 'latitude' | 'addressAll'>

/** Of a photo that was just taken; a form that was begun on another day doesn't know when. */
export function freshFacts({ longitude, latitude, addressAll }: Spot, formTime?: string): PhotoFacts {
  const time = formTime && dayjs(formTime).isSame(dayjs(), 'day') ? formTime : getCurDateFullTime()
  return { time, longitude, latitude, address: addressAll }
}

/** A photo from the album says itself when and where it was taken; here and now would be untrue. */
export async function albumFacts(photo: Blob): Promise<PhotoFacts> {
  const { time, place } = await photoOrigin(photo)
  const address = place && (await addressAt(place).catch(() => undefined))
  return {
    time: time ? getCurDateFullTime(time) : '',
    longitude: place?.longitude ?? '',
    latitude: place?.latitude ?? '',
    address: addressText(address ?? {}),
  }
}

/** Ten centimetres are exact enough. */
const short = (degrees: number | '') => degrees && Number(degrees.toFixed(6))

/** The lines that the file service draws on a photo. What isn't known leaves its label alone. */
export function captionOf(
  { longitude, latitude, time, address }: PhotoFacts,
  { userName, twoDigits }: { userName: string; twoDigits?: boolean },
): PhotoCaption {
  const date = twoDigits ? time.replace(/\b\d\b/g, '0$&') : time
  return {
    longitude: `经度：${short(longitude)}`,
    latitude: `纬度：${short(latitude)}`,
    userName: `拍摄人：${userName}`,
    date: `拍摄日期：${date}`,
    address: `拍摄地点：${address}`,
  }
}
