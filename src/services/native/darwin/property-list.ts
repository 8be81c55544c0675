/*
 * Turns a property list into plain values. The file is read as text, or converted by plutil when
 * it is binary, and then cut into tags that a small recursive reader walks through. The reader's
 * functions share one position in the list of tags, so each must leave it just behind the value
 * that it has read.
 */
import { execFile } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { decodeReferences } from '#runtime/text/decode-references.ts';
import type { MacTools } from './mac-tools.ts';

export type PropertyValue =
  string | number | boolean | readonly PropertyValue[] | { readonly [key: string]: PropertyValue };

/** Reads a property list. Those in binary form the system turns into text first. */
export async function readPropertyList(
  path: string,
  { plutil }: Pick<MacTools, 'plutil'>,
): Promise<PropertyValue> {
  const content = await readFile(path, 'utf8');
  // The mark of the binary form is plain ASCII and survives decoding as UTF-8, though the rest may
  // not. That is why plutil gets the path and not this content.
  if (!content.startsWith('bplist')) return parsePropertyList(content);
  const args = ['-convert', 'xml1', '-o', '-', '--', path];
  const { stdout } = await promisify(execFile)(plutil, args, { maxBuffer: 50_000_000 });
  return parsePropertyList(stdout);
}

/** Fails for what is no property list. */
export function parsePropertyList(xml: string): PropertyValue {
  const body = xml.replace(/<!--[\s\S]*?-->/g, '');
  // Each token is a tag with the text that follows it, up to the next tag. The XML declaration and
  // the DOCTYPE don't match, as no word follows their "<" directly.
  const tokens = [...body.matchAll(/<(\/?)(\w+)[^<>]*?(\/?)>([^<]*)/g)].filter(
    ([, , name]) => name !== 'plist',
  );
  let position = 0;
  const read = (): PropertyValue => {
    const [, closing, name, empty, text = ''] = tokens[position++] ?? [];
    if (closing || !name) throw new Error('Not a property list');
    if (name === 'dict' || name === 'array') {
      const items = empty ? [] : readItems(name);
      return name === 'array' ? items : toRecord(items);
    }
    if (name === 'true' || name === 'false') {
      if (!empty) position++;
      return name === 'true';
    }
    // An element that isn't empty has a closing tag as its own token, which is skipped here.
    if (!empty) position++;
    return name === 'integer' || name === 'real' ? Number(text) : decodeReferences(text);
  };
  const readItems = (container: string): PropertyValue[] => {
    const items: PropertyValue[] = [];
    // When the tokens run out before the closing tag, read throws, and that ends the loop.
    while (tokens[position]?.[1] !== '/' || tokens[position]?.[2] !== container) items.push(read());
    position++;
    return items;
  };
  return read();
}

/** Keys and values take turns. */
function toRecord(items: readonly PropertyValue[]): { [key: string]: PropertyValue } {
  const entries: [string, PropertyValue][] = [];
  // A last key without a value is dropped: the items a, 1, b give just { a: 1 }.
  for (let index = 0; index + 1 < items.length; index += 2) {
    entries.push([String(items[index]), items[index + 1] ?? '']);
  }
  return Object.fromEntries(entries);
}
