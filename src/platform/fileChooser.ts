interface ChooserOptions {
  /** The types or extensions of files that can be chosen, divided by commas; all if empty. */
  accept?: string
  multiple?: boolean
  /** Opens the camera at once, where the device has one. */
  capture?: boolean
}

let cancelLastChooser: (() => void) | undefined

/** Empty if the officer cancels. */
export function chooseFiles(options: ChooserOptions): Promise<File[]> {
  const { accept = '', multiple = false, capture = false } = options
  // Old web views don't say that the officer cancelled a chooser. Whoever still waits for it gets his answer now.
  cancelLastChooser?.()
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple, hidden: true })
  if (capture) input.capture = 'environment'
  document.body.append(input)
  return new Promise<File[]>((resolve) => {
    cancelLastChooser = () => resolve([])
    input.addEventListener('cancel', cancelLastChooser)
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.click()
  }).finally(() => input.remove())
}

export interface PickedFiles {
  files: File[]
  /** The files that the officer chose but the caller can't use, so that he can be told why. */
  refused: { name: string; why: 'format' | 'size' }[]
}

export interface PickOptions {
  /** The extensions of files that the caller can use, without their dot; all if empty. */
  formats?: string[]
  /** How many files the officer may choose; one if missing. */
  max?: number
  maxBytes?: number
}

/**
 * Separates the files that the caller can't use: not every chooser keeps to the formats that it is told. Files beyond
 * `max` are in neither list.
 */
export function separateRefused(
  chosen: File[],
  { formats = [], max = 1, maxBytes = Infinity }: PickOptions,
): PickedFiles {
  const picked: PickedFiles = { files: [], refused: [] }
  for (const file of chosen.slice(0, max)) {
    const extension = /\.([^.]+)$/.exec(file.name)?.[1].toLowerCase() ?? ''
    if (formats.length && !formats.includes(extension))
      picked.refused.push({ name: file.name, why: 'format' })
    else if (file.size > maxBytes) picked.refused.push({ name: file.name, why: 'size' })
    else picked.files.push(file)
  }
  return picked
}
