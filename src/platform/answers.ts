/**
 * What a test lets the phone answer. It puts this object into the page as `phoneAnswers` before the app loads, and may
 * change it while the app runs. Photos and files are not among the answers: a test gives them to the browser's own
 * chooser.
 */
export interface PhoneAnswers {
  /** The phone's position (GCJ-02, as the country's maps count), or why there is none. */
  location?:
    | 'refused'
    | 'refusedForGood'
    | 'off'
    | { latitude: number; longitude: number; address?: Partial<PlaceParts> }
  /** The place that the officer chooses on the map. */
  place?: 'cancelled' | 'failed' | { latitude: number; longitude: number; address: PlaceParts }
  camera?: 'refused' | 'refusedForGood'
  microphone?: 'refused' | 'refusedForGood'
  /** The text that every scan answers. */
  scan?: string | 'cancel'
  /**
   * The mobile number that the carrier confirms, or why it confirms none. 'otherNumber': the officer wants to sign in
   * with another one.
   */
  carrier?: string | 'cancelled' | 'otherNumber' | 'failed' | 'missing'
  /** The code with which WeChat vouches for the officer, or why it doesn't. */
  weChat?: string | 'refused' | 'missing'
  pushClientId?: string
  /** The type of the network, such as "wifi"; "none" without one. */
  network?: string
  launchLink?: string
  osName?: 'android' | 'ios'
  brand?: string
  /** If a test gives these lists, the app notes here what it would have handed to other apps. */
  dialled?: string[]
  /** Places that would have been opened in the phone's map. */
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

/** The answer that a test has set; undefined if the phone itself is to answer, as it always is for officers. */
export function testAnswer<K extends keyof PhoneAnswers>(name: K): PhoneAnswers[K] {
  return (globalThis as { phoneAnswers?: PhoneAnswers }).phoneAnswers?.[name]
}
