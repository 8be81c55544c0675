import {
  $getSelection,
  $isRangeSelection,
  CONTROLLED_TEXT_INSERTION_COMMAND,
  INSERT_PARAGRAPH_COMMAND,
  type LexicalEditor,
  type RangeSelection,
} from 'lexical';

/**
 * What the user types while the editor can't take it, as an answer is coming. The keyboard stays with the editor,
 * and nobody looks up from a sentence to see whether it is read-only.
 */
export class HeldKeys {
  readonly #editor: LexicalEditor;
  #text = '';

  constructor(editor: LexicalEditor) {
    this.#editor = editor;
  }

  get isEmpty(): boolean {
    return !this.#text;
  }

  /** Returns what ends it. */
  start(): () => void {
    return this.#editor.registerRootListener((root, before) => {
      before?.removeEventListener('keydown', this.#hold);
      root?.addEventListener('keydown', this.#hold);
    });
  }

  /** Types it all where the caret is now. Within an update only. */
  $type(): void {
    const lines = this.#text.split('\n');
    this.#text = '';
    const editor = this.#editor;
    for (const [place, line] of lines.entries()) {
      // Nobody takes commands any more when the editor is about to go.
      if (place > 0 && !editor.dispatchCommand(INSERT_PARAGRAPH_COMMAND, undefined)) {
        $getRange()?.insertParagraph();
      }
      if (line && !editor.dispatchCommand(CONTROLLED_TEXT_INSERTION_COMMAND, line)) {
        $getRange()?.insertText(line);
      }
    }
  }

  readonly #hold = (event: KeyboardEvent): void => {
    if (this.#editor.isEditable() || event.target !== this.#editor.getRootElement()) return;
    const { key } = event;
    const isShortcut =
      (event.ctrlKey || event.altKey || event.metaKey) && !event.getModifierState('AltGraph');
    if (isShortcut) return;
    if ([...key].length === 1) this.#text += key;
    else if (key === 'Enter') this.#text += '\n';
    else if (key === 'Backspace') this.#text = [...this.#text].slice(0, -1).join('');
    else return;
    // A space would move the page.
    event.preventDefault();
  };
}

function $getRange(): RangeSelection | undefined {
  const selection = $getSelection();
  return $isRangeSelection(selection) ? selection : undefined;
}
