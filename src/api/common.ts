import { get } from './operation'
import { SYS_PATH } from './paths'
export const commonApi = {
  getConfig: get<void, { appDefaultColor?: string; defaultColor?: string }>(
    SYS_PATH + '/sys/sysConfig/getConfig',
    { answer: 'flat', open: true },
  ),
}
