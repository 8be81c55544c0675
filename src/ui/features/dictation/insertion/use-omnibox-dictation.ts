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

export type VoiceInput = ReturnType<typeof useOmniboxDictation>;

/** Dictation into a field. */
export function useOmniboxDictation({ containerKey, ...field }: DictationOptions) {
  const { saveCursorPosition, insertTranscriptionAtCursor, showInserted } =
    useTranscriptionInsertion(field);
  const talk = useVeskTalk({ onQueryUpdate: insertTranscriptionAtCursor, containerKey });
  const { isActive, isEnabled, micVolume, showMicButton, showOverlayButtons, speechState } = talk;
  const { inputRef } = field;
  const wasActive = useRef(false);
  useLayoutEffect(() => {
    if (wasActive.current && !isActive) {
      showInserted();
      // The buttons that had the keyboard are gone, also when nothing could be understood.
      if (document.activeElement === document.body) inputRef.current?.focus();
    }
    wasActive.current = isActive;
  }, [isActive, showInserted, inputRef]);
  return {
    isActive,
    isEnabled,
    micVolume,
    showMicButton,
    showOverlayButtons,
    speechState,
    onStartRecording() {
      saveCursorPosition();
      void talk.startRecording();
    },
    onStopRecording: talk.confirmRecording,
    onCancel: talk.cancel,
  };
}
