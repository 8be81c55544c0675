import { $isListNode } from '@lexical/list';
import type { Transformer } from '@lexical/markdown';
import { $isTableNode } from '@lexical/table';
import {
  $createParagraphNode,
  $getNodeByKey,
  $getRoot,
  $getSelection,
  type LexicalNode,
  type NodeKey,
} from 'lexical';
import { mergeLines } from '#runtime/text/merge-lines.ts';
import { runAside } from '../markdown-editor/run-aside.ts';
import { keepWriting } from './keep-writing.ts';
import { $getSource, $readWithSource } from './kept-source.ts';
import { $readMarkdown } from './read-markdown.ts';
import { type DraftSelection, selectionSigns, splitAtSelection } from './read-selection.ts';
import { splitBlocks } from './split-blocks.ts';
import { $writeMarkdown, $writeWithSelection } from './write-markdown.ts';

interface Block {
  /** The markdown that the block was read from, or was last written as. */
  source: string;
  markdown: string;
  /** The same in our own writing, once somebody has asked for it. */
  written?: string;
  keys: readonly NodeKey[];
}

/**
 * The document of an editor as markdown. A draft can be long and grows word by word, so only those blocks
 * are read and written anew that have changed. The others keep their markdown as somebody wrote it.
 */
export class MarkdownDocument {
  readonly #transformers: Transformer[];
  readonly #keepsTables: boolean;
  readonly #changedKeys = new Set<NodeKey>();
  #blocks: readonly Block[] = [];

  /** @param keepsTables whether tables, too, stay as somebody wrote them until they are edited. */
  constructor(transformers: Transformer[], keepsTables = false) {
    this.#transformers = transformers;
    this.#keepsTables = keepsTables;
  }

  /** Call it after each change that `$write` hasn't made. */
  forget(changedKeys: Iterable<NodeKey>): void {
    for (const key of changedKeys) this.#changedKeys.add(key);
  }

  /** Gives the markdown. Empty paragraphs have no place in it, unless they part numbers that begin anew. */
  $read(): string {
    const parts = this.$readParts();
    const isNumbered = (part = '') => /^\d+\. /.test(part);
    return parts
      .filter((part, place) => part.trim() || isNumbered(parts[place + 1]))
      .flatMap((part, place, rest) => {
        if (part.trim()) return part;
        return isNumbered(rest[place - 1]) ? blankLine : [];
      })
      .join('\n\n');
  }

  /** Gives the markdown of each block, also of empty paragraphs. */
  $readParts(): readonly string[] {
    this.#blocks = this.#$findBlocks();
    this.#changedKeys.clear();
    return this.#blocks.map(({ markdown }) => markdown);
  }

  /** What is selected, with its place. Of code, it is the whole block. */
  $readSelection(): DraftSelection | undefined {
    const selected = new Set(
      $getSelection()
        ?.getNodes()
        .map((node) => (node.getParents().at(-2) ?? node).getKey()),
    );
    const draft = this.$read();
    const blocks = this.#blocks.filter(({ markdown }) => markdown.trim());
    const start = blocks.findIndex(({ keys }) => keys.some((key) => selected.has(key)));
    const end = blocks.findLastIndex(({ keys }) => keys.some((key) => selected.has(key)));
    if (start < 0) return undefined;
    const join = (parts: readonly Block[]) => parts.map(({ markdown }) => markdown).join('\n\n');
    const before = join(blocks.slice(0, start)) && `${join(blocks.slice(0, start))}\n\n`;
    const after = join(blocks.slice(end + 1)) && `\n\n${join(blocks.slice(end + 1))}`;
    const touched = blocks.slice(start, end + 1);
    const nodes = touched.flatMap(({ keys }) => keys).flatMap((key) => $getNodeByKey(key) ?? []);
    const marked = nodes
      .map((node) =>
        $writeWithSelection(
          { getChildren: <T extends LexicalNode>() => [node] as LexicalNode[] as T[] },
          this.#transformers,
        ),
      )
      .filter((markdown) => markdown.trim())
      .join('\n\n');
    const parts = splitAtSelection(keepMarks(marked, join(touched)));
    return parts
      ? { ...parts, draft, before: before + parts.before, after: parts.after + after }
      : { draft, before, selected: join(touched), after };
  }

