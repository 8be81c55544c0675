import type { Nodes, Root } from 'mdast';

/** Cells of tables have no other way to a new line, nor figures to a power. Other tags are drawn as they are written. */
export function readTags(): (root: Root) => void {
  return readWithin;
}

function readWithin(node: Nodes): void {
  if (node.type === 'html' && /^<br\s*\/?>$/i.test(node.value)) {
    Object.assign(node, { type: 'break' });
  }
  if (!('children' in node)) return;
  const read: Nodes[] = [];
  /** Where tags stand that haven't found their end. */
  const begun = new Map<string, number>();
  for (const child of node.children) {
    const [, end = '', hName = ''] = /^<(\/?)(su[bp])>$/.exec(tagOf(child)) ?? [];
    const start = end && begun.get(hName);
    if (typeof start === 'number') {
      const [, ...children] = read.splice(start);
      read.push({ type: 'emphasis', data: { hName }, children } as Nodes);
      begun.clear();
    } else {
      if (hName && !end) begun.set(hName, read.length);
      read.push(child);
    }
  }
  Object.assign(node, { children: read });
  read.forEach(readWithin);
}

function tagOf(node: Nodes): string {
  return node.type === 'html' ? node.value.toLowerCase() : '';
}
