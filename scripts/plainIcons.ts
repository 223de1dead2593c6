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

/** With one of these props an icon stays Vant's own widget, because a plain element can't draw them. */
const propsOfWidget = ['badge', 'dot', 'color', 'size']

/** "name" for both `name="…"` and `:name="…"`. */
const nameOf = (prop: Prop) => (prop.type === NodeTypes.ATTRIBUTE ? prop.name : prop.rawName?.slice(1))

/** Turns `name="cross"` into `class="van-icon van-icon-cross"`, followed by the classes that the icon already has. */
function fixedClass(name: AttributeNode, ownClass?: Prop): AttributeNode {
  const ownClasses = ownClass?.type === NodeTypes.ATTRIBUTE ? ` ${ownClass.value?.content}` : ''
  const content = `van-icon van-icon-${name.value!.content}${ownClasses}`
  return { ...name, name: 'class', value: { ...name.value!, content } }
}

/** Turns `:name="icon"` into `:class="'van-icon van-icon-' + (icon)"`. */
function boundClass({ exp, loc }: DirectiveNode): DirectiveNode {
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
 * Replaces Vant's icon widget by a plain `<i>` element when templates are compiled. The widget consists of two
 * components, and a dozen of them would slow a screen down as it opens.
 */
export const plainIcons: NodeTransform = (node) => {
  if (node.type !== NodeTypes.ELEMENT || node.tag !== 'van-icon') return
  const { props } = node
  const name = props.find((prop) => nameOf(prop) === 'name')
  const needsWidget = props.some((prop) => propsOfWidget.includes(nameOf(prop)!))
  if (!name || needsWidget) return
  if (name.type === NodeTypes.ATTRIBUTE) {
    const ownClass = props.find((prop) => nameOf(prop) === 'class' && prop.type === NodeTypes.ATTRIBUTE)
    const others = props.filter((prop) => prop !== name && prop !== ownClass)
    node.props = [...others, fixedClass(name, ownClass)]
  } else {
    node.props = props.map((prop) => (prop === name ? boundClass(name) : prop))
  }
  Object.assign(node, { tag: 'i', tagType: ElementTypes.ELEMENT })
}
