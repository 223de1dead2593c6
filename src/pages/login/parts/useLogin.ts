import { authApi, type LoginRequest } from '@/api/auth'
import { ok } from '@/api/operation'
import { userApi } from '@/api/user'
import { tipFailure } from '@/services/operations'
import { endSession, saveSession } from '@/services/session'
import { switchTab } from '@/stack'
import { HOME } from '@/stack/pageTable'
import { storageTool } from '@/utils/storageTool'
import { withLoading } from '@/utils/tipTool'

export function useLogin() {
  async function loginRequest(request: Omit<LoginRequest, 'loginAddress'>) {
    await withLoading(async () => {
      const login = await authApi.login({ ...request, loginAddress: '' })
      if (!ok(login)) return tipFailure(login, '登录失败')
      // The requests for the officer's records already carry the token.
      storageTool.data.set('token', login.token)
      const [user, menus] = await Promise.all([userApi.getUserInfo(), userApi.getMenus()])
      if (!ok(user) || !ok(menus)) {
        endSession()
        return tipFailure(user, '登录失败')
      }
      saveSession({ ...user, dictList: menus.dictList, userCount: { loginName: request.loginName ?? '' } })
      switchTab(HOME)
    })
  }
  return { loginRequest }
}
