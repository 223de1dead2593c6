import { onMounted, reactive, ref } from 'vue'
import { authApi, type AuditRecord, type LoginRequest } from '@/api/auth'
import { commonApi } from '@/api/common'
import { ok } from '@/api/operation'
import { userApi } from '@/api/user'
import { versionApi } from '@/api/version'
import { mailMessageApi } from '@/api/mailMessage'
import { ask } from '@/components/dialog/prompts'
import { closeCarrierSheet } from '@/platform/carrier'
import { askPermission, GRANTED, REFUSED_FOR_GOOD } from '@/platform/permission'
import { closeSplash } from '@/platform/app'
import { pushClientId } from '@/platform/push'
import { storeDeviceInfoAndVersionNotice } from '@/services/device'
import { followWantedLink } from '@/services/links'
import { getAddress } from '@/services/location'
import { endSession, saveSession } from '@/services/session'
import { back, onShow, openPage, openRoutes, relaunch } from '@/stack'
import { HOME } from '@/stack/pageTable'
import { afterDraw } from '@/utils/afterDraw'
import { customerServiceNumber } from '@/utils/appConfig'
import { respCode } from '@/utils/respCode'
import { storageTool } from '@/utils/storageTool'
import { hideLoading, tip, withLoading } from '@/utils/tipTool'

const { data } = storageTool

export interface QuickLoginInfo {
  /** The SIM card's carrier; empty where the phone doesn't say. */
  OperatorName: string
  mobile: string
}

/**
 * What proves who the officer is: a code by SMS, his password, or the number that the phone's carrier knows. The
 * `loginMethod` of a request has the same numbers, the first two as texts.
 */
export const loginModes = { smsCode: 1, password: 2, carrier: 3 } as const
/**
 * So many milliseconds a login waits for the permission and the place together: some officers never answer the
 * question, and indoors a phone takes long to find its place.
 */
const LOCATION_WAIT = 3000

/**
 * Stored as "true" once the officer has allowed the app to locate the phone, or has refused it for good: the phone
 * won't ask him again.
 */
const LOCATION_SETTLED = 'posIsPer'

interface LoginSettings {
  /** What is offered to somebody whose registration was rejected: to register again, or the number of the service. */
  whenRegistrationRejected?: 'registerAgain' | 'showServiceNumber'
}

