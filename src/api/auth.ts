import { get, post } from './operation'
import { AUTH_PATH } from './paths'

/** "1" SMS code, "2" password, 3 carrier one-tap. */
export interface LoginRequest {
  loginMethod: string | number
  loginAddress: string
  loginName?: string
  password?: string
  mobile?: string
  code?: string
}

export type SmsService = 'LOGIN_REGISTER' | 'REGISTER' | 'RETRIEVE_PASSWORD' | 'MODIFY_MOBILE'

export const authApi = {
  login: post<LoginRequest, { token: string }>(AUTH_PATH + '/user/loginRegister', {
    answer: 'flat',
    open: true,
  }),
  /** The number behind what the carrier's sheet gave. */
  phoneLogin: post<{ access_token: string; openid: string }, { phoneNumber: string }>(
    AUTH_PATH + '/user/phoneLogin',
    {
      open: true,
    },
  ),
  /** `serviceType` says what the code is for. */
  sendSms: post<{ mobile: string; serviceType: SmsService }, void>(AUTH_PATH + '/user/sendSms', {
    open: true,
  }),
  logout: get<void, void>(AUTH_PATH + '/user/logout'),
  /** The phone has read the code that a desktop shows to be signed in. */
  scanQrcodeCallback: get<{ uuid: string }, void>(AUTH_PATH + '/user/scanQrcodeCallback'),
  allowLogin: get<{ uuid: string }, void>(AUTH_PATH + '/user/allowLogin'),
  cancelLogin: get<{ uuid: string }, void>(AUTH_PATH + '/user/cancelLogin'),
}
