/*
 * Puts stars back as text where markdown took them for emphasis between figures. The tree is
 * changed in place, children before their parent. A mark goes only if the text before it ends in a
 * digit and the text after it starts with a word character.
 */
import type { Nodes, Parents, PhrasingContent, Root } from 'mdast';

const signs: Partial<Record<Nodes['type'], string>> = { emphasis: '*', strong: '**' };

/** "30*12*5" is a product, not a slanted twelve between two other figures, and "2**3 + 2**4" has two powers. */
export function keepProducts(): (root: Root) => void {
  return keepWithin;
}

function keepWithin(node: Nodes): void {
  if (!('children' in node)) return;
  node.children.forEach(keepWithin);
  // The length is read anew each time, since a splice makes three nodes five: "30", "*", "12",
  // "*", "5".
  for (let place = 1; place < node.children.length; place += 1) keepFactors(node, place);
}

function keepFactors(parent: Parents, place: number): void {
  const [before, marked, after] = parent.children.slice(place - 1, place + 2);
  const value = marked && signs[marked.type];
  if (!value || !('children' in marked)) return;
  if (before?.type !== 'text' || !/\d$/.test(before.value)) return;
  if (after?.type !== 'text' || !/^\w/.test(after.value)) return;
  const sign: PhrasingContent = { type: 'text', value };
  (parent.children as Nodes[]).splice(place, 1, sign, ...marked.children, sign);
}
