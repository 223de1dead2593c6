import { Network } from '@capacitor/network'
import { answer } from './answers'

/** "none" without a network. */
export async function networkType(): Promise<string> {
  return answer('network') ?? (await Network.getStatus()).connectionType
}

export function onNetworkChange(run: (online: boolean, type: string) => void) {
  Network.addListener('networkStatusChange', (status) => run(status.connected, status.connectionType))
}
