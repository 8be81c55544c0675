import { $isLinkNode } from '@lexical/link';
import { $getSelection, $isRangeSelection, $isTextNode, type TextNode } from 'lexical';
import type { Format } from '#runtime/text/markdown/line-runs.ts';

/** Stand in the markdown where the selection begins and ends. Nobody types them. */
export const selectionSigns = ['\uE000', '\uE001'] as const;

/** Where the writer of markdown puts `selectionSigns`. */
export interface SelectionMarks {
  start: SelectionMark;
  end: SelectionMark;
  /** Of all that is selected: other formats end before the selection, and begin again in it. */
  formats: ReadonlySet<Format>;
  isWithinLink: boolean;
}

interface SelectionMark {
  node: TextNode;
  /** Letters of the node before it. */
  offset: number;
}

/** The selection with whole words. Undefined when no text is selected. */
export function $findSelectionMarks(formats: readonly Format[]): SelectionMarks | undefined {
  const selection = $getSelection();
  if (!$isRangeSelection(selection) || selection.isCollapsed()) return undefined;
  const points = selection.isBackward()
    ? [selection.focus, selection.anchor]
    : [selection.anchor, selection.focus];
  const parts = selection
    .getNodes()
    .filter($isTextNode)
    .map((node) => {
      const [from, to] = points.map((point) =>
        node.is(point.getNode()) ? point.offset : undefined,
      );
      return { node, from: from ?? 0, to: to ?? node.getTextContentSize() };
    })
    .filter(({ node, from, to }) => node.getTextContent().slice(from, to).trim());
  const [first, last] = [parts[0], parts.at(-1)];
  if (!first || !last) return undefined;
  const link = first.node.getParent();
  return {
    start: { node: first.node, offset: findWordStart(first.node.getTextContent(), first.from) },
    end: { node: last.node, offset: findWordEnd(last.node.getTextContent(), last.to) },
    formats: new Set(formats.filter((format) => parts.every(({ node }) => node.hasFormat(format)))),
    isWithinLink: $isLinkNode(link) && parts.every(({ node }) => link.is(node.getParent())),
  };
}

function findWordStart(text: string, from: number): number {
  const [spaces = ''] = /^\s*/.exec(text.slice(from)) ?? [];
  if (spaces || !/[\p{L}\p{N}]/u.test(text[from] ?? '')) return from + spaces.length;
  return text.slice(0, from).search(/[\p{L}\p{N}]*$/u);
}

function findWordEnd(text: string, to: number): number {
  const selected = text.slice(0, to);
  const [word = ''] = /[\p{L}\p{N}]$/u.test(selected)
    ? (/^[\p{L}\p{N}]*/u.exec(text.slice(to)) ?? [])
    : [];
  return selected.trimEnd().length + word.length;
}

/** What is selected of a draft, in markdown. */
export interface DraftSelection {
  /** The whole draft as its owner has it. */
  draft: string;
  before: string;
  selected: string;
  after: string;
}

/** Undefined when the signs aren't in the markdown, as in code. */
export function splitAtSelection(markdown: string): Omit<DraftSelection, 'draft'> | undefined {
  const [start, end] = selectionSigns.map((sign) => markdown.indexOf(sign)) as [number, number];
  if (start < 0 || end < start) return undefined;
  const parts = {
    before: markdown.slice(0, start),
    selected: markdown.slice(start + 1, end),
    after: markdown.slice(end + 1),
  };
  if (!parts.selected.includes('\n')) return parts;
  // The signs of an item that goes on in others belong to it, and rows mean something only as a whole.
  const line = parts.before.slice(parts.before.lastIndexOf('\n') + 1);
  const isRow = /(?:^|\n)\|/.test(line + parts.selected);
  const isItem = /^\s*(?:[-*+]|\d+\.|#{1,6}|>)\s+(?:\[[ x]\]\s+)?$/.test(line);
  if (!isRow && !isItem) return parts;
  const rest = isRow ? (/^.*/.exec(parts.after)?.[0] ?? '') : '';
  return {
    before: parts.before.slice(0, parts.before.length - line.length),
    selected: line + parts.selected + rest,
    after: parts.after.slice(rest.length),
  };
}
