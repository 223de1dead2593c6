import { onMounted, reactive, ref } from 'vue'
import { authApi, type AuditRecord, type LoginRequest } from '@/api/auth'
import { commonApi } from '@/api/common'
import { ok } from '@/api/operation'
import { userApi } from '@/api/user'
import { versionApi } from '@/api/version'
import { mailMessageApi } from '@/api/mailMessage'
import { ask } from '@/components/dialog/prompts'
import { closeCarrierSheet } from '@/platform/carrier'
import { askPermission } from '@/platform/permission'
import { closeSplash } from '@/platform/app'
import { pushClientId } from '@/platform/push'
import { refreshDeviceInfo } from '@/services/device'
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

const CARRIER = 3
/** For the question about the place and the place together: some never answer, and indoors it takes long. */
const PATIENCE = 3000

/** What the three login pages share: the officer's consent, the login itself, and what each refusal leads to. */
export function useLogin(refused: 'registerAgain' | 'callService' = 'registerAgain') {
  const agreed = ref<number[]>([])
  const audit = ref<Partial<AuditRecord>>()
  const explainsLocation = ref(false)
  const pwdInfo = reactive({ loginName: '', password: '' })
  /** 1 when logins tell where they happen. */
  let addressSwitch = 0

  async function askForSwitch() {
    const reply = await versionApi.forumStatus({ type: 'login_get_address' })
    if (ok(reply) && reply.data.length) addressSwitch = Number(reply.data[0].value)
  }

  onShow(() => data.remove('photoPage'))
  onMounted(() => {
    afterDraw(askForSwitch)
    // Also where a link has opened another page above this one.
    setTimeout(closeSplash, 500)
  })

  /** False when the agreements have not been accepted. */
  function consented() {
    refreshDeviceInfo()
    if (!agreed.value.length) tip('请先阅读并同意协议')
    return agreed.value.length > 0
  }

  let trying = false

  /** One attempt at a time, however often its button is tapped. */
  async function attempt(run: () => Promise<unknown>) {
    if (trying) return
    trying = true
    try {
      await run()
    } finally {
      trying = false
    }
  }

  /** Where the officer signs in; looked for while he goes on. */
  let loginAddress = async () => ''

  async function chooseLocation() {
    if (!addressSwitch) return
    explainsLocation.value = localStorage.getItem('posIsPer') !== 'true'
    const late = new Promise<undefined>((done) => setTimeout(done, PATIENCE))
    const asked = askPermission('location')
    const found = asked.then((answer) => (answer === 1 ? getAddress(undefined, false) : undefined))
    loginAddress = async () => {
      const place = await Promise.race([found, late])
      return place ? place.province + place.city : ''
    }
    const answer = await Promise.race([asked, late])
    explainsLocation.value = false
    if (answer !== undefined) localStorage.setItem('posIsPer', String(answer !== 0))
  }

  async function enter(token: string, request: Omit<LoginRequest, 'loginAddress'>) {
    // The requests for the officer's records already carry the token.
    data.set('token', token)
    const [user, menus] = await Promise.all([userApi.getUserInfo(), userApi.getMenus()])
    closeCarrierSheet()
    if (!ok(user) || !ok(menus)) {
      endSession()
      return tip('登录失败')
    }
    const { loginName = '', mobile } = request
    saveSession({ ...user, dictList: menus.dictList, userCount: mobile ? { mobile } : { loginName } })
    pushClientId().then((pushClientid) => {
      if (pushClientid) mailMessageApi.registerPushClient({ pushClientid })
    })
    relaunch(HOME)
    followWantedLink()
  }

  async function offerRegistration(title: string) {
    if (await ask({ title: '提示', message: title })) openPage('pages/register/selectRole')
  }

  function refuse(code: string | undefined, msg: string | undefined, record: Partial<AuditRecord>) {
    switch (code) {
      case respCode.PWD_ERROR:
      case respCode.COUNT_NOAUDIT:
        return tip(msg)
      case respCode.COUNT_AUDITING:
        audit.value = record
        if (openRoutes().includes('pages/verifyCode/index')) back()
        return
      case respCode.COUNT_AUDIT:
        if (refused === 'registerAgain') return void offerRegistration(`${msg}，是否重新注册？`)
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

  function loginRequest(request: Omit<LoginRequest, 'loginAddress'>) {
    return withLoading(async () => {
      const review = await commonApi.isReviewRole({ loginName: pwdInfo.loginName })
      const address = ok(review) && review.data === true ? '' : await loginAddress()
      const login = await authApi.login({ ...request, loginAddress: address })
      if (ok(login)) return enter(login.token, request)
      hideLoading()
      if (request.loginMethod === CARRIER) closeCarrierSheet()
      const record = (login as { data?: AuditRecord }).data
      if (!login.officerKnows)
        refuse(login.code, login.msg, record ?? { mobile: request.mobile ?? request.loginName ?? '' })
    })
  }

  return {
    agreed,
    agree: (ticked: number[]) => void (agreed.value = ticked),
    attempt,
    audit,
    chooseLocation,
    consented,
    explainsLocation,
    loginRequest,
    pwdInfo,
    refuse,
  }
}
