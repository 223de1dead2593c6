import { init, use, type ComposeOption, type ECharts } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'
import { onBeforeUnmount, onMounted, watchEffect, type ShallowRef } from 'vue'

use([SVGRenderer])

/** Draws a chart into a box and keeps to its size. The kinds that it draws are registered by who calls this. */
export function useChart(box: Readonly<ShallowRef<HTMLElement | null>>, option: () => ComposeOption<never>) {
  let chart: ECharts | undefined
  const resized = new ResizeObserver(() => chart?.resize())
  onMounted(() => {
    chart = init(box.value!)
    resized.observe(box.value!)
    watchEffect(() => chart?.setOption(option(), true))
  })
  onBeforeUnmount(() => {
    resized.disconnect()
    chart?.dispose()
    chart = undefined
  })
}

/** SVG takes no variables of the style sheet. */
export const colour = (name: string) =>
  getComputedStyle(document.documentElement).getPropertyValue(name).trim()
export const animation = !matchMedia('(prefers-reduced-motion: reduce)').matches
