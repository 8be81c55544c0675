/** Selects from the first letters to the last ones, as a drag of the mouse does. */
export function selectText(root: Element, first: string, last: string): void {
  const range = new Range();
  const [start, end] = [findText(root, first), findText(root, last)];
  range.setStart(start.node, start.place);
  range.setEnd(end.node, end.place + last.length);
  getSelection()?.removeAllRanges();
  getSelection()?.addRange(range);
  // The browser would tell the editor a little later.
  document.dispatchEvent(new Event('selectionchange'));
}

/** Where the text stands last. */
function findText(root: Element, text: string): { node: Node; place: number } {
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  const found: { node: Node; place: number }[] = [];
  while (walker.nextNode()) {
    const { currentNode: node } = walker;
    const place = node.nodeValue?.lastIndexOf(text) ?? -1;
    if (place >= 0) found.push({ node, place });
  }
  const last = found.at(-1);
  if (!last) throw new Error(`"${text}" isn’t there`);
  return last;
}
