import { createApp, type Component } from 'vue'
import { tip } from '@/utils/tipTool'

/**
 * The app sets `registerLayer` at its start. After a call of it, the back key closes the layer before the pages below.
 * The function that it answers must be called when the layer is gone.
 */
export const layerHooks: { registerLayer?: (close: () => void) => () => void } = {}

/**
 * Waits for the script of a layer, which is fetched when it is first needed. Without a network the officer is told so,
 * and the answer is undefined.
 */
export async function loadLayerOrTip<Layer>(script: Promise<{ default: Layer }>): Promise<Layer | undefined> {
  try {
    const { default: layer } = await script
    return layer
  } catch {
    tip()
    return undefined
  }
}

/**
 * Shows a layer over the pages. `answered` holds what the officer answers there, or `ifClosed` if he goes back. The
 * layer stays open until `close()`.
 */
export function showLayer<Answer>(component: Component, ifClosed: Answer, props: object = {}) {
  const place = document.createElement('div')
  document.body.append(place)
  let settle: (answer: Answer) => void
  const answered = new Promise<Answer>((resolve) => (settle = resolve))
  const app = createApp(component, { ...props, onAnswer: (answer: Answer) => settle(answer) })
  let isOpen = true
  const close = () => {
    if (!isOpen) return
    isOpen = false
    // This changes nothing if the officer has answered already.
    settle(ifClosed)
    unregister?.()
    app.unmount()
    place.remove()
  }
  const unregister = layerHooks.registerLayer?.(close)
  app.mount(place)
  return { answered, close }
}

/** Shows a layer, and closes it as soon as the officer has answered. */
export async function askLayer<Answer>(
  component: Component,
  ifClosed: Answer,
  props?: object,
): Promise<Answer> {
  const layer = showLayer(component, ifClosed, props)
  const answer = await layer.answered
  layer.close()
  return answer
}
