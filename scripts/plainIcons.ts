import {
  createCompoundExpression,
  createSimpleExpression,
  ElementTypes,
  NodeTypes,
  type AttributeNode,
  type DirectiveNode,
  type ElementNode,
  type NodeTransform,
} from '@vue/compiler-core'

type Prop = ElementNode['props'][number]

/** What only Vant's own widget draws. */
const more = ['badge', 'dot', 'color', 'size']
const nameOf = (prop: Prop) => (prop.type === NodeTypes.ATTRIBUTE ? prop.name : prop.rawName?.slice(1))

function fixedLook(name: AttributeNode, own?: Prop): AttributeNode {
  const classes = own?.type === NodeTypes.ATTRIBUTE ? ` ${own.value?.content}` : ''
  const content = `van-icon van-icon-${name.value!.content}${classes}`
  return { ...name, name: 'class', value: { ...name.value!, content } }
}

function changingLook({ exp, loc }: DirectiveNode): DirectiveNode {
  return {
    type: NodeTypes.DIRECTIVE,
    name: 'bind',
    arg: createSimpleExpression('class', true, loc),
    exp: createCompoundExpression(["'van-icon van-icon-' + (", exp!, ')'], loc),
    modifiers: [],
    loc,
  }
}

/**
 * An icon is one plain element. Vant's widget for it is two components, and screens that open quickly have a
 * dozen of them.
 */
export const plainIcons: NodeTransform = (node) => {
  if (node.type !== NodeTypes.ELEMENT || node.tag !== 'van-icon') return
  const { props } = node
  const name = props.find((prop) => nameOf(prop) === 'name')
  if (!name || props.some((prop) => more.includes(nameOf(prop)!))) return
  const own = props.find((prop) => nameOf(prop) === 'class' && prop.type === NodeTypes.ATTRIBUTE)
  if (name.type === NodeTypes.ATTRIBUTE)
    node.props = [...props.filter((prop) => prop !== name && prop !== own), fixedLook(name, own)]
  else node.props = props.map((prop) => (prop === name ? changingLook(name) : prop))
  Object.assign(node, { tag: 'i', tagType: ElementTypes.ELEMENT })
}
