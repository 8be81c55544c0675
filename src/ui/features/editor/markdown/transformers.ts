import {
  CHECK_LIST,
  type ElementTransformer,
  HEADING,
  ORDERED_LIST,
  TRANSFORMERS,
  type Transformer,
  UNORDERED_LIST,
} from '@lexical/markdown';
import {
  $createHorizontalRuleNode,
  HorizontalRuleNode,
} from '@lexical/react/LexicalHorizontalRuleNode';
import { withOwnNumbers } from '../lists/own-numbers.ts';
import { markdownTableTransformer } from './table-transformer.ts';

/** A line between two parts, which assistants like to draw. */
const horizontalRule: ElementTransformer = {
  type: 'element',
  dependencies: [HorizontalRuleNode],
  export: (node) => (node instanceof HorizontalRuleNode ? '---' : null),
  regExp: /^(?:-{3,}|\*{3,}|_{3,})\s*$/,
  triggerOnEnter: true,
  replace(block, _, __, isImport) {
    const line = $createHorizontalRuleNode();
    block.insertBefore(line);
    // Who has drawn it goes on below it.
    if (isImport) block.remove();
    else block.clear().selectStart();
  },
};

/** Markdown knows only headings of one line: a further one is written as one more, and not as a paragraph. */
const heading: ElementTransformer = {
  ...HEADING,
  export(node, exportChildren) {
    const written = HEADING.export(node, exportChildren);
    const [signs] = /^#+ /.exec(written ?? '') ?? [];
    return written && signs ? written.replace(/\n(?=.*\S)/g, `\n${signs}`) : written;
  },
};

const own = new Map<Transformer, Transformer>([
  [HEADING, heading],
  ...[UNORDERED_LIST, ORDERED_LIST].map((list) => [list, withOwnNumbers(list)] as const),
]);

/** Everything but tables, which the editor adds. */
export const defaultTransformers: Transformer[] = [
  horizontalRule,
  withOwnNumbers(CHECK_LIST),
  ...TRANSFORMERS.map((transformer) => own.get(transformer) ?? transformer),
];

/** Tables know the rest: it is what their cells may hold. */
export function withTables(transformers: Transformer[], includeWidths = true): Transformer[] {
  const table = markdownTableTransformer({ includeWidths, cellTransformers: transformers });
  return [table, ...transformers];
}
