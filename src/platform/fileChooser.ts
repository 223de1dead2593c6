interface Wish {
  /** As the file input takes it: types or extensions, divided by commas. */
  accept?: string
  multiple?: boolean
  /** Opens the camera at once, where the device has one. */
  capture?: boolean
}

let giveUp: (() => void) | undefined

/** The system's own file chooser; empty when the officer cancels. */
export function chooseFiles({ accept = '', multiple = false, capture = false }: Wish): Promise<File[]> {
  // Old web views don't say that a chooser was cancelled; the next one ends the wait.
  giveUp?.()
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple, hidden: true })
  if (capture) input.capture = 'environment'
  document.body.append(input)
  return new Promise<File[]>((resolve) => {
    giveUp = () => resolve([])
    input.addEventListener('cancel', giveUp)
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.click()
  }).finally(() => input.remove())
}

export interface PickedFiles {
  files: File[]
  /** What the officer chose and the caller can't take, so that somebody can say why. */
  refused: { name: string; why: 'format' | 'size' }[]
}

export interface PickOptions {
  /** File extensions without their dot; all when empty. */
  formats?: string[]
  max?: number
  maxBytes?: number
}

/** Sorts out what the chooser let through all the same. */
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
