import type { DocTextBox } from '../../queries/document-data.ts';

const texts = new WeakMap<DocTextBox, string>();

/**
 * The text of a box as somebody would write it. Files name the forms of letters that were drawn: "ﬁ", the
 * Arabic letters at the end of a word, radicals in place of Chinese signs. Its order is right already.
 */
export function readableText(box: DocTextBox): string {
  const known = texts.get(box);
  if (known !== undefined) return known;
  const text = box.t
    .replace(/[\u2e80-\u2fdf\uf900-\ufaff\ufb00-\ufdfb\ufe70-\ufefc]+/g, (drawn) =>
      drawn.normalize('NFKC'),
    )
    .replaceAll('\t', ' ');
  texts.set(box, text);
  return text;
}

const rightToLeft = /[\p{Script=Arabic}\p{Script=Hebrew}\p{Script=Syriac}\p{Script=Thaana}]/u;

/** By the first letter. */
export function isRightToLeft(text: string): boolean {
  const [first = ''] = /\p{L}/u.exec(text) ?? [];
  return rightToLeft.test(first);
}
