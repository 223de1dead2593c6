/**
 * The codes that an answer may bear and, from `HTTP_` on, HTTP statuses. In names, `COUNT` is a user's account.
 */
export const respCode = {
  SUCCESS: 'S0000',
  /** The same record exists already, or its number or name is taken. */
  REPEAT: 'A0507',
  /** Another notice has this number already. */
  NUMBER_TAKEN: 'I0001',
  /** A login with a wrong password or code by SMS, or too many tries: `msg` says which. */
  PWD_ERROR: 'A0200',
  /** The old password is wrong. */
  PWD_NULL: 'A0400',
  NO_COUNT: 'A0201',
  /** The mobile number has an account already, as the answer to a request for a code by SMS. */
  HAS_COUNT: 'A0111',
  /** The same, as the answer to a registration or a new mobile number. */
  ACCOUNT_EXISTS: 'A0150',
  /** The registration waits for its review. */
  COUNT_NOAUDIT: 'A0304',
  /** The same, as the answer to a login. */
  COUNT_AUDITING: 'A0305',
  /** The review has refused the registration. */
  COUNT_AUDIT: 'A0306',
  COUNT_NOLOGIN_PC: 'A0307',
  COUNT_NOLOGIN_APP: 'A0308',
  /** Wrong password of the electronic seal. */
  SiGN_PASSWORD: 'A0210',
  /** The facts of a fine can't be composed before it has a party. In statistics: the officer may not see this area. */
  CHOOSE_LAW_PEOPLE: 'B0001',
  /** An approver was urged a short time ago. */
  URGE: 'A0503',
  SENSITIVE: 'A0431',
  DEL_PERMISSION: 'A0420',
  /** Other records refer to this one, so it can't be deleted. */
  DEL_RELEVANCE: 'A0313',
  /** The user may not use or delete this record. */
  USE_PERMISSION: 'A0312',
  /** The record can't be changed or deleted: `msg` says why. */
  DEL_CANT: 'A0600',
  VOICE_SIZE_LIMIT: 'A0702',
  /** A document of the record is in approval. */
  DEL_PROCESS: 'A0508',
  /** The case has documents of the desktop program, so only those of the app can be deleted. */
  DEL_RELATED: 'A1007',
  HTTP_STATUS_LOGIN_ERROR: 401,
  /** The login has ended, as with 401. */
  HTTP_STATUS_LOGIN_UN: 408,
  HTTP_STATUS_ROUTE_UN: 404,
  HTTP_STATUS_SERVER_UN: 503,
  HTTP_STATUS_NET_UN: 504,
  HTTP_STATUS_REQUEST_UN: 400,
} as const
