import { proxyRefs, ref, shallowRef } from 'vue'
import { ok, type Reply } from '@/api/operation'
import { NOT_HIS_AREA } from '@/api/statistics'
import { tipFailure } from '@/services/operations'

/** Figures that are asked for by themselves, and anew whenever their filter changes. */
export function useFigures<T>(ask: () => Promise<Reply<T>>, failure?: string) {
  const data = shallowRef<T>()
  const state = ref<'loading' | 'failed' | 'here'>('loading')
  let round = 0

  async function load() {
    const own = ++round
    state.value = 'loading'
    const reply = await ask()
    if (own !== round) return
    // Asking again shows nothing more of an area that isn't his.
    state.value = ok(reply) || reply.code === NOT_HIS_AREA ? 'here' : 'failed'
    data.value = ok(reply) ? reply.data : undefined
    if (!ok(reply)) tipFailure(reply, failure)
  }
  return proxyRefs({ data, state, load })
}
