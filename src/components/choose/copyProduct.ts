import { copyText } from '@/platform/clipboard'
import { productLine } from '@/rules/products'
import { choose } from '@/stack'
import { tip } from '@/utils/tipTool'
import type { ProductRecord } from './products'

/** Puts a product on the clipboard, as records write about it. */
export async function copyProduct(product: Partial<ProductRecord>, how?: { whole: boolean }) {
  const copied = await copyText(productLine(product, how))
  tip(copied ? '成功复制产品信息，请在输入框内长按粘贴' : '复制失败')
}

/** For the editors of records: the officer pastes the line where it belongs. */
export async function chooseProductToPaste() {
  const product = await choose('pages/invesEvidence/samplingForensics/proList', { pagetype: 6 })
  if (product) await copyProduct(product)
}
