import { Printer } from '@capgo/capacitor-printer'
import { http } from '@/utils/http'
import { isPhone } from './device'
import { openDocument } from './files'
import { storeFile } from './phoneFiles'

async function printInBrowser(content: Blob) {
  const frame = document.createElement('iframe')
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0'
  frame.src = URL.createObjectURL(content)
  document.body.append(frame)
  await new Promise((loaded) => frame.addEventListener('load', loaded))
  frame.contentWindow!.print()
  // The frame must outlast the print preview, which doesn't say when it is done.
  setTimeout(() => {
    URL.revokeObjectURL(frame.src)
    frame.remove()
  }, 300_000)
}

/** Prints a PDF or a picture, which may also be given by its address; false if that fails. */
export async function print(fileOrAddress: Blob | string): Promise<boolean> {
  try {
    const content = typeof fileOrAddress === 'string' ? await http.fetchFile(fileOrAddress) : fileOrAddress
    if (!/^(application\/pdf|image\/(jpeg|png))$/.test(content.type)) return false
    if (isPhone) {
      const path = await storeFile(content, `print.${content.type.split('/')[1]}`)
      await Printer.printFile({ path, mimeType: content.type })
    } else if (content.type === 'application/pdf' && !navigator.pdfViewerEnabled) {
      // A browser that shows no PDF itself, as on phones, never loads one into a frame. Another app has to print it.
      return await openDocument(content, '打印.pdf')
    } else {
      await printInBrowser(content)
    }
    return true
  } catch {
    return false
  }
}
