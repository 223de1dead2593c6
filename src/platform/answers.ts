/**
 * What the phone answers, where a test wants to say it: the page finds the object there before the app
 * loads, and it may change while the app runs.
 */
export interface PhoneAnswers {
  /** A place, or why there is none. */
  location?:
    | 'refused'
    | 'refusedForGood'
    | 'off'
    | { latitude: number; longitude: number; address?: Partial<PlaceParts> }
  camera?: 'refused' | 'refusedForGood'
  microphone?: 'refused' | 'refusedForGood'
  /** The text of the next scanned code. */
  scan?: string
  /** "none" without a network. */
  network?: string
  /** The mobile number that the carrier confirms, or how it fails. */
  carrier?: string | 'cancelled' | 'failed' | 'missing'
  /** Numbers handed to the dialler are added here. */
  dialled?: string[]
  osName?: 'android' | 'ios'
  brand?: string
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
