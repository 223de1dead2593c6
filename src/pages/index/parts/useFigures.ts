import { proxyRefs, ref, shallowRef } from 'vue'
import { ok, type Reply } from '@/api/operation'
import { NOT_HIS_AREA } from '@/api/statistics'
import { tipFailure } from '@/services/operations'

/** Figures of a statistics page. The page calls `load` when it opens and whenever the filter of the figures changes. */
export function useFigures<T>(ask: () => Promise<Reply<T>>, failure?: string) {
  const data = shallowRef<T>()
  const state = ref<'loading' | 'failed' | 'here'>('loading')
  let latestRequest = 0

  async function load() {
    const thisRequest = ++latestRequest
    state.value = 'loading'
    const reply = await ask()
    // The filter was changed meanwhile, so another answer is on its way.
    if (thisRequest !== latestRequest) return
    // Figures of an area that the officer may not see aren't "failed", which would offer to ask for them again.
    state.value = ok(reply) || reply.code === NOT_HIS_AREA ? 'here' : 'failed'
    data.value = ok(reply) ? reply.data : undefined
    if (!ok(reply)) tipFailure(reply, failure)
  }
  return proxyRefs({ data, state, load })
}
