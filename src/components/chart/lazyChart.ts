import { defineAsyncComponent, type Component } from 'vue'
import { tip } from '@/utils/tipTool'

/** Drawing takes a large script, which the figures don't wait for. Where it can't be fetched the officer is told. */
export const lazyChart = <Chart extends Component>(loader: () => Promise<{ default: Chart }>) =>
  defineAsyncComponent({
    loader,
    onError(_error, _retry, fail) {
      fail()
      tip()
    },
  })
