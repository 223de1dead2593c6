import type { PaperAnswer } from '@/api/case/documentApi'
import { ok, type Envelope } from '@/api/operation'
import { print } from '@/platform/printer'
import { tipFailure } from '@/services/operations'
import { showDocument } from '@/services/showDocument'
import { onBarButton } from '@/stack'
import { http, trustGeneratedFile } from '@/utils/http'
import { tip, withLoading } from '@/utils/tipTool'

/**
 * The `format` by which the back end learns whether a paper is for the screen or for the printer. For the screen, a
 * document of a case has another one, which its kind names (`screenFormat`).
 */
export const paperFormats = { screen: 1, printer: 2 }

export type MakePaper = () => Promise<Envelope & { data?: PaperAnswer }>

/** The address of a paper that the back end has just made; empty if it made none after all. */
export function paperPath(made: PaperAnswer | undefined) {
  // Some operations answer the address alone, others a record with it.
  const path = (typeof made === 'object' ? made.viewPath : made) ?? ''
  // Without this, the paper would be fetched without the officer's login.
  if (path) trustGeneratedFile(path)
  return path
}

const PDF = 'application/pdf'

/** Back ends make papers as PDF or for Word. */
export const paperName = (paper: Blob, title: string) => title + (paper.type === PDF ? '.pdf' : '.docx')
const show = (paper: Blob, title: string) => showDocument(paper, paperName(paper, title))

interface Output {
  /** The name of the file, without its ending. */
  name: string
  make: (format: 'screen' | 'printer') => ReturnType<MakePaper>
  /** Lets the back end make only the words, to be printed on the unit's printed form. */
  overprint?: MakePaper
  /** The file, where the page shows it already. */
  shown?: () => Blob | undefined
}

/** Prints and downloads a document by buttons of its title bar. Answers the names of the buttons. */
export function usePaperOutput({ name, make, overprint, shown }: Output) {
  /** The new paper; undefined if it can't be had, which the officer is told. */
  async function fetchPaper(makePaper: MakePaper, failure: string) {
    const reply = await makePaper()
    if (!ok(reply)) return void tipFailure(reply, failure)
    const path = paperPath(reply.data)
    if (!path) return void tip(failure)
    return http.fetchFile(path).catch(() => void tip(failure))
  }

  const printPaper = () =>
    withLoading(async () => {
      const paper = await fetchPaper(() => make('printer'), '预览失败')
      if (!paper) return
      // A paper for Word can only be printed by an app that can read it.
      if (paper.type !== PDF) await show(paper, name)
      else if (!(await print(paper))) tip('打印失败')
    })

  /** Lets the back end make a paper, and opens it in another app. */
  const makeAndShow = (makePaper: MakePaper, title: string) =>
    withLoading(async () => {
      const paper = await fetchPaper(makePaper, '下载失败')
      if (paper) await show(paper, title)
    })

  function download() {
    if (!shown) return makeAndShow(() => make('screen'), name)
    const file = shown()
    return file ? show(file, name) : tip('下载失败')
  }

  const buttonActions: Record<string, () => unknown> = {
    // The file has a name of its own: with the usual one it would replace the downloaded paper.
    ...(overprint && { 套打: () => makeAndShow(overprint, `${name}（套打）`) }),
    打印: printPaper,
    下载: download,
  }
  onBarButton((text) => buttonActions[text]?.())
  return Object.keys(buttonActions)
}
