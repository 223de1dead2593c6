import { copyText } from '@/platform/clipboard'
import { productLine } from '@/rules/products'
import { choose } from '@/stack'
import { tip } from '@/utils/tipTool'
import type { ProductRecord } from './products'

/**
 * Puts a product's data on the clipboard, worded as documents name a product. Usually an empty brand or batch is left
 * out; `whole` keeps their labels.
 */
export async function copyProduct(product: Partial<ProductRecord>, how?: { whole: boolean }) {
  const copied = await copyText(productLine(product, how))
  tip(copied ? '成功复制产品信息，请在输入框内长按粘贴' : '复制失败')
}

/** The `pagetype` by which the list of the case's products lets the officer choose one. */
const CHOOSE_OF_CASE = 6

/** For pages with a long text: the officer chooses a product, then pastes its data where he wants them. */
export async function chooseProductToPaste() {
  const product = await choose('pages/invesEvidence/samplingForensics/proList', {
    pagetype: CHOOSE_OF_CASE,
  })
  if (product) await copyProduct(product)
}
