export type TextSegment =
  { type: 'text'; text: string } | { type: 'email' | 'link'; text: string; href: string };

/** Without a scheme or "www.", only names with one of these endings are addresses: "report.pdf" is none. */
const domains =
  'com|org|net|edu|gov|io|dev|app|ai|info|eu|uk|de|fr|it|es|nl|ch|at|jp|br|ca|au|example';
const emailAddress = /^[^\s@]+@(?:[\w-]+\.)+[a-z]{2,}$/i;
const webAddress = new RegExp(
  `^(?:https?://\\S+\\.\\S+|www\\.(?:[\\w-]+\\.)+[a-z]{2,}(?:[/?#:]\\S*)?|(?:[\\w-]+\\.)+(?:${domains})(?:[/?#:]\\S*)?)$`,
  'i',
);

/** Finds the addresses in a text. */
export function tokenizeLinks(text: string): TextSegment[] {
  const segments: TextSegment[] = [];
  const addText = (plain: string) => {
    const last = segments.at(-1);
    if (last?.type === 'text') last.text += plain;
    else if (plain) segments.push({ type: 'text', text: plain });
  };
  for (const piece of text.split(/(\s+)/)) {
    // Signs around an address belong to the sentence.
    const [, before = '', address = '', after = ''] =
      /^([([{<"'“„«]*)(.*?)([.,;:!?)\]}>"'”»]*)$/s.exec(piece) ?? [];
    const isEmail = emailAddress.test(address);
    if (!isEmail && !webAddress.test(address)) {
      addText(piece);
      continue;
    }
    addText(before);
    const href = isEmail ? `mailto:${address}` : ensureHttpScheme(address);
    segments.push({ type: isEmail ? 'email' : 'link', text: address, href });
    addText(after);
  }
  return segments;
}

/** "example.com/a" and "example.com:80" become addresses. What has a scheme keeps it. */
export function ensureHttpScheme(address: string): string {
  return /^[a-z][a-z\d+-]*:(?!\d)/i.test(address) ? address : `http://${address}`;
}
