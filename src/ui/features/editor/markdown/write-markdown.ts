import { $isAutoLinkNode, $isLinkNode, type LinkNode } from '@lexical/link';
import { $isListItemNode } from '@lexical/list';
import {
  $convertToMarkdownString,
  type TextMatchTransformer,
  type Transformer,
} from '@lexical/markdown';
import {
  $isElementNode,
  $isLineBreakNode,
  $isParagraphNode,
  $isTextNode,
  type ElementNode,
  type LexicalNode,
} from 'lexical';
import {
  type Format,
  formatTags,
  type Run,
  type RunLink,
} from '#runtime/text/markdown/line-runs.ts';
import { $findSelectionMarks, type SelectionMarks, selectionSigns } from './read-selection.ts';
import { escapeText, writeLine } from './write-line.ts';

/** The children of the node, each on lines of its own. */
export function $writeMarkdown(
  node: Pick<ElementNode, 'getChildren'>,
  transformers: Transformer[],
): string {
  // The library asks the node for nothing but its children.
  return $convertToMarkdownString([wholeLines, ...transformers], node as ElementNode, true);
}

/** The same with `selectionSigns` where the selection begins and ends. */
export function $writeWithSelection(
  node: Pick<ElementNode, 'getChildren'>,
  transformers: Transformer[],
): string {
  marks = $findSelectionMarks(formats);
  try {
    return $writeMarkdown(node, transformers);
  } finally {
    marks = undefined;
  }
}

/** The library hands over nothing else than nodes. */
let marks: SelectionMarks | undefined;
const nothing = /(?!)/;

/**
 * Writes texts, a whole line with its first node. The library would write node by node, and read some of that in
 * another way: formats before a space, or in a link.
 */
const wholeLines: TextMatchTransformer = {
  type: 'text-match',
  dependencies: [],
  // Nothing is read by it.
  regExp: nothing,
  export(node) {
    if (!isInLine(node)) return null;
    const before = node.getPreviousSibling();
    if (before && isInLine(before)) return '';
    const runs: Run[] = [];
    for (
      let next: LexicalNode | null = node;
      next && isInLine(next);
      next = next.getNextSibling()
    ) {
      runs.push(...$readRuns(next));
    }
    return writeLines(runs).replace($findStartSigns(node), '$1\\');
  },
};

function isInLine(node: LexicalNode): boolean {
  return !$isLineBreakNode(node) && !($isElementNode(node) && !node.isInline());
}

const formats: readonly Format[] = ['code', ...formatTags.map(([format]) => format)];

function $readRuns(node: LexicalNode, link?: RunLink): Run[] {
  if ($isLineBreakNode(node)) return [{ text: '\n', formats: new Set(), link }];
  if ($isElementNode(node)) {
    const inner = $isLinkNode(node) ? $readLink(node) : link;
    return node.getChildren().flatMap((child) => $readRuns(child, inner));
  }
  const own = $isTextNode(node) ? formats.filter((format) => node.hasFormat(format)) : [];
  const run = { text: node.getTextContent(), formats: new Set(own), link };
  return marks ? markSelection(node, run, marks) : [run];
}

function markSelection(
  node: LexicalNode,
  run: Run,
  { start, end, ...shared }: SelectionMarks,
): Run[] {
  const link = shared.isWithinLink ? run.link : undefined;
  const places = [start, end].flatMap((mark, index) =>
    node.is(mark.node) ? { offset: mark.offset, sign: selectionSigns[index] ?? '' } : [],
  );
  const runs: Run[] = [];
  let from = 0;
  for (const { offset, sign } of places) {
    runs.push({ ...run, text: run.text.slice(from, offset) });
    runs.push({ text: sign, formats: shared.formats, link });
    from = offset;
  }
  return [...runs, { ...run, text: run.text.slice(from) }];
}

/** Undefined for addresses that become links by themselves. */
function $readLink(node: LinkNode): RunLink | undefined {
  const text = node.getTextContent();
  if ($isAutoLinkNode(node) && (node.getIsUnlinked() || escapeText(text) === text))
    return undefined;
  const title = node.getTitle();
  return { url: node.getURL(), ...(title && { title }) };
}

/** A link may go on in a further line, which markdown doesn't know. */
function writeLines(runs: readonly Run[]): string {
  const lines: Run[][] = [[]];
  for (const run of runs) {
    if (run.text === '\n') lines.push([]);
    else lines.at(-1)?.push(run);
  }
  return lines.map(writeLine).join('\n');
}

/**
 * What would be read as more than a text where the node stands. At the start of a line, signs of lists begin a
 * list: the user may have taken one back by a step.
 */
function $findStartSigns(node: LexicalNode): RegExp {
  const before = node.getPreviousSibling();
  if (before) return $isLineBreakNode(before) ? blockSigns : nothing;
  const block = node.getParent();
  if ($isListItemNode(block)) return boxSigns;
  return $isParagraphNode(block) ? blockSigns : nothing;
}

/** Signs of lists, boxes, headings, quotes, tables and lines between parts; of numbers, the sign behind them. */
const blockSigns =
  /^(\s*(?:\d+(?=[.)]\s))?)(?=[-+.)]\s|\[[\sx]?\]\s|#{1,6}\s|>|-{3,}\s*$|\|.+\|\s?$)/i;
const boxSigns = /^(\s*)(?=\[[\sx]?\]\s)/i;
