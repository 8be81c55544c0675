import { mergeRegister } from '@lexical/utils';
import {
  $createRangeSelectionFromDom,
  $getNodeByKey,
  $getRoot,
  $getSelection,
  $isRangeSelection,
  $setSelection,
  BLUR_COMMAND,
  CAN_REDO_COMMAND,
  CAN_UNDO_COMMAND,
  COMMAND_PRIORITY_CRITICAL,
  HISTORIC_TAG,
  HISTORY_MERGE_TAG,
  KEY_DOWN_COMMAND,
  type LexicalEditor,
  REDO_COMMAND,
  SKIP_SCROLL_INTO_VIEW_TAG,
  SKIP_SELECTION_FOCUS_TAG,
  UNDO_COMMAND,
} from 'lexical';
import { tagged } from '#runtime/logging/logger.ts';
import type { DraftSelection } from '../markdown/read-selection.ts';
import { $placeCaret, $placeSelection, $readCaret, $readLetters, type Caret } from './caret.ts';
import { HeldKeys } from './held-keys.ts';
import { findChangeEnd, findSamePlace } from './same-place.ts';
import type { TextDocument } from './text-document.ts';
import { TextHistory } from './text-history.ts';

const log = tagged('OwnedText');

/** Milliseconds without a key before the owner gets what was written. */
const quietMs = 150;
/** Milliseconds after which the owner gets it all the same: who never pauses would lose it all in a crash. */
const longestMs = 2000;
/** Milliseconds in which the owner answers before its other changes are taken. */
const settleMs = 200;
/** Milliseconds until a step back is on the screen. Its owner may have much to draw, and comes after. */
const paintedMs = 40;
const ownTag = 'owner-text';

export interface TextOwner {
  content: string;
  /** The content as it has last come from elsewhere, such as another machine. No step back takes that away. */
  arrivedContent?: string | undefined;
  /** The owner is writing, word by word. */
  isStreaming: boolean;
  onChangeContent: (content: string, basis: EditBasis) => void;
}

/** What the user has changed. The owner may have said something else by then, which they haven't seen. */
export interface EditBasis {
  /** As the owner had it. */
  owned: string;
  /** As the editor writes it, like the changed text. */
  text: string;
}

/**
 * Keeps an editor and the text that its owner holds in step. The owner's text goes into the document,
 * except while the user writes; what the user writes goes to the owner after a short pause. Undo and
 * redo go through whole states of the text, so that the steps of the owner count too.
 */
export class OwnedText {
  readonly #editor: LexicalEditor;
  readonly #document: TextDocument;
  readonly #history: TextHistory;
  readonly #heldKeys: HeldKeys;
  #owner: TextOwner = { content: '', isStreaming: false, onChangeContent: () => {} };
  /** The owner's last text that is in the document. */
  #taken = '';
  /** What the document was made from, or the owner has got since. */
  #owned = '';
  /** The document as the owner last gave or got it, and with what only the user sees. */
  #told = '';
  #parts: readonly string[] = [];
  /** Where the user was writing when the owner began to. */
  #caret: Caret | undefined;
  #isHeldBack = false;
  /** The state of the history that is in the document, until the user writes on. */
  #restored: readonly string[] | undefined;
  #quiet: ReturnType<typeof setTimeout> | undefined;
  /** When the first edit was made that the owner hasn't got. Milliseconds, of the clock of this page. */
  #editedMs: number | undefined;
  #settling: ReturnType<typeof setTimeout> | undefined;

  constructor(editor: LexicalEditor, document: TextDocument) {
    this.#editor = editor;
    this.#document = document;
    this.#history = new TextHistory((...states) => document.joinParts(...states));
    this.#heldKeys = new HeldKeys(editor);
  }

