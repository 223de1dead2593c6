import { ref, shallowRef, watch } from 'vue'
import { mailMessageApi, type SocketData } from '@/api/mailMessage'
import { ok } from '@/api/operation'
import { processApi, type TodoTask } from '@/api/workflow'
import { quickApplicationApi, type QuickApplicationApp } from '@/api/quickApplication'
import { headlineApi, type WorkDynamic } from '@/api/headline'
import { statisticsApi, type CaseCountSummary } from '@/api/statistics'
import { storeDeviceInfoAndVersionNotice } from '@/services/device'
import { loadInto, useLoads } from '@/components/useLoads'
import { forgetOpenCase, clearCurrentDocument } from '@/services/openCase'
import { currentUser, hasRole, isSignedIn, onSignOut, refreshUser } from '@/services/session'
import { socketClient } from '@/services/socketClient'
import { onClose, onResume, onShow } from '@/stack'
import { domain, socketUrl } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

const { data } = storageTool

/** So many milliseconds after a message the tasks are loaded again. */
const TASKS_DELAY = 1500

function socketAddress(userId: string) {
  const query = new URLSearchParams({ token: data.get<string>('token') ?? '', domain })
  return `${socketUrl}/system-server/msgRemindWebSocket/app/${userId}?${query}`
}

/**
 * All that the workbench shows. It is loaded each time the page comes to the front; a socket brings new counts of
 * unread messages.
 */
export function useWorkbench() {
  const user = shallowRef(currentUser())
  /**
   * The officer's applications. The page opens with those of last time: if they came later, they would push other
   * buttons away under his finger.
   */
  const appList = shallowRef(data.get<QuickApplicationApp[]>('quickApplications') ?? [])
  watch(appList, (list) => data.set('quickApplications', list))
  const needWorkList = shallowRef<TodoTask[]>([])
  const workNum = ref(0)
  const headlineList = shallowRef<WorkDynamic[]>([])
  /** The parties that the unit looks after, and this year's cases in its area; undefined until they come. */
  const counts = shallowRef<CaseCountSummary>()
  /** How many messages of each kind the officer hasn't read. */
  const socketData = shallowRef<SocketData>({})
  /** Officers who only try the app out ("review_list") see less of the workbench. */
  const showsEverything = ref(false)

  let tasksTimer: ReturnType<typeof setTimeout> | undefined

  async function loadTasks() {
    const reply = await processApi.todo({ title: '' })
    if (!ok(reply)) return
    needWorkList.value = reply.data.records
    workNum.value = reply.data.total
  }

  function onMessage(message: unknown) {
    if (typeof message !== 'object' || !message) return
    socketData.value = message as SocketData
    // A message may mean a new task. Several often come in a row, so the tasks are loaded once for all of them.
    tasksTimer ??= setTimeout(() => {
      tasksTimer = undefined
      loadTasks()
    }, TASKS_DELAY)
  }

  async function loadUser() {
    user.value = (await refreshUser())?.user ?? user.value
  }

  const load = useLoads(() => {
    // A failure of these counts isn't shown, because the socket brings them, too.
    loadUnreadCounts()
    return Promise.all([
      loadInto(headlineList, headlineApi.homePageList()),
      loadInto(appList, quickApplicationApi.list()),
      loadYearCounts(),
    ])
  })

  async function loadYearCounts() {
    const year = new Date().getFullYear()
    const reply = await loadInto(counts, statisticsApi.oldVersionCaseCount({ year }))
    return ok(reply) ? reply : { ...reply, msg: '观象台数据查询失败' }
  }

  async function loadUnreadCounts() {
    const reply = await mailMessageApi.messageUnreadAll()
    if (reply.data) socketData.value = reply.data
  }

  function updateShowsEverything() {
    showsEverything.value = !hasRole('review_list')
    // By `forumShow` the forum's tab decides whether it shows the forum or only headlines.
    data.set('forumShow', showsEverything.value)
  }

  function refresh() {
    if (!isSignedIn()) return
    loadUser()
    loadTasks()
    load()
  }

  if (isSignedIn() && user.value) {
    // After a break in the connection messages may be missing, so everything is loaded again by `refresh`.
    const socket = socketClient(socketAddress(user.value.id), onMessage, refresh)
    onClose(socket.close)
    onSignOut(socket.close)
    onClose(() => clearTimeout(tasksTimer))
  }

  onShow(() => {
    // Whoever is back at the workbench has left his case and its documents.
    forgetOpenCase()
    clearCurrentDocument()
    if (!isSignedIn()) return
    updateShowsEverything()
    // Kept on the phone: requests name the device, and a login page may have to tell of the app's great revision.
    storeDeviceInfoAndVersionNotice()
    refresh()
  })
  // The app may have been in the background for hours.
  onResume(refresh)

  return {
    user,
    appList,
    needWorkList,
    workNum,
    headlineList,
    counts,
    socketData,
    showsEverything,
  }
}
