import { expect, it } from 'vitest'
import { gap } from '@/rules/sentence'
import { unprintableSigns } from './textLines'
import { makeOverprintPdf, makePdf, type Block } from './pdf'
import { drawSeal } from './pictures'
import { readPdf } from './readPdf'

it('the last page, with signatures or a remark, always has words of the record too, and no line is lost', async () => {
  const signatures: Block[] = [
    { gap: 12 },
    { label: '当事人签名：', date: '2026年3月1日' },
    { label: '见证人签名：' },
    { closing: ['青穗市农业农村局'], seal: drawSeal('青穗市农业农村局') },
  ]
  const remark: Block = { fields: [['备注', '-']] }
  const line = '货架上有过期农药。'.repeat(4)
  /** The same lines as a text, as a field and as rows of a table. */
  const bodies: ((count: number) => Block[])[] = [
    (count) => [{ text: Array(count).fill(line).join('\n') }],
    (count) => [{ fields: [['处理意见', Array(count).fill(line).join('\n')]] }],
    (count) => [{ columns: [{ title: '名称', width: 1 }], rows: Array<string[]>(count).fill([line]) }],
  ]
  for (const body of bodies)
    // With these numbers of lines, the signatures move down the first page and over to the second.
    for (let count = 14; count < 34; count++) {
      // Every other paper ends with a remark behind the signatures.
      const blocks = [...body(count), ...signatures, ...(count % 2 ? [remark] : [])]
      const { pages } = await readPdf(await makePdf({ title: '笔录', blocks }))
      expect(pages.at(-1)).toContain('货架上')
      expect(pages.join('').split('货架上').length - 1).toBe(4 * count)
    }
})

it('each page names its document at the foot, cut short where the page number needs the room', async () => {
  const long = { title: '审批表', foot: '案'.repeat(80), blocks: [{ text: '同意\n'.repeat(50) }] }
  const { pages } = await readPdf(await makePdf(long))
  expect(pages.map((page) => /案….*/.exec(page)?.[0])).toEqual(['案… 第 1 页 共 2 页', '案… 第 2 页 共 2 页'])
})

it('prints rare signs, and lists those that no font has', async () => {
  const { text } = await readPdf(await makePdf({ title: '名单', blocks: [{ text: '张䶮 Ⅱ优838 ☑' }] }))
  // The fonts have no ticked box, so a filled one is printed.
  expect(text).toContain('张䶮 Ⅱ优838 ■')
  expect(unprintableSigns('张䶮\n①👍\u200bP₂O₅\u2009')).toEqual(['👍'])
})

it('only the values are printed on a printed form, and those without room there follow on a page of their own', async () => {
  const form = (name: string, goods: string) => ({
    title: '通知书',
    blocks: [
      { text: ['当事人', gap('name', name), '的物品', gap('goods', goods), '已登记。'] },
      {
        columns: ['名称', '数量'].map((title) => ({ title, width: 1 })),
        rows: name ? [['农药', '2瓶']] : [],
      },
    ],
  })
  const long = '复合肥料'.repeat(30)
  const emptyForm = form('', '')
  const { pages } = await readPdf(await makeOverprintPdf(form('罗满仓', long), emptyForm))
  expect(pages).toEqual([
    '罗满仓 附页1另有附页 1 页',
    `通知书附页1. ${long}2. 名称：农药，数量：2瓶通知书附页 第 1 页 共 1 页`,
  ])
})