  /** Empty paragraphs stay where nothing beside them changes. */
  $write(markdown: string): void {
    this.#$replace(splitBlocks(markdown), isBlank);
  }

  $writeParts(parts: readonly string[]): void {
    this.#$replace(parts, () => false);
  }

  joinParts(
    original: readonly string[],
    changed: readonly string[],
    other: readonly string[],
  ): readonly string[] {
    const [first = '', ...others] = [original, changed, other].map((parts) =>
      parts.map((part) => part || emptyPart).join('\n\n'),
    );
    const [second = '', third = ''] = others;
    return splitBlocks(mergeLines(first, second, third)).map((part) =>
      part === emptyPart ? '' : part,
    );
  }

  /** @param isPassed tells which blocks may stay though the new text doesn't have them. */
  #$replace(sources: readonly string[], isPassed: (block: Block) => boolean): void {
    this.$readParts();
    const before = this.#blocks;
    const start = countSame(before, sources, isPassed);
    const [restBefore, restSources] = [before.slice(start.blocks), sources.slice(start.sources)];
    const end = countSame(restBefore.toReversed(), restSources.toReversed(), isPassed);
    const old = restBefore.slice(0, restBefore.length - end.blocks);
    const changed = restSources.slice(0, restSources.length - end.sources);
    if (changed.length === 0 && old.every(isPassed)) return;

    const fresh = changed.map((source) => {
      const nodes = source ? $readWithSource(source, this.#transformers) : [$createParagraphNode()];
      // Widths of columns are written as whole pixels, wherever they come from.
      const isExact = this.#keepsTables || !nodes.some($isTableNode) || !/\{w=\d*\.\d/.test(source);
      return { source, nodes, isExact };
    });
    const countNodes = (blocks: readonly Block[]) => blocks.flatMap(({ keys }) => keys).length;
    const root = $getRoot();
    root.splice(
      countNodes(before.slice(0, start.blocks)),
      countNodes(old),
      fresh.flatMap(({ nodes }) => nodes),
    );
    if (root.isEmpty()) root.append($createParagraphNode());
    this.#blocks = [
      ...before.slice(0, start.blocks),
      ...fresh.map(({ source, nodes, isExact }) =>
        toBlock(nodes, this.#transformers, source, isExact),
      ),
      ...before.slice(before.length - end.blocks),
    ];
  }