/** What the three login pages share: the officer's consent, the login itself, and what each refusal leads to. */
export function useLogin({ whenRegistrationRejected = 'registerAgain' }: LoginSettings = {}) {
  /** Holds a 1 while the agreements are ticked, and is empty otherwise. */
  const agreed = ref<number[]>([])
  /** An account that waits for its approval, while a dialog tells of it. */
  const waitingAccount = ref<Partial<AuditRecord>>()
  const explainsLocation = ref(false)
  const pwdInfo = reactive({ loginName: '', password: '' })
  /** The back end wants to know where officers sign in. */
  let asksAddress = false

  async function loadAddressSwitch() {
    const reply = await versionApi.forumStatus({ type: 'login_get_address' })
    if (ok(reply) && reply.data.length) asksAddress = !!Number(reply.data[0].value)
  }

  // Removes the pictures that the photo viewer showed last.
  onShow(() => data.remove('photoPage'))
  onMounted(() => {
    afterDraw(loadAddressSwitch)
    // The splash closes here also when a link has opened another page above this one.
    setTimeout(closeSplash, 500)
  })

  function checkConsent() {
    if (!agreed.value.length) tip('请先阅读并同意协议')
    return agreed.value.length > 0
  }

  let isBusy = false

  async function runUnlessBusy(logIn: () => Promise<unknown>) {
    if (isBusy) return
    isBusy = true
    // This also notes whether the next login page still has to tell of the app's great revision. One does so for each
    // installed version.
    storeDeviceInfoAndVersionNotice()
    try {
      await logIn()
    } finally {
      isBusy = false
    }
  }

  /**
   * Province and city where the officer signs in. The phone looks for its place meanwhile, for example while he types a
   * code.
   */
  let loginAddress = async () => ''

  /**
   * Asks for the permission to locate the phone, and lets `loginAddress` answer the place once it is known. The officer
   * reads meanwhile why the app asks, unless the phone won't ask him.
   */
  async function startLocating() {
    if (!asksAddress) return
    explainsLocation.value = localStorage.getItem(LOCATION_SETTLED) !== 'true'
    const timeUp = new Promise<undefined>((done) => setTimeout(done, LOCATION_WAIT))
    const permission = askPermission('location')
    const address = permission.then((answer) => (answer === GRANTED ? getAddress() : undefined))
    loginAddress = async () => {
      const place = await Promise.race([address, timeUp])
      return place ? place.province + place.city : ''
    }
    const answer = await Promise.race([permission, timeUp])
    explainsLocation.value = false
    // The time was up before the officer answered.
    if (answer === undefined) return
    const isSettled = answer === GRANTED || answer === REFUSED_FOR_GOOD
    localStorage.setItem(LOCATION_SETTLED, String(isSettled))
  }

  async function openSession(token: string, request: Omit<LoginRequest, 'loginAddress'>) {
    // The requests for the officer's records already carry the token.
    data.set('token', token)
    const [user, menus] = await Promise.all([userApi.getUserInfo(), userApi.getMenus()])
    closeCarrierSheet()
    if (!ok(user) || !ok(menus)) {
      endSession()
      return tip('登录失败')
    }
    const { loginName = '', mobile } = request
    const signedInAs = mobile ? { mobile } : { loginName }
    saveSession({ ...user, dictList: menus.dictList, userCount: signedInAs })
    pushClientId().then((pushClientid) => {
      if (pushClientid) mailMessageApi.registerPushClient({ pushClientid })
    })
    relaunch(HOME)
    followWantedLink()
  }

  async function offerRegistration(message: string) {
    if (await ask({ title: '提示', message })) openPage('pages/register/selectRole')
  }

  /** `record`: the account as far as it is known. */
  function tellRefusal(code: string | undefined, msg: string | undefined, record: Partial<AuditRecord>) {
    switch (code) {
      case respCode.PWD_ERROR:
      case respCode.COUNT_NOAUDIT:
        return tip(msg)
      case respCode.COUNT_AUDITING:
        waitingAccount.value = record
        // The dialog about the account opens on the login page, which may lie below the page for the code.
        if (openRoutes().includes('pages/verifyCode/index')) back()
        return
      // The registration was rejected, and `msg` says why.
      case respCode.COUNT_AUDIT:
        if (whenRegistrationRejected === 'registerAgain')
          return void offerRegistration(`${msg}，是否重新注册？`)
        return void ask({
          title: '提示',
          message: `${msg}。如有问题，请拨打 ${customerServiceNumber} 进行咨询。`,
          cancel: '',
        })
      case respCode.NO_COUNT:
        return void offerRegistration('手机号未注册，是否注册？')
      case respCode.COUNT_NOLOGIN_APP:
        return tip('帐号不允许登录')
      default:
        return tip('登录失败')
    }
  }

  function signIn(request: Omit<LoginRequest, 'loginAddress'>) {
    return withLoading(async () => {
      // The place of somebody who only tries the app out isn't sent. He is recognised by his login name, which only the
      // page with a password knows.
      const triesApp = await commonApi.isReviewRole({ loginName: pwdInfo.loginName })
      const address = ok(triesApp) && triesApp.data === true ? '' : await loginAddress()
      const login = await authApi.login({ ...request, loginAddress: address })
      if (ok(login)) return openSession(login.token, request)
      hideLoading()
      if (request.loginMethod === loginModes.carrier) closeCarrierSheet()
      if (login.officerKnows) return
      // A refusal may bring the record of the account that waits for its approval.
      const record = (login as { data?: AuditRecord }).data
      tellRefusal(login.code, login.msg, record ?? { mobile: request.mobile ?? request.loginName ?? '' })
    })
  }

  return {
    agreed,
    agree: (ticked: number[]) => void (agreed.value = ticked),
    runUnlessBusy,
    waitingAccount,
    startLocating,
    checkConsent,
    explainsLocation,
    signIn,
    pwdInfo,
    tellRefusal,
  }
}
