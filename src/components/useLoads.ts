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
 * Answers a function that loads what a screen shows, by `request`. If one of the requests fails, `AppPage` says so and
 * offers to load again. `mentionsFailure` answers whether `AppPage` is to do so now: a screen that shows another part
 * at the moment answers false.
 */
export function useLoads(request: () => Promise<Envelope | Envelope[]>, mentionsFailure = () => true) {
  const failed = ref(false)
  async function load() {
    const replies = [await request()].flat()
    const failure = replies.find((reply) => !ok(reply))
    failed.value = !!failure
    if (failure) tipFailure(failure, '查询失败')
  }
  provide(key, { failed: computed(() => failed.value && mentionsFailure()), again: () => withLoading(load) })
  return load
}

/**
 * Puts the data of an answer into `target` as soon as it comes, without waiting for other requests. A failure changes
 * nothing. Returns the answer, because `useLoads` looks whether it failed.
 */
export async function loadInto<T>(target: Ref<T>, request: Promise<Reply<T>>) {
  const reply = await request
  if (ok(reply)) target.value = reply.data
  return reply
}

/** Undefined until the record has been loaded. */
export function useRecord<T>(request: () => Promise<Reply<T>>, onLoaded?: (record: T) => unknown) {
  const record = ref() as Ref<T | undefined>
  const load = useLoads(async () => {
    const reply = await request()
    if (!ok(reply)) return reply
    record.value = reply.data
    onLoaded?.(reply.data)
    return reply
  })
  withLoading(load)
  return record
}

/** For `AppPage`: whether the screen's loading has failed, and how to repeat it. */
export const useLoadsOfPage = () => inject(key, undefined)
