import { closeLayers, openPage, relaunch, topRoute } from '@/stack'
import type { LoginEnd } from '@/utils/http'
import { promptTypes } from '@/utils/promptTypes'
import { hideLoading, tip } from '@/utils/tipTool'
import { endSession } from './session'

export const LOGIN_PAGE = 'pages/login/oneclickLogin'

let prompting = false

function atLogin() {
  return !!topRoute()?.includes('pages/login/')
}

function toLogin() {
  if (!atLogin()) relaunch(LOGIN_PAGE)
}

function decoded(text: string) {
  try {
    return decodeURI(text)
  } catch {
    return text
  }
}

/** Ends the session when the back end has ended the login, and shows the officer a prompt or the login page. */
export function handleLoginEnd(how: LoginEnd, text: string) {
  endSession()
  if (how !== 'expired') {
    if (how === 'refused') tip(decoded(text))
    setTimeout(toLogin, 1000)
    return
  }
  if (prompting || atLogin()) return
  // Several requests are often refused at once; one prompt is enough.
  prompting = true
  hideLoading()
  setTimeout(() => {
    // Sheets and dialogs that are open would cover the prompt.
    closeLayers()
    const args = { modalTitle: text, type: promptTypes.signInAgain, showCancelButton: 1, action: 1 }
    const prompt = openPage('components/coverTabbar/index', args)
    if (prompt) prompt.on('closed', () => (prompting = false))
    else prompting = false
  }, 300)
}
