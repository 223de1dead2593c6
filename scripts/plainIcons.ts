import { ElementTypes, NodeTypes, type AttributeNode, type NodeTransform } from '@vue/compiler-core'

/** What only Vant's own widget draws. */
const more = ['badge', 'dot', 'color', 'size']

/**
 * An icon is one plain element. Vant's widget for it is two components, and screens that open quickly have a
 * dozen of them.
 */
export const plainIcons: NodeTransform = (node) => {
  if (node.type !== NodeTypes.ELEMENT || node.tag !== 'van-icon') return
  const attributes = node.props.filter((prop): prop is AttributeNode => prop.type === NodeTypes.ATTRIBUTE)
  const name = attributes.find((prop) => prop.name === 'name')
  const asked = node.props.map((prop) =>
    prop.type === NodeTypes.ATTRIBUTE ? prop.name : prop.rawName?.slice(1),
  )
  if (!name?.value || more.some((one) => asked.includes(one))) return
  const own = attributes.find((prop) => prop.name === 'class')
  const classes = `van-icon van-icon-${name.value.content} ${own?.value?.content ?? ''}`.trim()
  node.props = node.props.filter((prop) => prop !== own && prop !== name)
  node.props.push({ ...name, name: 'class', value: { ...name.value, content: classes } })
  Object.assign(node, { tag: 'i', tagType: ElementTypes.ELEMENT })
}
