import { $isTableRowNode } from '@lexical/table';
import {
  $getNearestNodeFromDOMNode,
  $getRoot,
  $isElementNode,
  $isLineBreakNode,
  type ElementNode,
  type LexicalNode,
} from 'lexical';
import type { SelectedLines } from './active-file.ts';

/** Lines of a file between which a line of the editor is looked for. */
const reach = 100;
/** Letters by which a line is known. */
const knownBy = 24;

/**
 * Which lines of a file are selected in the editor that shows it.
 *
 * @param fileLines of a markdown file, from `linesToFind`: the editor shows it in another form.
 */
export function $findSelectedLines(
  range: Range,
  fileLines?: readonly string[],
): SelectedLines | undefined {
  const texts = textsIn(range);
  const [first, last] = [texts.at(0), texts.at(-1)].map((text) => text && $placeOf(text));
  if (!first || !last) return undefined;
  const blocks = $findBlocks($getRoot());
  /** What the editor shows in each of its lines. */
  const shown: string[] = [];
  let [startLine, endLine] = [0, 0];
  for (const block of blocks) {
    if (block.is(first.block)) startLine = shown.length + first.line;
    if (block.is(last.block)) endLine = shown.length + last.line;
    const text = block.getTextContent();
    shown.push(
      ...($isTableRowNode(block) ? [text.trim().split('\n', 1)[0] ?? ''] : text.split('\n')),
    );
    if (block.is(last.block)) break;
  }
  if (!fileLines) return { startLine: startLine + 1, endLine: endLine + 1 };
  const places = findPlaces(shown, fileLines);
  return { startLine: (places[startLine] ?? 0) + 1, endLine: (places[endLine] ?? 0) + 1 };
}

/** The lines of a markdown file by their letters alone. */
export function linesToFind(text: string): string[] {
  return text.split('\n').map((line) => lettersOf(line.replace(/\]\([^)]*\)/g, '')));
}

function textsIn(range: Range): Text[] {
  const { commonAncestorContainer: parent, startContainer, endContainer } = range;
  if (parent instanceof Text) return [parent];
  const walker = document.createTreeWalker(parent, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    if (!(node instanceof Text) || !range.intersectsNode(node)) continue;
    const isBefore = node === startContainer && range.startOffset === node.length;
    const isBehind = node === endContainer && range.endOffset === 0;
    if (!isBefore && !isBehind) texts.push(node);
  }
  return texts;
}

/** The block that a text stands in, and in which of its lines. */
function $placeOf(text: Text): { block: LexicalNode; line: number } | undefined {
  let part = $getNearestNodeFromDOMNode(text);
  let block = part?.getParent();
  while (part && block?.isInline()) [part, block] = [block, block.getParent()];
  if (!part || !block) return undefined;
  const row = block.getParents().find($isTableRowNode);
  if (row) return { block: row, line: 0 };
  return { block, line: part.getPreviousSiblings().filter($isLineBreakNode).length };
}

/** The innermost blocks: paragraphs, headings, items, rows of tables. */
function $findBlocks(parent: ElementNode): ElementNode[] {
  return parent.getChildren().flatMap((child) => {
    if (!$isElementNode(child) || child.isInline()) return [];
    const inner = $isTableRowNode(child) ? [] : $findBlocks(child);
    return inner.length > 0 ? inner : child;
  });
}

/** For each line of the editor the one of the file. What isn't found stands where the last one did. */
function findPlaces(shown: readonly string[], fileLines: readonly string[]): number[] {
  let place = -1;
  return shown.map((text) => {
    const letters = lettersOf(text).slice(0, knownBy);
    const found = fileLines
      .slice(place + 1, place + 1 + reach)
      .findIndex((line) => line !== '' && (line.includes(letters) || letters.startsWith(line)));
    if (letters && found >= 0) place += found + 1;
    return Math.max(0, place);
  });
}

function lettersOf(text: string): string {
  return text.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, '');
}
