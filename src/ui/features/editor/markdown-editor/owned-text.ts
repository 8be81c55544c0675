import { mergeRegister } from '@lexical/utils';
import {
  $isElementNode,
  $setSelection,
  BLUR_COMMAND,
  CAN_REDO_COMMAND,
  CAN_UNDO_COMMAND,
  COMMAND_PRIORITY_CRITICAL,
  HISTORIC_TAG,
  HISTORY_MERGE_TAG,
  type LexicalEditor,
  REDO_COMMAND,
  SKIP_SCROLL_INTO_VIEW_TAG,
  SKIP_SELECTION_FOCUS_TAG,
  UNDO_COMMAND,
} from 'lexical';
import { tagged } from '#runtime/logging/logger.ts';
import type { TextDocument } from './text-document.ts';
import { TextHistory } from './text-history.ts';

const log = tagged('OwnedText');

/** Milliseconds without a key before the owner gets what was written. */
const quietMs = 150;
/** Milliseconds in which the owner answers before its other changes are taken. */
const settleMs = 200;
/** Milliseconds until a step back is on the screen. Its owner may have much to draw, and comes after. */
const paintedMs = 40;
const ownTag = 'owner-text';

export interface TextOwner {
  content: string;
  /** The owner is writing, word by word. */
  isStreaming: boolean;
  /** @param unseen what the owner has said meanwhile, and the user was writing too fast to see. */
  onChangeContent: (content: string, unseen?: string) => void;
}

/**
 * Keeps an editor and the text that its owner holds in step. The owner's text goes into the document,
 * except while the user writes; what the user writes goes to the owner after a short pause. Undo and
 * redo go through whole states of the text, so that the steps of the owner count too.
 */
export class OwnedText {
  readonly #editor: LexicalEditor;
  readonly #document: TextDocument;
  readonly #history = new TextHistory();
  #owner: TextOwner = { content: '', isStreaming: false, onChangeContent: () => {} };
  /** The owner's last text that is in the document. */
  #taken = '';
  /** The document as the owner last gave or got it. */
  #told = '';
  #isHeldBack = false;
  /** The state of the history that is in the document, until the user writes on. */
  #restored: string | undefined;
  #quiet: ReturnType<typeof setTimeout> | undefined;
  #settling: ReturnType<typeof setTimeout> | undefined;

  constructor(editor: LexicalEditor, document: TextDocument) {
    this.#editor = editor;
    this.#document = document;
  }

