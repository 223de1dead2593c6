import { Network } from '@capacitor/network'
import { testAnswer } from './answers'

/** The type of the network, such as "wifi"; "none" without one. */
export async function networkType(): Promise<string> {
  return testAnswer('network') ?? (await Network.getStatus()).connectionType
}

export function onNetworkChange(run: (online: boolean, type: string) => void) {
  Network.addListener('networkStatusChange', (status) => run(status.connected, status.connectionType))
}
