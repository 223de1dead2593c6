import { get, getToChange, post } from './operation'
import { AUTH_PATH, SYS_PATH } from './paths'

/**
 * `loginMethod` says how somebody signs in: "1" by an SMS code, "2" by a password, 3 by the phone number that his
 * carrier confirms.
 */
export interface LoginRequest {
  loginMethod: string | number
  /** Province and city where the phone is; empty if that isn't known. */
  loginAddress: string
  loginName?: string
  password?: string
  mobile?: string
  code?: string
}

/** What a code in a text message is for. Officers sign in with "LOGIN_REGISTER"; no screen asks for "SMS_LOGIN". */
export type SmsService = 'SMS_LOGIN' | 'LOGIN_REGISTER' | 'REGISTER' | 'RETRIEVE_PASSWORD' | 'MODIFY_MOBILE'

export interface Registration {
  /** 1 a unit, 2 one of its staff. */
  registerMethod: 1 | 2
  /** The SMS code that proves the number. */
  sendCode: string
  name: string
  mobile: string
  password: string
  rpassword: string
  lawNumber?: string
  /** Codes of law types, joined by ",". */
  businessSpeciality?: string
  /** Only for a unit: its name and the code of its area. */
  companyName?: string
  code?: string
  /** Only for a member of staff: his unit, department and post. */
  companyId?: string
  deptId?: string
  postId?: string
}

/** An account that waits for its approval. */
export interface AuditRecord {
  id: string
  mobile: string
  companyDTO: { id: string; name: string }
  name: string
  lawNumber: string
  /** Codes of law types, joined by ",". */
  businessSpeciality: string
  /** The short names of these law types, in the same order. */
  businessSpecialityDesc?: string
  /** Stored paths of the pictures that support the application, joined by ",". */
  reviewData: string
}

export const authApi = {
  login: post<LoginRequest, { token: string }>(AUTH_PATH + '/user/loginRegister', {
    answer: 'flat',
    withoutLogin: true,
  }),
  /**
   * The number of the phone, as its carrier confirms it. The app asks here only if `APP_CARRIER_URL` names no service
   * of the carrier.
   */
  phoneLogin: post<{ access_token: string; openid: string }, { phoneNumber: string }>(
    AUTH_PATH + '/user/phoneLogin',
    { withoutLogin: true },
  ),
  sendSms: post<{ mobile: string; serviceType: SmsService }, void>(AUTH_PATH + '/user/sendSms', {
    withoutLogin: true,
  }),
  /**
   * Checks a code before it is used. Signing in and registering send it once more. A new password or mobile number only
   * needs this check.
   */
  checkSmsCode: post<{ mobile: string; serviceType: SmsService; code: string }, void>(
    AUTH_PATH + '/user/checkSmsCode',
    { withoutLogin: true },
  ),
  register: post<Registration, void>(AUTH_PATH + '/user/register', { withoutLogin: true }),
  /** Completes the record of an account that still waits for its approval. */
  perfectImprove: post<AuditRecord, void>(AUTH_PATH + '/app/user/improveInformation', { withoutLogin: true }),
  resetPwd: post<{ mobile: string; password: string; rpassword: string }, void>(
    AUTH_PATH + '/user/resetPwd',
    { withoutLogin: true },
  ),
  setPassword: post<
    {
      id: string
      /** 1 there is no password yet, 2 it is changed. */
      setPasswordFlag: 1 | 2
      password?: string
      newPassword: string
    },
    void
  >(SYS_PATH + '/sys/user/setPassword'),
  logout: get<void, void>(AUTH_PATH + '/user/logout'),
  /** The phone has read the code that a desktop shows to be signed in. */
  scanQrcodeCallback: get<{ uuid: string }, void>(AUTH_PATH + '/user/scanQrcodeCallback'),
  allowLogin: getToChange<{ uuid: string }, void>(AUTH_PATH + '/user/allowLogin'),
  cancelLogin: getToChange<{ uuid: string }, void>(AUTH_PATH + '/user/cancelLogin'),
}