  /** Returns what ends it. What was written until then reaches the owner. */
  start(owner: TextOwner): () => void {
    this.#owner = owner;
    this.#write(owner.content);
    const stop = mergeRegister(
      this.#heldKeys.start(),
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
      this.#flushBeforeEnd(),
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
      // Half of an answer is no text to write into.
      if (!this.#owner.isStreaming) this.#typeHeldKeys();
      this.flushEdits();
      this.#endSettling();
      stop();
    };
  }

  /** Whoever writes to the last moment and ends the application finds it all again. */
  #flushBeforeEnd(): () => void {
    const flush = () => this.flushEdits();
    addEventListener('pagehide', flush);
    return mergeRegister(
      () => removeEventListener('pagehide', flush),
      this.#editor.registerCommand(
        KEY_DOWN_COMMAND,
        ({ key }) => {
          // A shortcut may follow that leaves no time for it.
          if (key === 'Alt' || key === 'Control' || key === 'Meta') flush();
          return false;
        },
        COMMAND_PRIORITY_CRITICAL,
      ),
    );
  }

  /** Call it with each change of what the owner says. */
  follow(owner: TextOwner): void {
    // What the user has written until now isn't a part of the answer.
    if (owner.isStreaming && !this.#owner.isStreaming) {
      this.flushEdits();
      this.#endSettling();
      this.#caret = this.#isUserHere() ? this.#editor.getEditorState().read($readCaret) : undefined;
    }
    this.#owner = owner;
    this.#take();
    if (!owner.isStreaming && this.#editor.isEditable()) {
      this.#returnCaret();
      this.#typeHeldKeys();
    }
    // What is still on its way comes first.
    if (!owner.isStreaming && this.#quiet === undefined) this.#remember();
  }

  flushEdits(): void {
    if (this.#quiet === undefined) return;
    this.#endQuiet();
    const text = this.#read();
    // A state that is written anew may look another way, and would end the way forth.
    if (this.#restored) this.#parts = this.#restored;
    clearTimeout(this.#settling);
    this.#settling = setTimeout(() => {
      this.#settling = undefined;
      if (this.#isHeldBack) this.#take();
    }, settleMs);
    const basis = { owned: this.#owned, text: this.#told };
    const isNew = text !== this.#told;
    this.#told = text;
    // Also what the owner never heard of, such as a step back that was written over at once.
    this.#remember();
    if (!isNew) return;
    this.#owned = text;
    this.#owner.onChangeContent(text, basis);
  }

  /** What is selected, in the text that the owner has then. */
  readSelection(): DraftSelection | undefined {
    this.flushEdits();
    return this.#editor.getEditorState().read(() => this.#document.$readSelection?.());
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
    // Whoever composes a word would lose it.
    const isEditing =
      this.#quiet !== undefined || this.#settling !== undefined || this.#editor.isComposing();
    if (isEditing && !isStreaming) {
      this.#isHeldBack = true;
      log.debug('Skipping update while user is editing');
      return;
    }
    this.#write(content);
    if (content !== this.#owner.arrivedContent) return;
    this.#history.takeIn(this.#parts);
    this.#restored = undefined;
  }

  #write(content: string): void {
    this.#isHeldBack = false;
    this.#taken = content;
    this.#owned = content;
    // The selection is taken from nobody who writes somewhere else.
    const hasCaret = this.#isUserHere() && !this.#owner.isStreaming;
    this.#editor.update(
      () => {
        if (hasCaret) {
          $followCaret(this.#editor);
          $keepCaret(() => this.#document.$write(content));
        } else {
          this.#document.$write(content);
          $setSelection(null);
        }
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

  #isUserHere(): boolean {
    return this.#editor.getRootElement()?.contains(document.activeElement) ?? false;
  }

  #returnCaret(): void {
    const caret = this.#caret;
    this.#caret = undefined;
    if (!caret || !this.#isUserHere()) return;
    this.#editor.update(() => $placeCaret(findSamePlace(caret.text, caret.place, $readLetters())), {
      discrete: true,
      tag: [ownTag, HISTORIC_TAG, SKIP_SCROLL_INTO_VIEW_TAG],
    });
  }

  #typeHeldKeys(): void {
    if (this.#heldKeys.isEmpty) return;
    this.#editor.update(
      () => {
        if (!$getSelection()) $getRoot().selectEnd();
        this.#heldKeys.$type();
      },
      { discrete: true },
    );
    this.#noteEdit(quietMs);
  }

  #hasWindowSelection(): boolean {
    const { anchorNode = null } = getSelection() ?? {};
    return anchorNode !== null && this.#editor.getRootElement()?.contains(anchorNode) === true;
  }

  #read(): string {
    return this.#editor.getEditorState().read(() => {
      this.#parts = this.#document.$readParts();
      return this.#document.$read();
    });
  }

  #noteEdit(delayMs: number): void {
    clearTimeout(this.#quiet);
    this.#editedMs ??= performance.now();
    const leftMs = this.#editedMs + longestMs - performance.now();
    this.#quiet = setTimeout(() => this.flushEdits(), Math.min(delayMs, leftMs));
  }

  #endQuiet(): void {
    clearTimeout(this.#quiet);
    this.#quiet = undefined;
    this.#editedMs = undefined;
  }

  #endSettling(): void {
    clearTimeout(this.#settling);
    this.#settling = undefined;
  }

  #remember(): void {
    // Nobody wants to go back through the half-written syllables of a word.
    if (this.#editor.isComposing()) return;
    this.#history.push(this.#parts);
    this.tellHistory();
  }

  /** Handles the command in every case: the library's own history never acts here. */
  #go(step: () => readonly string[] | undefined): boolean {
    if (this.#owner.isStreaming) return true;
    // Who holds the keys down goes through many states: the owner gets the last.
    if (this.#restored === undefined) this.flushEdits();
    const parts = step();
    if (parts) this.#restore(parts);
    return true;
  }

  #restore(parts: readonly string[]): void {
    this.#editor.update(
      () => {
        const before = $readLetters();
        this.#document.$writeParts(parts);
        const after = $readLetters();
        if (after !== before) $placeCaret(findChangeEnd(before, after));
      },
      { discrete: true, tag: [ownTag, HISTORIC_TAG] },
    );
    this.#restored = parts;
    this.#noteEdit(paintedMs);
  }

  /** Tells toolbars whether there are steps back and forth, by the commands of the library. */
  tellHistory(): void {
    this.#editor.dispatchCommand(CAN_UNDO_COMMAND, this.#history.canUndo);
    this.#editor.dispatchCommand(CAN_REDO_COMMAND, this.#history.canRedo);
  }
}

/** The browser tells only later that a key or a click has moved the caret, which would be put back by then. */
function $followCaret(editor: LexicalEditor): void {
  const present = $isRangeSelection($getSelection())
    ? $createRangeSelectionFromDom(getSelection(), editor)
    : null;
  if (present) $setSelection(present);
}

/** The caret stays in its sentence and words stay selected, also when their paragraph is another one then. */
function $keepCaret(write: () => void): void {
  const caret = $readCaret();
  const selection = $getSelection();
  const keys = $isRangeSelection(selection) ? [selection.anchor.key, selection.focus.key] : [];
  write();
  const isThere = keys.every((key) => $getNodeByKey(key)?.isAttached());
  if (!caret || isThere) return;
  const text = $readLetters();
  const end = findSamePlace(caret.text, caret.place, text);
  const isSelection = caret.start !== caret.place;
  $placeSelection(isSelection ? findSamePlace(caret.text, caret.start, text) : end, end);
}
