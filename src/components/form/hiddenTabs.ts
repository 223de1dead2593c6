import { isEmpty } from '@/utils/dataTool'

/** What the officer has filled in under the tabs of a form that aren't shown, by the number of the tab. */
export type HiddenTabs<T> = Record<number, T>

/**
 * Puts the content of the shown tab away, and takes out that of the tab to be shown next. Both are undefined if the
 * officer has filled in nothing there.
 */
export function exchangeTabContent<T>(
  hiddenTabs: HiddenTabs<T> | undefined,
  shown: { tab: number; content: T | undefined },
  nextTab: number,
) {
  const others = { ...hiddenTabs }
  const content: T | undefined = others[nextTab]
  delete others[nextTab]
  if (shown.content) others[shown.tab] = shown.content
  // Without any it is undefined, as at first, so that an officer who only looks at another tab leaves no draft.
  return { content, hiddenTabs: isEmpty(others) ? undefined : others }
}
