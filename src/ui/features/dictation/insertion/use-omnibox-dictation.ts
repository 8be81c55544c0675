import { useLayoutEffect } from 'react';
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
  useLayoutEffect(() => {
    if (!isActive) showInserted();
  }, [isActive, showInserted]);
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
    onCancel() {
      talk.cancel();
      field.inputRef.current?.focus();
    },
  };
}
