import { init, use, type ECharts, type EChartsCoreOption } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'
import { onBeforeUnmount, onMounted, watchEffect, type ShallowRef } from 'vue'

use([SVGRenderer])

/** The caller registers the kinds of charts that it draws with `use()`. */
export function useChart(box: Readonly<ShallowRef<HTMLElement | null>>, option: () => EChartsCoreOption) {
  let chart: ECharts | undefined
  const sizeObserver = new ResizeObserver(() => chart?.resize())
  onMounted(() => {
    chart = init(box.value!)
    sizeObserver.observe(box.value!)
    // `true`: nothing stays of what was drawn before.
    watchEffect(() => chart?.setOption(option(), true))
  })
  onBeforeUnmount(() => {
    sizeObserver.disconnect()
    chart?.dispose()
    chart = undefined
  })
}

/** The value of a variable of the style sheet, such as `--theme`. The chart can't take the variable itself. */
export const colour = (name: string) =>
  getComputedStyle(document.documentElement).getPropertyValue(name).trim()

/** False if the phone is set to show less movement. */
export const animation = !matchMedia('(prefers-reduced-motion: reduce)').matches
