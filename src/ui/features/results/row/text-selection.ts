/** Whether the user has selected text that begins or ends in the element. */
export function hasSelectionIn(element: Element | null): boolean {
  const selection = window.getSelection();
  if (!element || !selection || selection.isCollapsed) return false;
  return element.contains(selection.anchorNode) || element.contains(selection.focusNode);
}
