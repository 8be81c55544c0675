import { $isListItemNode } from '@lexical/list';
import {
  $convertToMarkdownString,
  type TextMatchTransformer,
  type Transformer,
} from '@lexical/markdown';
import {
  $isLineBreakNode,
  $isParagraphNode,
  $isTextNode,
  type ElementNode,
  type TextNode,
} from 'lexical';

/** The children of the node, each on lines of its own. */
export function $writeMarkdown(
  node: Pick<ElementNode, 'getChildren'>,
  transformers: Transformer[],
): string {
  // The library asks the node for nothing but its children.
  return $convertToMarkdownString([plainText, ...transformers], node as ElementNode, true);
}

/** Formats for which markdown has no signs, and how they are written. Without them, 10³ would become 103. */
export const taggedFormats = [
  ['subscript', 'sub'],
  ['superscript', 'sup'],
  ['underline', 'u'],
] as const;

const nothing = /(?!)/;

/**
 * Writes texts. The library escapes many more signs than the way back would take for markdown, and as
 * character references: "[1]" would reach the assistant and other programs as "&#91;1&#93;".
 */
const plainText: TextMatchTransformer = {
  type: 'text-match',
  dependencies: [],
  // Nothing is read by it.
  regExp: nothing,
  export(node, _, exportFormat) {
    if (!$isTextNode(node) || node.hasFormat('code')) return null;
    const plain = node.getTextContent().replace(ambiguousSigns, '\\$&');
    const text = plain.replace($findStartSigns(node), '$1\\');
    const tagged = taggedFormats
      .filter(([format]) => node.hasFormat(format))
      .reduce((inner, [, tag]) => `<${tag}>${inner}</${tag}>`, text);
    const written = exportFormat(node, tagged);
    return written.replace(plainSigns, (signs) => signs.replaceAll('\\', ''));
  },
};

/**
 * What would be read as more than a text where the node stands. At the start of a line, signs of lists begin a
 * list: the user may have taken one back by a step.
 */
function $findStartSigns(node: TextNode): RegExp {
  const before = node.getPreviousSibling();
  if (before) return $isLineBreakNode(before) ? blockSigns : nothing;
  const block = node.getParent();
  if ($isListItemNode(block)) return boxSigns;
  return $isParagraphNode(block) ? blockSigns : nothing;
}

/** Signs that mean nothing else where they are: in names such as "a_b", and between spaces. */
const plainSigns = /(?<=[\p{L}\p{N}])(?:\\_)+(?=[\p{L}\p{N}])|(?<=\S )\\\*(?= )/gu;
const ambiguousSigns = /\\|\](?=\()|<(?=[a-z/!?])|&(?=#?\w+;)|==(?=\S)/gi;
/** Signs of lists, boxes, headings, quotes and lines between parts; of numbers, the sign behind them. */
const blockSigns = /^(\s*(?:\d+(?=[.)]\s))?)(?=[-+.)]\s|\[[\sx]?\]\s|#{1,6}\s|>|-{3,}\s*$)/i;
const boxSigns = /^(\s*)(?=\[[\sx]?\]\s)/i;
