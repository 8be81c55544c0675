import {
  $createLineBreakNode,
  $createParagraphNode,
  $createTextNode,
  $getRoot,
  type LexicalNode,
} from 'lexical';

/** The text that an editor shows, in the form in which its owner holds it. */
export interface TextDocument {
  /** Call it after each change that `$write` hasn't made. */
  forget(changedKeys: Iterable<string>): void;
  $read(): string;
  /** Gives the last of the nodes that are new. */
  $write(text: string): LexicalNode | undefined;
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
    const paragraph = $createParagraphNode().append(...nodes);
    $getRoot().clear().append(paragraph);
    return paragraph;
  },
};
