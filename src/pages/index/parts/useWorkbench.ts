import { ref, shallowRef } from 'vue'
import { mailMessageApi, type SocketData } from '@/api/mailMessage'
import { ok } from '@/api/operation'
import { processApi, type TodoTask } from '@/api/workflow'
import { quickApplicationApi, type QuickApplicationApp } from '@/api/quickApplication'
import { headlineApi, type WorkDynamic } from '@/api/headline'
import { statisticsApi, type CaseCountSummary } from '@/api/workbench'
import { refreshDeviceInfo } from '@/services/device'
import { closeCase, layDownDocuments } from '@/services/openCase'
import { currentUser, hasRole, isSignedIn, onSignOut, refreshUser } from '@/services/session'
import { socketClient } from '@/services/socketClient'
import { onClose, onShow } from '@/stack'
import { domain, socketUrl } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'

const { data } = storageTool

const COUNT_PAUSE = 1500

function socketAddress(userId: string) {
  const query = new URLSearchParams({ token: data.get<string>('token') ?? '', domain })
  return `${socketUrl}/system-server/msgRemindWebSocket/app/${userId}?${query}`
}

/** What the workbench shows, loaded anew each time it comes to the front, and its counts live. */
export function useWorkbench() {
  const user = shallowRef(currentUser())
  const appList = shallowRef<QuickApplicationApp[]>([])
  const needWorkList = shallowRef<TodoTask[]>([])
  const workNum = ref(0)
  const headlineList = shallowRef<WorkDynamic[]>([])
  const counts = shallowRef<CaseCountSummary>({ supervisesCount: 0, gpOnsitePunishTotal: 0, gpTotal: 0 })
  const socketData = shallowRef<SocketData>({})
  /** The whole workbench; officers who only try the app out see less of it. */
  const showForum = ref(false)

  let refreshing: ReturnType<typeof setTimeout> | undefined

  async function countTodo() {
    const reply = await processApi.todo({ title: '', current: 1, size: 10 })
    if (ok(reply)) workNum.value = reply.data.total
  }

  async function listTodo() {
    const reply = await processApi.todo({ title: '' })
    if (ok(reply)) needWorkList.value = reply.data.records ?? []
  }

  function received(message: unknown) {
    if (typeof message !== 'object' || !message) return
    socketData.value = message as SocketData
    // Messages often come in a row; one look at the tasks answers them all.
    refreshing ??= setTimeout(() => {
      refreshing = undefined
      countTodo()
      listTodo()
    }, COUNT_PAUSE)
  }

  async function loadUser() {
    user.value = (await refreshUser())?.user ?? user.value
  }

  async function load() {
    countUnread()
    headlineApi.homePageList().then((reply) => {
      if (ok(reply)) headlineList.value = reply.data
      else if (!reply.told) tip('查询失败')
    })
    quickApplicationApi.list().then((reply) => {
      if (ok(reply)) appList.value = reply.data
    })
    const reply = await statisticsApi.oldVersionCaseCount({ year: new Date().getFullYear() })
    if (ok(reply)) counts.value = reply.data
    else if (!reply.told) tip('观象台数据查询失败')
  }

  async function countUnread() {
    const reply = await mailMessageApi.messageUnreadAll()
    if (reply.data) socketData.value = reply.data
  }

  function readRole() {
    showForum.value = !hasRole('review_list')
    data.set('forumShow', showForum.value)
  }

  if (isSignedIn() && user.value) {
    const socket = socketClient(socketAddress(user.value.id), received)
    onClose(socket.close)
    onSignOut(socket.close)
    onClose(() => clearTimeout(refreshing))
    countTodo()
  }

  onShow(() => {
    closeCase()
    layDownDocuments()
    if (!isSignedIn()) return
    readRole()
    loadUser()
    refreshDeviceInfo()
    listTodo()
    load()
  })

  return {
    user,
    appList,
    needWorkList,
    workNum,
    headlineList,
    counts,
    socketData,
    showForum,
  }
}
