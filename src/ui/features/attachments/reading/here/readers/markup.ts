/*
 * Programs write the markup of office documents, never people: it has neither comments nor entities of
 * its own, and a document object model of a large table would take many times its size.
 */

import { decodeReferences } from '#runtime/text/decode-references.ts';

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
        decodeReferences(value),
      ]),
    ),
    content,
  }));
}
