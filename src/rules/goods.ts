/** Lists of places, facilities and things, and how documents name them. */

/** The `type` of a list of movable things. */
export const THINGS = 3

export const goodsKinds = [
  { type: 1, kind: '场所' },
  { type: 2, kind: '设施' },
  { type: THINGS, kind: '财物' },
]

export const goodsListName = (type: number | undefined) =>
  `${goodsKinds.find((one) => one.type === Number(type))?.kind ?? ''}清单`

interface Named {
  name: string
  num: string
}

export const goodsListTitle = ({ name, num }: Named) => `${name}(文书编号：${num})`

/** The titles of the lists that a document names. Without any, that of a list whose number is still to be filled in. */
export const goodsListTitles = (lists: Named[] | undefined) =>
  lists?.map(goodsListTitle).join('、') || '《场所清单》（文书编号：）'

/** What the lists hold, by their names: "设施/财物". Without any such list all kinds are named. */
export function goodsKindsIn(lists: Named[] = []) {
  const allKinds = goodsKinds.map(({ kind }) => kind)
  const listedKinds = allKinds.filter((kind) => lists.some(({ name }) => name.includes(kind)))
  return (listedKinds.length ? listedKinds : allKinds).join('/')
}
