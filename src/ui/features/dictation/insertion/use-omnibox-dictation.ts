import { useLayoutEffect, useRef } from 'react';
import { useVeskTalk } from '../transcription/use-vesk-talk.ts';
import {
  type TranscriptionInsertionOptions,
  useTranscriptionInsertion,
} from './use-transcription-insertion.ts';

export interface DictationOptions extends TranscriptionInsertionOptions {
  /** What the text is for, such as a conversation. Another one ends the dictation. */
  containerKey?: string | undefined;
}

/**
 * Dictation into a field.
 *
 * @param isShown whether its controls are there, which take room and the keyboard from the field.
 */
export function useOmniboxDictation(
  { containerKey, ...field }: DictationOptions,
  isShown: boolean,
) {
  const { saveCursorPosition, insertTranscriptionAtCursor, showInserted } =
    useTranscriptionInsertion(field);
  const talk = useVeskTalk({ onQueryUpdate: insertTranscriptionAtCursor, containerKey });
  const { inputRef } = field;
  const wasShown = useRef(false);
  useLayoutEffect(() => {
    if (wasShown.current && !isShown) {
      showInserted();
      // The buttons that had the keyboard are gone, also when nothing could be understood.
      if (document.activeElement === document.body) inputRef.current?.focus();
    }
    wasShown.current = isShown;
  }, [isShown, showInserted, inputRef]);
  return {
    isActive: talk.isActive,
    micVolume: talk.micVolume,
    speechState: talk.speechState,
    start() {
      saveCursorPosition();
      void talk.startRecording();
    },
    confirm: talk.confirmRecording,
    cancel: talk.cancel,
  };
}
