/**
 * What the phone answers, where a test wants to say it: the page finds the object there before the app
 * loads, and it may change while the app runs.
 */
export interface PhoneAnswers {
  /** A place (as the country's maps count), or why there is none. */
  location?:
    | 'refused'
    | 'refusedForGood'
    | 'off'
    | { latitude: number; longitude: number; address?: Partial<PlaceParts> }
  /** What the officer points at on the map. */
  place?: 'cancelled' | 'missing' | { latitude: number; longitude: number; address?: Partial<PlaceParts> }
  camera?: 'refused' | 'refusedForGood'
  microphone?: 'refused' | 'refusedForGood'
  /** "none" without a network. */
  network?: string
  /** The link that opened the app. */
  launchLink?: string
  osName?: 'android' | 'ios'
  brand?: string
  /** What went out to other apps is noted here instead. */
  dialled?: string[]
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

export function answer<K extends keyof PhoneAnswers>(name: K): PhoneAnswers[K] {
  return (globalThis as { phoneAnswers?: PhoneAnswers }).phoneAnswers?.[name]
}
