import { closeLayers, openPage, relaunch, topRoute } from '@/stack'
import type { LoginEnd } from '@/utils/http'
import { promptActions, promptTypes } from '@/utils/promptTypes'
import { hideLoading, tip } from '@/utils/tipTool'
import { endSession } from './session'

export const LOGIN_PAGE = 'pages/login/oneclickLogin'

let isPromptOpen = false

function isAtLogin() {
  return !!topRoute()?.includes('pages/login/')
}

function openLogin() {
  if (!isAtLogin()) relaunch(LOGIN_PAGE)
}

/** The back end encodes the message of a refused login like an address. */
function decoded(text: string) {
  try {
    return decodeURI(text)
  } catch {
    return text
  }
}

/**
 * Ends the session. After "expired" (HTTP 401 or 408), a prompt with the text leads to the login page. After "refused"
 * (HTTP 402) and "gone" (an answer with an empty code) that page opens by itself, a second later, so that the message
 * of a refusal can be read.
 */
export function handleLoginEnd(how: LoginEnd, text: string) {
  endSession()
  if (how !== 'expired') {
    if (how === 'refused') tip(decoded(text))
    setTimeout(openLogin, 1000)
    return
  }
  // Screens that are still open go on asking, now without a login, and are refused, too. One prompt is enough.
  if (isPromptOpen || isAtLogin()) return
  isPromptOpen = true
  hideLoading()
  // The screens whose requests were refused react first, so that the prompt lies over whatever they open.
  setTimeout(() => {
    // Questions, choices and cameras lie over all pages, and would cover the prompt.
    closeLayers()
    const prompt = openPage('components/coverTabbar/index', {
      type: promptTypes.signInAgain,
      modalTitle: text,
      // In spite of its name, 1 hides the cancel button.
      showCancelButton: 1,
      action: promptActions.signInAgain,
    })
    if (prompt) prompt.on('closed', () => (isPromptOpen = false))
    else isPromptOpen = false
  }, 300)
}
