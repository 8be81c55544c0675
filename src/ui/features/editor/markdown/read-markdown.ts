import { $createLinkNode } from '@lexical/link';
import {
  $generateNodesFromMarkdownString,
  type TextMatchTransformer,
  type Transformer,
} from '@lexical/markdown';
import { $createTextNode, type LexicalNode } from 'lexical';
import { readLine } from '#runtime/text/markdown/read-line.ts';
import { $keepOwnNumbers } from '../lists/own-numbers.ts';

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
  const nodes = $generateNodesFromMarkdownString(markdown, [...blocks, wholeLines], keepsLines);
  $keepOwnNumbers(nodes);
  return nodes;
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