  #$findBlocks(): Block[] {
    const children = $getRoot().getChildren();
    const known = new Map(
      this.#blocks.flatMap((block) => block.keys.map((key) => [key, block] as const)),
    );
    const found: Block[] = [];
    const used = new Set<Block>();
    for (let place = 0; place < children.length; ) {
      const block = known.get(children[place]?.getKey() ?? '');
      if (!block || used.has(block)) {
        found.push(...children.slice(place, place + 1).flatMap((node) => this.#$takeIn(node)));
        place += 1;
        continue;
      }
      used.add(block);
      // What has come between its parts belongs to it.
      let end = place + 1;
      for (let next = end; next < children.length; next += 1) {
        const other = known.get(children[next]?.getKey() ?? '');
        if (other === block) end = next + 1;
        else if (other) break;
      }
      const nodes = children.slice(place, end);
      const isSame =
        nodes.length === block.keys.length &&
        nodes.every((node, index) => {
          const key = node.getKey();
          return key === block.keys[index] && !this.#changedKeys.has(key);
        });
      found.push(...(isSame ? [block] : this.#rewrite(block, nodes)));
      place = end;
    }
    return found;
  }

  /** A block that has come from the clipboard, or from another place of the text. */
  #$takeIn(node: LexicalNode): Block[] {
    const source = $getSource(node);
    return source
      ? this.#rewrite({ source, markdown: source, keys: [] }, [node])
      : [toBlock([node], this.#transformers)];
  }

  /** A block that was edited. Whatever the edit hasn't touched stays as it was written. */
  #rewrite(block: Block, nodes: readonly LexicalNode[]): Block[] {
    const transformers = this.#transformers;
    const before = block.written ?? writeAnew(block.markdown, transformers);
    const after = writeNodes(nodes, transformers);
    if (before !== block.markdown) {
      const markdown =
        before === after
          ? block.markdown
          : keepWriting(
              { source: block.markdown, before, after },
              (text) => writeAnew(text, transformers) === after,
            );
      if (markdown !== undefined)
        return [
          { source: markdown, markdown, written: after, keys: nodes.map((node) => node.getKey()) },
        ];
    }
    return nodes.map((node) => toBlock([node], transformers));
  }
}

/**
 * The text as it was written, with the signs of the selection that are in ours. Where formats had to be divided for
 * them, it is ours.
 */
function keepMarks(marked: string, source: string): string {
  const [start, end] = selectionSigns;
  const before = marked.replace(start, '').replace(end, '');
  if (before === source) return marked;
  const places = [marked.replace(end, ''), marked.replace(start, '')].map((after, place) => {
    const sign = selectionSigns[place] ?? '';
    const found = keepWriting(
      { source, before, after },
      (text) => text.includes(sign) && text.replace(sign, '') === source,
    );
    return found?.indexOf(sign) ?? -1;
  });
  const [from = -1, to = -1] = places;
  if (from < 0 || to < from) return marked;
  return source.slice(0, from) + start + source.slice(from, to) + end + source.slice(to);
}

/** A text in our own writing. */
function writeAnew(markdown: string, transformers: Transformer[]): string {
  return runAside(transformers, () =>
    writeNodes($readMarkdown(markdown, transformers), transformers),
  );
}

/** With a blank line between any two: in other texts, it depends on what stands there. */
function writeNodes(nodes: readonly LexicalNode[], transformers: Transformer[]): string {
  return nodes.map((node) => toBlock([node], transformers).markdown).join('\n\n');
}

/** Without it, others would take two lists for one, and count on. */
const blankLine = '&nbsp;';
/** Stands for an empty paragraph, which has no place in markdown. */
const emptyPart = '\u{fffc}';

function isFrom(block: Block, source: string | undefined): boolean {
  return block.source === source || block.markdown === source;
}

/** How many blocks at the beginning are those of the new text already. */
function countSame(
  blocks: readonly Block[],
  sources: readonly string[],
  isPassed: (block: Block) => boolean,
): { blocks: number; sources: number } {
  const same = { blocks: 0, sources: 0 };
  for (const [place, block] of blocks.entries()) {
    if (isFrom(block, sources[same.sources])) {
      same.blocks = place + 1;
      same.sources += 1;
    } else if (!isPassed(block)) {
      break;
    }
  }
  return same;
}

function isBlank({ markdown }: Block): boolean {
  return !markdown.trim();
}

function toBlock(
  nodes: readonly LexicalNode[],
  transformers: Transformer[],
  source?: string,
  isExact = false,
): Block {
  const keys = nodes.map((node) => node.getKey());
  const markdown =
    source !== undefined && isExact
      ? source
      : $writeMarkdown(
          { getChildren: <T extends LexicalNode>() => nodes as T[] },
          transformers,
        ).replace(nodes.some($isListNode) ? emptyLastItems : '', '');
  return { source: source ?? markdown, markdown, keys };
}

/** Without the space behind it, which others cut off, the sign of an item is a text. */
const emptyLastItems = /(?:(?:^|\n)\s*(?:[-*+]|\d+\.)(?:\s+\[[ x]?\])?\s*)+$/;
