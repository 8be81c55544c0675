/**
 * Puts words into a text: "{{q}}" takes them all, "{{qParts.[1]}}" the second one. Words that look
 * like a place for others stay as they are typed.
 */
export function fillUrlTemplate(template: string, words: readonly string[]): string {
  return template.replace(/\{\{(.*?)\}\}/gs, (_, place: string) => {
    if (place === 'q') return words.join(' ');
    const [, number] = /^qParts\.\[(\d+)\]$/.exec(place) ?? [];
    if (number === undefined) {
      throw new Error('Parameters in URL template with no substitution provided');
    }
    const word = words[Number(number)];
    if (word === undefined) throw new Error('Invalid parameters in URL template');
    return word;
  });
}

/** The address for these words; empty when they don't suffice for it. */
export function applyUrlTemplate(template: string, words: readonly string[]): string {
  try {
    const url = new URL(template);
    // The parts of an address other than its parameters take a percent sign for the start of a code.
    const encoded = words.map((word) => word.replaceAll('%', '%25'));
    const fill = (part: string) => fillUrlTemplate(decodeURIComponent(part), encoded);
    const hostname = fill(url.hostname);
    url.hostname = hostname;
    // What can't be a host is ignored, and the address would lead to another one.
    if (url.hostname !== hostname.toLowerCase()) return '';
    url.pathname = fill(url.pathname);
    url.hash = fill(url.hash);
    for (const [name, value] of [...url.searchParams]) {
      url.searchParams.set(name, fillUrlTemplate(value, words));
    }
    return url.href;
  } catch {
    return '';
  }
}

/** How many words a template takes. */
export function countParameters(template: string): number {
  return 1 + Math.max(0, ...partsOf(template));
}

/** Which words a template takes one by one, by their places. */
export function partsOf(template: string): number[] {
  return Array.from(template.matchAll(/\{\{qParts\.\[(\d+)\]\}\}/g), ([, n]) => Number(n));
}
