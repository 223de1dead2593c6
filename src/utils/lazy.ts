import { defineAsyncComponent, type Component } from 'vue'
import { tip } from './tipTool'

/** A part of a page whose script comes when it is first needed. Where it can't be fetched, the officer is told. */
export const lazy = <Part extends Component>(
  loader: () => Promise<{ default: Part }>,
  lost: () => unknown = () => tip(),
) =>
  defineAsyncComponent({
    loader,
    onError(_error, _retry, fail) {
      fail()
      lost()
    },
  })
