import type { PaperAnswer } from '@/api/case/documentApi'
import { ok, type Envelope } from '@/api/operation'
import { print } from '@/platform/printer'
import { showDocument } from '@/services/showDocument'
import { onBarButton } from '@/stack'
import { http, trustGeneratedFile } from '@/utils/http'
import { tip, withLoading } from '@/utils/tipTool'

export type MakePaper = () => Promise<Envelope & { data?: PaperAnswer }>

/** Where a paper lies that the back end has just made; empty when it made none after all. */
export function paperPath(made: PaperAnswer | undefined) {
  const path = (typeof made === 'object' ? made.viewPath : made) ?? ''
  if (path) trustGeneratedFile(path)
  return path
}

const PDF = 'application/pdf'

/** Back ends make papers as PDF or for Word. */
export const paperName = (paper: Blob, title: string) => title + (paper.type === PDF ? '.pdf' : '.docx')
const show = (paper: Blob, title: string) => showDocument(paper, paperName(paper, title))

interface Output {
  /** Of the file, without its ending. */
  name: string
  /** Has the document made, for the screen or for the printer. */
  make: (format: 'screen' | 'printer') => ReturnType<MakePaper>
  /** The same for the unit's printed forms. */
  overprint?: MakePaper
  /** The file, where the page shows it already. */
  shown?: () => Blob | undefined
}

/** What a document's title bar does with its paper; gives the names of the buttons. */
export function usePaperOutput({ name, make, overprint, shown }: Output) {
  async function fetched(make: MakePaper, failure: string) {
    const reply = await make()
    const path = ok(reply) && paperPath(reply.data)
    if (path) return http.fetchFile(path).catch(() => void tip(failure))
    tip((!ok(reply) && reply.msg) || failure)
  }

  const printing = () =>
    withLoading(async () => {
      const paper = await fetched(() => make('printer'), '预览失败')
      if (!paper) return
      // Only an app that can read it can print it.
      if (paper.type !== PDF) await show(paper, name)
      else if (!(await print(paper))) tip('打印失败')
    })

  const open = (make: MakePaper, title: string) =>
    withLoading(async () => {
      const paper = await fetched(make, '下载失败')
      if (paper) await show(paper, title)
    })

  function download() {
    if (!shown) return open(() => make('screen'), name)
    const file = shown()
    return file ? show(file, name) : tip('下载失败')
  }

  const taps: Record<string, () => unknown> = {
    // A name of its own, or the one file would take the other's place.
    ...(overprint && { 套打: () => open(overprint, `${name}（套打）`) }),
    打印: printing,
    下载: download,
  }
  onBarButton((text) => taps[text]?.())
  return Object.keys(taps)
}
