import { createApp, type Component } from 'vue'
import { tip } from '@/utils/tipTool'

/** What the app hands in at start: it says that something lies over the pages, and back then closes that first. */
export const layerHooks: { registerOverlay?: (close: () => void) => () => void } = {}

/** A layer's script comes when it is first needed. Where it can't be fetched there is none, which the officer is told. */
export function loadLayer<Layer>(script: Promise<{ default: Layer }>): Promise<Layer | undefined> {
  return script.then(
    (file) => file.default,
    () => void tip(),
  )
}

/** Shows something of the phone's over the pages. Going back answers `none`. */
export function showLayer<Answer>(component: Component, none: Answer, props: object = {}) {
  const place = document.createElement('div')
  document.body.append(place)
  let settle: (answer: Answer) => void
  const answered = new Promise<Answer>((resolve) => (settle = resolve))
  const app = createApp(component, { ...props, onAnswer: (answer: Answer) => settle(answer) })
  let open = true
  const close = () => {
    if (!open) return
    open = false
    settle(none)
    gone?.()
    app.unmount()
    place.remove()
  }
  const gone = layerHooks.registerOverlay?.(close)
  app.mount(place)
  return { answered, close }
}

/** Shows a layer until it has its answer. */
export async function askLayer<Answer>(component: Component, none: Answer, props?: object): Promise<Answer> {
  const layer = showLayer(component, none, props)
  const answer = await layer.answered
  layer.close()
  return answer
}
