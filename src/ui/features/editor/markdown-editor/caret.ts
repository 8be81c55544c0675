/*
 * Turns the selection into places among the letters of the text and back, so that a caret can be
 * found again after the nodes have been replaced. Both directions walk the same lines from
 * $findLines and count one more letter for the break between two lines, so they must change
 * together. Everything here needs an active editor state, and the placing functions need an
 * update.
 */
import {
  $getRoot,
  $getSelection,
  $isElementNode,
  $isRangeSelection,
  $isTextNode,
  type ElementNode,
  type LexicalNode,
  type PointType,
} from 'lexical';

/** Where somebody writes: a place among all letters of the text. */
export interface Caret {
  text: string;
  place: number;
  /** Where the selection has begun. The same place when nothing is selected. */
  start: number;
}

/** All letters, a line for each paragraph, item and cell. */
export function $readLetters(): string {
  return $findLines()
    .map((line) => line.getTextContent())
    .join('\n');
}

/** Undefined when nobody writes. */
export function $readCaret(): Caret | undefined {
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return undefined;
  const lines = $findLines();
  // In "One." and "Two.", a caret behind the "T" is at 4 + 1 + 1 = 6: the first line, its break
  // and the offset. Undefined when the point is in no line, such as on the root itself.
  const findPlace = (point: PointType) => {
    const found = $findInLine(point, new Set(lines));
    if (!found) return undefined;
    const before = lines.slice(0, lines.indexOf(found.line));
    return before.reduce((sum, line) => sum + line.getTextContentSize() + 1, found.offset);
  };
  const place = findPlace(selection.focus);
  if (place === undefined) return undefined;
  return { text: $readLetters(), place, start: findPlace(selection.anchor) ?? place };
}

/**
 * Start may lie behind end, which gives a backward selection. The anchor is remembered before the
 * second $placeCaret, because that moves both ends of the same selection.
 */
export function $placeSelection(start: number, end: number): void {
  $placeCaret(start);
  const selection = $getSelection();
  if (start === end || !$isRangeSelection(selection)) return;
  const { key, offset, type } = selection.anchor;
  $placeCaret(end);
  selection.anchor.set(key, offset, type);
}

export function $placeCaret(place: number): void {
  let rest = place;
  for (const line of $findLines()) {
    const size = line.getTextContentSize();
    // A place at the very end of a line belongs to that line. With "One." and "Two.", 4 is behind
    // the first dot, and 5 leaves a rest of 0, the start of "Two.".
    if (rest <= size) {
      $placeInLine(line, rest);
      return;
    }
    rest -= size + 1;
  }
  // A place beyond the last letter ends up at the end of the text.
  $getRoot().selectEnd();
}

/**
 * A line is a block without blocks in it. An item that holds a list is therefore no line, but the
 * items below it are.
 */
function $findLines(parent: ElementNode = $getRoot()): ElementNode[] {
  return parent
    .getChildren()
    .filter($isBlock)
    .flatMap((block) => (block.getChildren().some($isBlock) ? $findLines(block) : block));
}

function $isBlock(node: LexicalNode): node is ElementNode {
  return $isElementNode(node) && !node.isInline();
}

function $findInLine(
  point: PointType,
  lines: ReadonlySet<LexicalNode>,
): { line: ElementNode; offset: number } | undefined {
  let node: LexicalNode | null = point.getNode();
  let offset = point.offset;
  // The offset of an element point counts children and not letters, so the letters of the children
  // before it are summed up instead.
  if ($isElementNode(node)) {
    const before = node.getChildren().slice(0, point.offset);
    offset = before.reduce((sum, child) => sum + child.getTextContentSize(), 0);
  }
  // Climbs to the line and adds the letters before the point on each level, such as those before a
  // link that holds it.
  while (node && !lines.has(node)) {
    for (const sibling of node.getPreviousSiblings()) offset += sibling.getTextContentSize();
    node = node.getParent();
  }
  return $isElementNode(node) ? { line: node, offset } : undefined;
}

function $placeInLine(parent: ElementNode, place: number): void {
  let rest = place;
  for (const child of parent.getChildren()) {
    const size = child.getTextContentSize();
    // Where two texts meet, the earlier one takes the caret, as its end is reached first.
    if (rest <= size && $isTextNode(child)) {
      // What is written there looks like the letters beside it, and not like those at the former place.
      child.select(rest, rest).format = child.getFormat();
      return;
    }
    if (rest <= size && $isElementNode(child)) {
      $placeInLine(child, rest);
      return;
    }
    // For a child that is neither text nor element, such as a line break, the caret goes before it
    // as a child index of the parent.
    if (rest === 0) {
      const index = child.getIndexWithinParent();
      parent.select(index, index);
      return;
    }
    rest -= size;
  }
  parent.selectEnd();
}
