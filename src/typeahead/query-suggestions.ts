/** Slots that still load have no text, and nothing can be asked with it. */
export function isExcludedQuerySuggestion({ text }: { text: string }): boolean {
  return text.trim() === '';
}