  /** Returns what ends it. What was written until then reaches the owner. */
  start(owner: TextOwner): () => void {
    this.#owner = owner;
    this.#write(owner.content);
    const stop = mergeRegister(
      this.#editor.registerUpdateListener(({ dirtyElements, dirtyLeaves, tags }) => {
        const isEdit = dirtyElements.size > 0 || dirtyLeaves.size > 0;
        // The library marks nodes as changed when it only looks at them again.
        if (!isEdit || tags.has(ownTag) || tags.has(HISTORY_MERGE_TAG)) return;
        this.#document.forget(dirtyElements.keys());
        // Whatever changes in a text that the user can only read isn't theirs.
        if (!this.#editor.isEditable()) return;
        this.#restored = undefined;
        this.#noteEdit(quietMs);
      }),
      // Whoever leaves the text may be about to send it.
      this.#editor.registerCommand(
        BLUR_COMMAND,
        () => {
          this.flushEdits();
          return false;
        },
        COMMAND_PRIORITY_CRITICAL,
      ),
      this.#editor.registerCommand(
        UNDO_COMMAND,
        () => this.#go(() => this.#history.undo()),
        COMMAND_PRIORITY_CRITICAL,
      ),
      this.#editor.registerCommand(
        REDO_COMMAND,
        () => this.#go(() => this.#history.redo()),
        COMMAND_PRIORITY_CRITICAL,
      ),
    );
    return () => {
      this.flushEdits();
      this.#endSettling();
      stop();
    };
  }

  /** Call it with each change of what the owner says. */
  follow(owner: TextOwner): void {
    // What the user has written until now isn't a part of the answer.
    if (owner.isStreaming && !this.#owner.isStreaming) {
      this.flushEdits();
      this.#endSettling();
    }
    this.#owner = owner;
    this.#take();
    // What is still on its way comes first.
    if (!owner.isStreaming && this.#quiet === undefined) this.#remember();
  }

  flushEdits(): void {
    if (this.#quiet === undefined) return;
    this.#endQuiet();
    const text = this.#restored ?? this.#read();
    clearTimeout(this.#settling);
    this.#settling = setTimeout(() => {
      this.#settling = undefined;
      if (this.#isHeldBack) this.#take();
    }, settleMs);
    const isNew = text !== this.#told;
    this.#told = text;
    // Also what the owner never heard of, such as a step back that was written over at once.
    this.#remember();
    const unseen = this.#isHeldBack ? this.#owner.content : undefined;
    if (isNew) this.#owner.onChangeContent(text, unseen);
  }

  /** Shows the owner's text again, without what the user has just written. */
  dropEdits(): void {
    this.#endQuiet();
    this.#write(this.#owner.content);
  }

  #take(): void {
    const { content, isStreaming } = this.#owner;
    if (content === this.#taken) return;
    if (content === this.#told) {
      this.#isHeldBack = false;
      this.#taken = content;
      return;
    }
    const isEditing = this.#quiet !== undefined || this.#settling !== undefined;
    if (isEditing && !isStreaming) {
      this.#isHeldBack = true;
      log.debug('Skipping update while user is editing');
      return;
    }
    this.#write(content);
  }

  #write(content: string): void {
    this.#isHeldBack = false;
    this.#taken = content;
    const isUserHere = this.#editor.getRootElement()?.contains(document.activeElement);
    this.#editor.update(
      () => {
        this.#document.$write(content);
        // The selection is taken from nobody who writes somewhere else.
        if (!isUserHere || this.#owner.isStreaming) $setSelection(null);
      },
      {
        discrete: true,
        // Others act on what the user writes; and the owner doesn't move what the user looks at.
        tag: [ownTag, HISTORIC_TAG, SKIP_SCROLL_INTO_VIEW_TAG, SKIP_SELECTION_FOCUS_TAG],
      },
    );
    // The library leaves the selection of texts alone that can't be edited.
    if (this.#owner.isStreaming && this.#hasWindowSelection()) getSelection()?.removeAllRanges();
    this.#told = this.#read();
  }

  #hasWindowSelection(): boolean {
    const { anchorNode = null } = getSelection() ?? {};
    return anchorNode !== null && this.#editor.getRootElement()?.contains(anchorNode) === true;
  }

  #read(): string {
    return this.#editor.getEditorState().read(() => this.#document.$read());
  }

  #noteEdit(delayMs: number): void {
    clearTimeout(this.#quiet);
    this.#quiet = setTimeout(() => this.flushEdits(), delayMs);
  }

  #endQuiet(): void {
    clearTimeout(this.#quiet);
    this.#quiet = undefined;
  }

  #endSettling(): void {
    clearTimeout(this.#settling);
    this.#settling = undefined;
  }

  #remember(): void {
    this.#history.push(this.#told);
    this.tellHistory();
  }

  /** Handles the command in every case: the library's own history never acts here. */
  #go(step: () => string | undefined): boolean {
    if (this.#owner.isStreaming) return true;
    // Who holds the keys down goes through many states: the owner gets the last.
    if (this.#restored === undefined) this.flushEdits();
    const text = step();
    if (text !== undefined) this.#restore(text);
    return true;
  }

  #restore(text: string): void {
    this.#editor.update(
      () => {
        const changed = this.#document.$write(text);
        if ($isElementNode(changed)) changed.selectEnd();
      },
      { discrete: true, tag: [ownTag, HISTORIC_TAG] },
    );
    this.#restored = text;
    this.#noteEdit(paintedMs);
  }

  /** Tells toolbars whether there are steps back and forth, by the commands of the library. */
  tellHistory(): void {
    this.#editor.dispatchCommand(CAN_UNDO_COMMAND, this.#history.canUndo);
    this.#editor.dispatchCommand(CAN_REDO_COMMAND, this.#history.canRedo);
  }
}
