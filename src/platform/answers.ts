/**
 * What the phone answers, where a test wants to say it: the page finds the object there before the app
 * loads, and it may change while the app runs. Photos and files are given to the browser's own chooser.
 */
export interface PhoneAnswers {
  /** A place (as the country's maps count), or why there is none. */
  location?:
    | 'refused'
    | 'refusedForGood'
    | 'off'
    | { latitude: number; longitude: number; address?: Partial<PlaceParts> }
  /** What the officer points at on the map. */
  place?: 'cancelled' | 'failed' | { latitude: number; longitude: number; address: PlaceParts }
  camera?: 'refused' | 'refusedForGood'
  microphone?: 'refused' | 'refusedForGood'
  /** The text of the next scanned code. */
  scan?: string | 'cancel'
  /** The mobile number that the carrier confirms, or how that fails. */
  carrier?: string | 'cancelled' | 'otherNumber' | 'failed' | 'missing'
  /** The code with which WeChat vouches for the officer, or why it doesn't. */
  weChat?: string | 'refused' | 'missing'
  pushClientId?: string
  /** "none" without a network. */
  network?: string
  /** The link that opened the app. */
  launchLink?: string
  osName?: 'android' | 'ios'
  brand?: string
  /** What went out to other apps is noted here instead. */
  dialled?: string[]
  ledTo?: string[]
  shared?: { title?: string; text?: string; url?: string }[]
}

export interface PlaceParts {
  country: string
  province: string
  city: string
  district: string
  street: string
  streetNum: string
  poiName: string
  cityCode: string
}

export function testAnswer<K extends keyof PhoneAnswers>(name: K): PhoneAnswers[K] {
  return (globalThis as { phoneAnswers?: PhoneAnswers }).phoneAnswers?.[name]
}
