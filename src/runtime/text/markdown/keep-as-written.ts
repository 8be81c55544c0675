import type { List, Nodes, Parents, Root } from 'mdast';
import { isProduct } from './is-product.ts';
import { unspacedLetter } from './unspaced-letter.ts';

/**
 * For the parsed markdown of somebody who writes sums, code and numbers without minding what their signs would
 * mean: they stay what they are.
 */
export function keepAsWritten(): (root: Root, file: { toString(): string }) => void {
  return (root, file) => keepWithin(root, file.toString());
}

function keepWithin(node: Nodes, source: string): void {
  if (node.type === 'text') node.value = node.value.replaceAll(hiddenSpace, '');
  if (!('children' in node)) return;
  for (const child of node.children) keepWithin(child, source);
  if (node.type === 'list' && node.ordered) keepNumbers(node, source);
  for (let place = 0; place < node.children.length; place += 1) keepSigns(node, place, source);
}

function keepSigns(parent: Parents, place: number, source: string): void {
  const marked = parent.children[place];
  if (marked?.type !== 'emphasis' && marked?.type !== 'strong') return;
  const isBold = marked.type === 'strong';
  const [before, after] = [parent.children[place - 1], parent.children[place + 1]];
  const isFactor = isProduct(
    before?.type === 'text' ? before.value.slice(-1) : '',
    after?.type === 'text' ? after.value.slice(0, 1) : '',
    isBold,
  );
  const start = marked.position?.start.offset ?? 0;
  const written = source.slice(start, marked.position?.end.offset);
  const isName = written.startsWith('__') && nameOfCode.test(written.slice(2, -2));
  if (!isFactor && !isName) return;
  const sign = { type: 'text', value: (source[start] ?? '*').repeat(isBold ? 2 : 1) } as const;
  (parent.children as Nodes[]).splice(place, 1, sign, ...marked.children, sign);
}

/** What stands between two signs in "__init__". Whoever means bold words writes stars. */
export const nameOfCode = /^[a-z\d]+(?:_[a-z\d]+)*$/;

/** "2. Liability, 5. Fees" names clauses. Where numbers come twice, somebody wants them to be counted. */
function keepNumbers(list: List, source: string): void {
  const numbers = list.children.map(({ position }) =>
    Number.parseInt(source.slice(position?.start.offset), 10),
  );
  if (new Set(numbers).size < numbers.length) return;
  for (const [place, item] of list.children.entries()) {
    const value = numbers[place];
    if (value === (list.start ?? 1) + place) continue;
    item.data = { ...item.data, hProperties: { value: String(value) } };
  }
}

/**
 * Prepares markdown for a reader with `keepAsWritten`: paths keep their backslashes, and bold words are bold where
 * no space parts them from the next.
 */
export function prepareMarkdown(markdown: string): string {
  return partBoldWords(keepPaths(markdown));
}

/** A space to readers of markdown. */
const hiddenSpace = '\uFEFF';

/** Blocks of code, and code within a line, whose signs are neither escaped nor of another length. */
const code =
  /^ *(`{3,}|~{3,})[\s\S]*?(?:^ *\1|(?![\s\S]))|(?<=(?:^|[^\\`]|(?:^|[^\\])\\`)(?:\\\\)*)(`+)(?!`).*?(?<!`)\2(?!`)/
    .source;
const codeOrBold = new RegExp(
  `${code}|${/(?<![*\\])(\*\*(?![\s*])[^*\n]+(?<![\s\\])\*\*)(?!\*)/.source}`,
  'gm',
);

/** Markdown wants a space between a bracket with stars and the next letter. Japanese has none: "**売上（2025年）**は". */
function partBoldWords(markdown: string): string {
  if (!unspacedLetter.test(markdown)) return markdown;
  return markdown.replace(
    codeOrBold,
    (found, ...[, , bold, place]: [string, string, string, number]) => {
      if (!bold) return found;
      const isParted = (sign: string, letter: string) =>
        /[\p{P}\p{S}]/u.test(sign) && unspacedLetter.test(letter);
      const start = isParted(bold[2] ?? '', markdown[place - 1] ?? '') ? hiddenSpace : '';
      const end = isParted(bold.at(-3) ?? '', markdown[place + bold.length] ?? '')
        ? hiddenSpace
        : '';
      return start + bold + end;
    },
  );
}

/** Names of folders may have spaces. */
const path =
  /(?<![\w\\:])((?:[a-z]:|\\\\[\w.-]+)(?:\\[^\s\\`<>"|[\]]+(?: [\w().-]+){0,4}(?=\\)|\\[^\s\\`<>"|[\]]+)+)/;
const codeOrPath = new RegExp(`${code}|${path.source}`, 'gim');

/** Paths such as "C:\Users\.ssh" and "\\files\_old" keep all of their backslashes. */
export function keepPaths(markdown: string): string {
  if (!markdown.includes('\\')) return markdown;
  return markdown.replace(codeOrPath, (found, ...[, , isPath]: (string | undefined)[]) => {
    if (!isPath) return found;
    // What follows may end a format or a sentence.
    const [end = ''] = /(?<![*_~.,;:!?)])[*_~.,;:!?)]+$/.exec(found) ?? [];
    return found.slice(0, found.length - end.length).replace(/[!-/:-@[-`{-~]/g, '\\$&') + end;
  });
}
