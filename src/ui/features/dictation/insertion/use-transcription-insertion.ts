import { type RefObject, useCallback, useRef } from 'react';
import { mergeTranscript } from './merge-transcript.ts';

/** A field of one line or of many. */
export interface DictationInput {
  readonly selectionStart: number | null | undefined;
  focus: () => void;
  setSelectionRange: (start: number, end: number) => void;
}

export interface TranscriptionInsertionOptions {
  inputRef: RefObject<DictationInput | null>;
  text: string;
  setText: (text: string) => void;
}

/** Puts what was said where the caret stood when the user began to speak. */
export function useTranscriptionInsertion({
  inputRef,
  text,
  setText,
}: TranscriptionInsertionOptions) {
  const position = useRef<number | undefined>(undefined);
  const saveCursorPosition = useCallback(() => {
    position.current = inputRef.current?.selectionStart ?? undefined;
  }, [inputRef]);
  const insertTranscriptionAtCursor = (transcript: string) => {
    const merged = mergeTranscript(text, transcript, position.current);
    setText(merged.text);
    inputRef.current?.focus();
    // The field has the new text then.
    requestAnimationFrame(() => inputRef.current?.setSelectionRange(merged.caret, merged.caret));
  };
  return { saveCursorPosition, insertTranscriptionAtCursor };
}
