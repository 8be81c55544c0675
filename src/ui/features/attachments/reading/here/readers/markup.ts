/*
 * Programs write the markup of office documents, never people: it has neither comments nor entities of
 * its own, and a document object model of a large table would take many times its size.
 */

export interface Element {
  attributes: Record<string, string>;
  content: string;
}

/** Only for elements that hold none of their own name. */
export function elementsOf(text: string | undefined, name: string): Element[] {
  const pattern = new RegExp(
    `<(?:\\w+:)?${name}(\\s[^>]*?)?(?:/>|>([\\s\\S]*?)</(?:\\w+:)?${name}>)`,
    'g',
  );
  return Array.from(text?.matchAll(pattern) ?? [], ([, attributes = '', content = '']) => ({
    attributes: Object.fromEntries(
      Array.from(attributes.matchAll(/([\w:]+)="([^"]*)"/g), ([, key = '', value = '']) => [
        key,
        decodeText(value),
      ]),
    ),
    content,
  }));
}

const entities: Readonly<Record<string, string>> = {
  lt: '<',
  gt: '>',
  amp: '&',
  quot: '"',
  apos: "'",
};

export function decodeText(text: string): string {
  return text.replace(/&(?:#x([\da-f]+)|#(\d+)|(\w+));/gi, (all, hexadecimal, decimal, name) => {
    if (name) return entities[name] ?? all;
    const code = hexadecimal ? Number.parseInt(hexadecimal, 16) : Number(decimal);
    return code <= 0x10ffff ? String.fromCodePoint(code) : '';
  });
}
