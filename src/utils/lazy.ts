import { defineAsyncComponent, type Component } from 'vue'
import { tip } from './tipTool'

/**
 * A part of a page whose script is loaded when the part is first shown. If that fails, `onFailure` runs; by default it
 * tells the officer that the network failed.
 */
export const lazy = <Part extends Component>(
  loader: () => Promise<{ default: Part }>,
  onFailure: () => unknown = () => tip(),
) =>
  defineAsyncComponent({
    loader,
    onError(_error, _retry, fail) {
      fail()
      onFailure()
    },
  })
