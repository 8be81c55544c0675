/** Quotes and lists within each other that anybody could still read. Thousands would end the page. */
const deepest = 16;

const marks = String.raw`(?:[ \t]{0,3}(?:>|[-*+](?=[ \t])|\d{1,9}[.)](?=[ \t])))`;
const beginning = new RegExp(`^([ \t]*${marks}{${deepest}})${marks}+`, 'gm');

/** Leaves out what opens further levels; the words stay. */
export function limitNesting(text: string): string {
  return text.replace(beginning, '$1');
}
