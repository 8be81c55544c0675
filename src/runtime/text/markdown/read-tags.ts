import type { Nodes, Root } from 'mdast';

/**
 * Cells of tables have no other way to a new line, nor figures to a power. Other tags are drawn as they are written.
 *
 * @param names of tags that have a text between their beginning and their end.
 */
export function readTags(names: readonly string[] = ['sub', 'sup']): (root: Root) => void {
  return (root) => readWithin(root, new Set(names));
}

function readWithin(node: Nodes, names: ReadonlySet<string>): void {
  if (node.type === 'html' && /^<br\s*\/?>$/i.test(node.value)) {
    Object.assign(node, { type: 'break' });
  }
  if (!('children' in node)) return;
  const read: Nodes[] = [];
  /** Where tags stand that haven't found their end. */
  const begun = new Map<string, number>();
  for (const child of node.children) {
    const [, end = '', hName = ''] = /^<(\/?)([a-z]+)>$/.exec(tagOf(child)) ?? [];
    const start = end && begun.get(hName);
    if (typeof start === 'number') {
      const [, ...children] = read.splice(start);
      read.push({ type: 'emphasis', data: { hName }, children } as Nodes);
      for (const [name, place] of begun) if (place >= start) begun.delete(name);
    } else {
      if (names.has(hName) && !end) begun.set(hName, read.length);
      read.push(child);
    }
  }
  Object.assign(node, { children: read });
  for (const child of read) readWithin(child, names);
}

function tagOf(node: Nodes): string {
  return node.type === 'html' ? node.value.toLowerCase() : '';
}
