import type { Nodes, Root } from 'mdast';

/** Cells of tables have no other way to a new line. Other tags are drawn as they are written. */
export function breakLines(): (root: Root) => void {
  return breakWithin;
}

function breakWithin(node: Nodes): void {
  if (node.type === 'html' && /^<br\s*\/?>$/i.test(node.value)) {
    Object.assign(node, { type: 'break' });
  }
  if ('children' in node) node.children.forEach(breakWithin);
}
