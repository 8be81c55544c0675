import { $createLinkNode } from '@lexical/link';
import {
  $generateNodesFromMarkdownString,
  type TextMatchTransformer,
  type Transformer,
} from '@lexical/markdown';
import { $createTextNode, type LexicalNode } from 'lexical';
import { readLine } from '#runtime/text/markdown/read-line.ts';
import { $keepOwnNumbers } from '../lists/own-numbers.ts';
import { followFence } from './split-blocks.ts';

/**
 * The nodes that a text in markdown stands for.
 *
 * @param keepsLines makes a paragraph of each line, be it empty.
 */
export function $readMarkdown(
  markdown: string,
  transformers: readonly Transformer[],
  keepsLines = false,
): LexicalNode[] {
  const blocks = transformers.filter(
    ({ type }) => type === 'element' || type === 'multiline-element',
  );
  const nodes = $generateNodesFromMarkdownString(
    toUsualSigns(markdown),
    [...blocks, wholeLines],
    keepsLines,
  );
  $keepOwnNumbers(nodes);
  return nodes;
}

/** Code between tildes and underlined headings, in the signs that the library knows. */
function toUsualSigns(markdown: string): string {
  if (!/^(?:[ \t]*~~~|=+[ \t]*$|-+[ \t]*$)/m.test(markdown)) return markdown;
  const longest = Math.max(2, ...(markdown.match(/`+/g) ?? []).map(({ length }) => length));
  const lines = markdown.split('\n');
  const read: string[] = [];
  let fence = '';
  for (const [place, line] of lines.entries()) {
    const before = fence;
    fence = followFence(before, line);
    const isEdge = (before || fence).startsWith('~') && before !== fence;
    // Code that never ends is none: its signs stay to be seen.
    const isCode =
      isEdge && (before || lines.slice(place + 1).some((end) => !followFence(fence, end)));
    if (isEdge && !isCode) fence = '';
    const [, level] = /^(?:(=+)|-+)[ \t]*$/.exec(line) ?? [];
    const isLine =
      !before && !fence && /^(?:=+|-+)[ \t]*$/.test(line) && isHeading(lines, place - 1);
    if (isCode) read.push(line.replace(/~{3,}/, '`'.repeat(longest + 1)));
    else if (isLine) read.push(`${level ? '#' : '##'} ${read.pop()?.trim()}`);
    else read.push(line);
  }
  return read.join('\n');
}

/** A paragraph of one line, which the next one underlines. */
function isHeading(lines: readonly string[], place: number): boolean {
  const isText = (line = '') =>
    line.trim() !== '' && !/^(?:\s*(?:[-*+>|#]|\d+[.)]\s)|\s{4}|\t)/.test(line);
  return isText(lines[place]) && !lines[place - 1]?.trim();
}

/** Reads what stands within a line by our own rules, which are those that we write it by. */
const wholeLines: TextMatchTransformer = {
  type: 'text-match',
  dependencies: [],
  // Nobody types it.
  regExp: /(?!)/,
  importRegExp: /^.+$/s,
  replace(node, [line]) {
    const nodes: LexicalNode[] = [];
    const runs = readLine(line);
    for (const [place, { text, formats, link }] of runs.entries()) {
      const part = $createTextNode(text);
      for (const format of formats) part.toggleFormat(format);
      const before = nodes.at(-1);
      if (!link) nodes.push(part);
      else if (runs[place - 1]?.link === link && before) {
        (before as ReturnType<typeof $createLinkNode>).append(part);
      } else {
        nodes.push($createLinkNode(link.url, { title: link.title ?? null }).append(part));
      }
    }
    for (const one of nodes) node.insertBefore(one);
    node.remove();
  },
};
