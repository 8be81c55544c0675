/**
 * Moves the caret to the line of the text above or below its own. False when there is none, or when the
 * field has one line only.
 */
export function moveBetweenLines(
  field: Element | null,
  direction: 'backward' | 'forward',
): boolean {
  if (!(field instanceof HTMLTextAreaElement) || !hasLines(field)) return false;
  const { selectionStart, selectionEnd } = field;
  getSelection()?.modify('move', direction, 'line');
  return field.selectionStart !== selectionStart || field.selectionEnd !== selectionEnd;
}

function hasLines(area: HTMLTextAreaElement): boolean {
  const { lineHeight, paddingTop, paddingBottom } = getComputedStyle(area);
  const textHeight =
    area.scrollHeight - Number.parseFloat(paddingTop) - Number.parseFloat(paddingBottom);
  return textHeight > 1.5 * Number.parseFloat(lineHeight);
}
