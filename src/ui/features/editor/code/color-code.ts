import {
  $createCodeHighlightNode,
  $isCodeHighlightNode,
  $isCodeNode,
  CodeHighlightNode,
  CodeNode,
} from '@lexical/code';
import { mergeRegister } from '@lexical/utils';
import {
  $createLineBreakNode,
  $createTabNode,
  $getNodeByKey,
  $getSelection,
  $isLineBreakNode,
  $isRangeSelection,
  $isTabNode,
  $isTextNode,
  HISTORY_MERGE_TAG,
  type LexicalEditor,
  type LexicalNode,
  type NodeKey,
  type PointType,
  SKIP_SCROLL_INTO_VIEW_TAG,
  SKIP_SELECTION_FOCUS_TAG,
  TextNode,
} from 'lexical';
import { type CodePiece, loadCodeLanguage, splitCode } from '#ui/design/prose/code-pieces.ts';

/**
 * Keeps the code blocks of an editor in colours. They are no part of the text: what is written, undone and
 * handed to the owner is the same with and without them.
 */
export function registerCodeColors(editor: LexicalEditor): () => void {
  /** The blocks that wait for the colours of their language, by language. */
  const plain = new Map<string, Set<NodeKey>>();
  /** What was split last: each new piece asks for its block once more. */
  let last: { code: string; language: string; pieces: CodePiece[] } | undefined;

  const $split = (block: CodeNode): CodePiece[] => {
    const code = block.getTextContent();
    const language = block.getLanguage() ?? '';
    if (last?.code === code && last.language === language) return last.pieces;
    const pieces = splitCode(code, language);
    if (!pieces) {
      waitForColors(block.getKey(), language);
      return [{ text: code }];
    }
    last = { code, language, pieces };
    return pieces;
  };

  const waitForColors = async (key: NodeKey, language: string) => {
    const waiting = plain.get(language);
    if (waiting) return void waiting.add(key);
    plain.set(language, new Set([key]));
    if (!(await loadCodeLanguage(language))) return;
    editor.update(
      () => {
        for (const found of plain.get(language) ?? []) $getNodeByKey(found)?.markDirty();
      },
      { tag: [HISTORY_MERGE_TAG, SKIP_SCROLL_INTO_VIEW_TAG, SKIP_SELECTION_FOCUS_TAG] },
    );
  };

  const $markBlock = (piece: TextNode) => {
    const parent = piece.getParent();
    if ($isCodeNode(parent)) parent.markDirty();
  };
  return mergeRegister(
    editor.registerNodeTransform(TextNode, $markBlock),
    editor.registerNodeTransform(CodeHighlightNode, $markBlock),
    editor.registerNodeTransform(CodeNode, (block) => {
      // Letters that are still being composed stand in a node of their own, which has to stay.
      if (!editor.isComposing()) $replaceChildren(block, $split(block).flatMap(toParts));
    }),
  );
}

/** What becomes a node: a text within one line, a tab or the end of a line. */
function toParts({ text, kind }: CodePiece): CodePiece[] {
  return text
    .split(/(\n|\t)/)
    .filter((part) => part !== '')
    .map((part) => ({ text: part, kind: part === '\n' || part === '\t' ? undefined : kind }));
}

/** Only those that differ, and the caret stays between the same letters. */
function $replaceChildren(block: CodeNode, parts: readonly CodePiece[]): void {
  const children = block.getChildren();
  const most = Math.min(children.length, parts.length);
  let start = 0;
  while (start < most && isSame(children[start], parts[start])) start += 1;
  let end = 0;
  while (end < most - start && isSame(children.at(-1 - end), parts.at(-1 - end))) end += 1;
  const deleteCount = children.length - start - end;
  const fresh = parts.slice(start, parts.length - end);
  if (deleteCount === 0 && fresh.length === 0) return;

  const selection = $getSelection();
  const points = $isRangeSelection(selection) ? [selection.anchor, selection.focus] : [];
  const places = points.map((point) => $findPlace(block, point));
  block.splice(start, deleteCount, fresh.map($createPart));
  for (const [index, place] of places.entries()) {
    if (place !== undefined) $setPlace(block, points[index], place);
  }
}

function isSame(node: LexicalNode | undefined, part: CodePiece | undefined): boolean {
  if (!node || !part || node.getTextContent() !== part.text) return false;
  if (part.text === '\n') return $isLineBreakNode(node);
  if (part.text === '\t') return $isTabNode(node);
  return $isCodeHighlightNode(node) && (node.getHighlightType() ?? undefined) === part.kind;
}

function $createPart({ text, kind }: CodePiece): LexicalNode {
  if (text === '\n') return $createLineBreakNode();
  if (text === '\t') return $createTabNode();
  return $createCodeHighlightNode(text, kind);
}

/** How many letters of the block stand before the point; undefined where it is somewhere else. */
function $findPlace(block: CodeNode, point: PointType): number | undefined {
  const node = point.getNode();
  const isOnBlock = node.is(block);
  if (!isOnBlock && !node.getParent()?.is(block)) return undefined;
  const index = isOnBlock ? point.offset : node.getIndexWithinParent();
  const before = block.getChildren().slice(0, index);
  return before.reduce(
    (length, child) => length + child.getTextContentSize(),
    isOnBlock ? 0 : point.offset,
  );
}

function $setPlace(block: CodeNode, point: PointType | undefined, place: number): void {
  let left = place;
  for (const [index, child] of block.getChildren().entries()) {
    const size = child.getTextContentSize();
    if ($isTextNode(child) && left <= size) {
      point?.set(child.getKey(), left, 'text');
      return;
    }
    if (left === 0) {
      point?.set(block.getKey(), index, 'element');
      return;
    }
    left -= size;
  }
  point?.set(block.getKey(), block.getChildrenSize(), 'element');
}
