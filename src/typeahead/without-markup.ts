/** A text of the search without the tags that mark the matching words in it. */
export function withoutMarkup(text: string): string {
  return text.replace(/<[^>]*>/g, '');
}
