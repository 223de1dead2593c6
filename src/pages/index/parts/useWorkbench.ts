import { ref, shallowRef, watch, type ShallowRef } from 'vue'
import { mailMessageApi, type SocketData } from '@/api/mailMessage'
import { ok, type Reply } from '@/api/operation'
import { processApi, type TodoTask } from '@/api/workflow'
import { quickApplicationApi, type QuickApplicationApp } from '@/api/quickApplication'
import { headlineApi, type WorkDynamic } from '@/api/headline'
import { statisticsApi, type CaseCountSummary } from '@/api/statistics'
import { refreshDeviceInfo } from '@/services/device'
import { useLoads } from '@/components/useLoads'
import { closeCase, clearCurrentDocument } from '@/services/openCase'
import { currentUser, hasRole, isSignedIn, onSignOut, refreshUser } from '@/services/session'
import { socketClient } from '@/services/socketClient'
import { onClose, onResume, onShow } from '@/stack'
import { domain, socketUrl } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

const { data } = storageTool

const LIST_PAUSE = 1500

function socketAddress(userId: string) {
  const query = new URLSearchParams({ token: data.get<string>('token') ?? '', domain })
  return `${socketUrl}/system-server/msgRemindWebSocket/app/${userId}?${query}`
}

/** Shown as soon as it comes, whatever the others do. */
async function take<T>(request: Promise<Reply<T>>, to: ShallowRef<T>) {
  const reply = await request
  if (ok(reply)) to.value = reply.data
  return reply
}

/** What the workbench shows, loaded anew each time it comes to the front, and its counts live. */
export function useWorkbench() {
  const user = shallowRef(currentUser())
  /** Begins as it was last: tiles that join later push what is below them under the finger. */
  const appList = shallowRef(data.get<QuickApplicationApp[]>('quickApplications') ?? [])
  watch(appList, (list) => data.set('quickApplications', list))
  const needWorkList = shallowRef<TodoTask[]>([])
  const workNum = ref(0)
  const headlineList = shallowRef<WorkDynamic[]>([])
  /** Nothing while they aren't known. */
  const counts = shallowRef<CaseCountSummary>()
  const socketData = shallowRef<SocketData>({})
  /** The whole workbench; officers who only try the app out see less of it. */
  const showForum = ref(false)

  let refreshing: ReturnType<typeof setTimeout> | undefined

  async function listTodo() {
    const reply = await processApi.todo({ title: '' })
    if (!ok(reply)) return
    needWorkList.value = reply.data.records
    workNum.value = reply.data.total
  }

  function received(message: unknown) {
    if (typeof message !== 'object' || !message) return
    socketData.value = message as SocketData
    // Messages often come in a row; one look at the tasks answers them all.
    refreshing ??= setTimeout(() => {
      refreshing = undefined
      listTodo()
    }, LIST_PAUSE)
  }

  async function loadUser() {
    user.value = (await refreshUser())?.user ?? user.value
  }

  const load = useLoads(() => {
    countUnread()
    return Promise.all([
      take(headlineApi.homePageList(), headlineList),
      take(quickApplicationApi.list(), appList),
      countYear(),
    ])
  })

  async function countYear() {
    const reply = await take(statisticsApi.oldVersionCaseCount({ year: new Date().getFullYear() }), counts)
    return ok(reply) ? reply : { ...reply, msg: '观象台数据查询失败' }
  }

  async function countUnread() {
    const reply = await mailMessageApi.messageUnreadAll()
    if (reply.data) socketData.value = reply.data
  }

  function readRole() {
    showForum.value = !hasRole('review_list')
    data.set('forumShow', showForum.value)
  }

  function refresh() {
    if (!isSignedIn()) return
    loadUser()
    listTodo()
    load()
  }

  if (isSignedIn() && user.value) {
    const socket = socketClient(socketAddress(user.value.id), received, refresh)
    onClose(socket.close)
    onSignOut(socket.close)
    onClose(() => clearTimeout(refreshing))
  }

  onShow(() => {
    closeCase()
    clearCurrentDocument()
    if (!isSignedIn()) return
    readRole()
    refreshDeviceInfo()
    refresh()
  })
  // The phone comes out of a pocket, perhaps hours later.
  onResume(refresh)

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
