import { attributeOf, readOfficeMarkup } from '#runtime/text/office/office-markup.ts';

interface Relation {
  id: string;
  /** "header", "styles" or the like. */
  kind: string;
  path: string;
}

type Parts = Readonly<Record<string, Uint8Array>>;

/** Where the text of a Word file stands. It may be called "word/document2.xml" as well. */
export const findWordText = (parts: Parts) =>
  readRelations(parts, '').find(({ kind }) => kind === 'officeDocument')?.path ??
  'word/document.xml';

/** What a part of a file refers to. */
export function readRelations(parts: Parts, path: string): Relation[] {
  const [, folder = '', name = ''] = /^(.*\/)?(.*)$/.exec(path) ?? [];
  const markup = readOfficeMarkup(parts[`${folder}_rels/${name}.rels`]);
  return (markup.match(/<(?:\w+:)?Relationship\s[^>]*>/g) ?? []).map((tag) => {
    const target = attributeOf(tag, 'Target');
    return {
      id: attributeOf(tag, 'Id'),
      kind: attributeOf(tag, 'Type').replace(/.*\//, ''),
      path: target.startsWith('/') ? target.slice(1) : folder + target,
    };
  });
}
