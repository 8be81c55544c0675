import { type RefObject, useCallback, useLayoutEffect, useRef } from 'react';
import { flushSync } from 'react-dom';
import { anchorElement } from '#ui/design/overlay/anchor.ts';
import type { TextInputHandle } from '#ui/design/text-field/text-input-element.tsx';
import { mergeTranscript } from './merge-transcript.ts';

/** A field of one line or of many. */
export type DictationInput = HTMLInputElement | HTMLTextAreaElement | TextInputHandle;

export interface TranscriptionInsertionOptions {
  inputRef: RefObject<DictationInput | null>;
  text: string;
  setText: (text: string) => void;
  /** Called with the place of the new words, once the field has them. */
  onInserted?: ((start: number, end: number) => void) | undefined;
}

/** Puts what was said where the caret stood when the user began to speak. */
export function useTranscriptionInsertion(options: TranscriptionInsertionOptions) {
  const { inputRef } = options;
  // The user may write on until the words are there.
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });
  const position = useRef<number | undefined>(undefined);
  const inserted = useRef<{ start: number; end: number }>(undefined);
  const saveCursorPosition = useCallback(() => {
    position.current = inputRef.current?.selectionStart ?? undefined;
  }, [inputRef]);
  const insertTranscriptionAtCursor = useCallback(
    (transcript: string) => {
      const { text, setText } = latest.current;
      const merged = mergeTranscript(text, transcript, position.current);
      // A field that gets its text later puts the caret at the end.
      flushSync(() => setText(merged.text));
      inputRef.current?.focus();
      inputRef.current?.setSelectionRange(merged.caret, merged.caret);
      inserted.current = { start: merged.caret - transcript.trim().length, end: merged.caret };
    },
    [inputRef],
  );
  /** Scrolls to the new words, once the field has its whole room again. */
  const showInserted = useCallback(() => {
    if (!inserted.current) return;
    const { start, end } = inserted.current;
    inserted.current = undefined;
    const { text, onInserted } = latest.current;
    const element = anchorElement(inputRef);
    // Nothing but typing brings the caret into view.
    if (end === text.length) element?.scrollTo(element.scrollWidth, element.scrollHeight);
    onInserted?.(start, end);
  }, [inputRef]);
  return { saveCursorPosition, insertTranscriptionAtCursor, showInserted };
}
