import { $createLineBreakNode, $createParagraphNode, $createTextNode, $getRoot } from 'lexical';
import { mergeLines } from '#runtime/text/merge-lines.ts';
import type { DraftSelection } from '../markdown/read-selection.ts';
import type { JoinStates } from './text-history.ts';

/** The text that an editor shows, in the form in which its owner holds it. */
export interface TextDocument {
  /** Call it after each change that `$write` and `$writeParts` haven't made. */
  forget(changedKeys: Iterable<string>): void;
  $read(): string;
  $write(text: string): void;
  /** The same with everything that only the user sees, such as empty paragraphs. */
  $readParts(): readonly string[];
  $writeParts(parts: readonly string[]): void;
  /** Where both have changed the same words, the changed text counts. */
  joinParts: JoinStates;
  /** What is selected, with its place. Undefined when nothing is, or nobody asks for it. */
  $readSelection?(): DraftSelection | undefined;
}

/** Plain text: a paragraph for all lines. */
export const plainTextDocument: TextDocument = {
  forget() {},
  $read: () => $getRoot().getTextContent(),
  $write(text) {
    const nodes = text.split('\n').flatMap((line, index) => [
      ...(index > 0 ? [$createLineBreakNode()] : []),
      // An empty text would be taken out again.
      ...(line ? [$createTextNode(line)] : []),
    ]);
    $getRoot()
      .clear()
      .append($createParagraphNode().append(...nodes));
  },
  $readParts: () => [$getRoot().getTextContent()],
  $writeParts: ([text = '']) => plainTextDocument.$write(text),
  joinParts: ([original = ''], [changed = ''], [other = '']) => [
    mergeLines(original, changed, other),
  ],
};
