import { computed, inject, provide, ref, type InjectionKey, type Ref } from 'vue'
import { ok, type Envelope, type Reply } from '@/api/operation'
import { tipFailure } from '@/services/operations'
import { withLoading } from '@/utils/tipTool'

interface Loads {
  failed: Ref<boolean>
  again(): unknown
}

const key: InjectionKey<Loads> = Symbol('loads')

/**
 * For what a screen shows: answers a function that asks for it. When some of it doesn't come, the screen's
 * frame says so and offers to ask again; with `shows` only while the screen shows that part.
 */
export function useLoads(ask: () => Promise<Envelope | Envelope[]>, shows = () => true) {
  const failed = ref(false)
  async function load() {
    const lost = [await ask()].flat().find((reply) => !ok(reply))
    failed.value = !!lost
    if (lost) tipFailure(lost, '查询失败')
  }
  provide(key, { failed: computed(() => failed.value && shows()), again: () => withLoading(load) })
  return load
}

/** The record that a screen shows; undefined until it comes. */
export function useRecord<T>(ask: () => Promise<Reply<T>>, came?: (record: T) => unknown) {
  const record = ref() as Ref<T | undefined>
  const load = useLoads(async () => {
    const reply = await ask()
    if (!ok(reply)) return reply
    record.value = reply.data
    came?.(reply.data)
    return reply
  })
  withLoading(load)
  return record
}

export const useFrameLoads = () => inject(key, undefined)
