import { $isListNode } from '@lexical/list';
import type { Transformer } from '@lexical/markdown';
import { $isTableNode } from '@lexical/table';
import { $createParagraphNode, $getRoot, type LexicalNode, type NodeKey } from 'lexical';
import { $readMarkdown } from './read-markdown.ts';
import { splitBlocks } from './split-blocks.ts';
import { $writeMarkdown } from './write-markdown.ts';

interface Block {
  /** The markdown that the block was read from, or was last written as. */
  source: string;
  markdown: string;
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

  /** Gives the markdown. Empty paragraphs have no place in it. */
  $read(): string {
    this.#blocks = this.#$findBlocks();
    this.#changedKeys.clear();
    return this.#blocks
      .map(({ markdown }) => markdown)
      .filter((markdown) => markdown.trim())
      .join('\n\n');
  }

  /** Gives the last of the nodes that are new. */
  $write(markdown: string): LexicalNode | undefined {
    this.$read();
    const before = this.#blocks;
    const sources = splitBlocks(markdown);
    const most = Math.min(before.length, sources.length);
    let start = 0;
    while (start < most && isFrom(before[start], sources[start])) start += 1;
    let end = 0;
    while (end < most - start && isFrom(before.at(-1 - end), sources.at(-1 - end))) end += 1;

    const fresh = sources.slice(start, sources.length - end).map((source) => ({
      source,
      nodes: $readMarkdown(source, this.#transformers),
    }));
    const countNodes = (blocks: readonly Block[]) => blocks.flatMap(({ keys }) => keys).length;
    const root = $getRoot();
    root.splice(
      countNodes(before.slice(0, start)),
      countNodes(before.slice(start, before.length - end)),
      fresh.flatMap(({ nodes }) => nodes),
    );
    if (root.isEmpty()) root.append($createParagraphNode());
    this.#blocks = [
      ...before.slice(0, start),
      ...fresh.map(({ source, nodes }) => {
        // Widths of columns are written as whole pixels, wherever they come from.
        const isExact = this.#keepsTables || !nodes.some($isTableNode);
        return toBlock(nodes, this.#transformers, source, isExact);
      }),
      ...before.slice(before.length - end),
    ];
    return fresh.at(-1)?.nodes.at(-1);
  }

  #$findBlocks(): Block[] {
    const children = $getRoot().getChildren();
    const known = new Map(this.#blocks.map((block) => [block.keys[0], block]));
    const found: Block[] = [];
    for (let place = 0; place < children.length; ) {
      const block = known.get(children[place]?.getKey());
      const isSame = block?.keys.every(
        (key, index) => children[place + index]?.getKey() === key && !this.#changedKeys.has(key),
      );
      const next =
        block && isSame ? block : toBlock(children.slice(place, place + 1), this.#transformers);
      found.push(next);
      place += next.keys.length;
    }
    return found;
  }
}

function isFrom(block: Block | undefined, source: string | undefined): boolean {
  return block?.source === source || block?.markdown === source;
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
