/**
 * The height in pixels that the text area needs for its whole text, taken from a second, invisible
 * one of the same look.
 */
export function measureTextHeight(
  textArea: HTMLTextAreaElement | null,
  measure: HTMLTextAreaElement | null,
): number | 'auto' {
  if (!textArea || !measure) return 'auto';
  const style = getComputedStyle(textArea);
  measure.style.width = style.width;

  measure.value = 'x';
  const oneLine = measure.scrollHeight;
  const text = textArea.value || textArea.placeholder || 'x';
  // An empty last line has no height of its own.
  measure.value = text.endsWith('\n') ? `${text} ` : text;
  const height = Math.max(measure.scrollHeight, oneLine);

  return style.boxSizing === 'border-box'
    ? height + pixels(style.borderTopWidth) + pixels(style.borderBottomWidth)
    : height - pixels(style.paddingTop) - pixels(style.paddingBottom);
}

function pixels(length: string): number {
  return Number.parseInt(length, 10) || 0;
}
