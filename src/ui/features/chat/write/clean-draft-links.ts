/**
 * The assistant marks in a draft where its words come from: "[3]", "[3][3]" and lines such as
 * "[3]: [3]". Marks that lead nowhere mean nothing to the reader of the draft. Whatever else stands in
 * brackets, such as "[name]" in a template, stays.
 */
export function cleanDraftLinks(markdown: string): string {
  const used = new Set<string>();
  const selfLabelled = new Set<string>();
  for (const [, text = '', label = ''] of markdown.matchAll(/\[([^[\]]*)\]\[([^[\]]+)\]/g)) {
    const key = label.toLowerCase();
    if (isMark(label) && text.trim().toLowerCase() === key) selfLabelled.add(key);
    else used.add(key);
  }
  for (const [, label = ''] of markdown.matchAll(/^\[([^[\]]+)\]:\s*<?(?:https?|mailto):/gim)) {
    // The definition of a link that leads somewhere.
    used.add(label.toLowerCase());
  }
  const lines = markdown.split('\n').filter((line) => {
    const [, label, other] = /^\[([^[\]]+)\]:\s*\[?([^[\]\s]+)\]?\s*$/.exec(line) ?? [];
    const isEmptyReference = label && label.toLowerCase() === other?.toLowerCase();
    return !(isEmptyReference && (selfLabelled.has(label.toLowerCase()) || isMark(label)));
  });
  return lines
    .join('\n')
    .replace(
      /(?:[ \t]|(?<![\p{L}\p{N}\])]))\[([^[\]]+)\](?:\[\1\])?(?![[(:])/giu,
      (reference, label: string) =>
        isMark(label) && !used.has(label.toLowerCase()) ? '' : reference,
    );
}

/** Numbers, as the assistant counts its sources. */
function isMark(label: string): boolean {
  return /^\d{1,3}$/.test(label);
}
