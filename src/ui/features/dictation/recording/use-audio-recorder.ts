/*
 * Ties one audio recorder to a component's life and mirrors its state into React. The recorder is
 * created once, on the first render, and reaches the current callbacks through a ref, so its
 * methods stay the same across renders.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type AudioRecorderEvents, createAudioRecorder, idleRecorder } from './audio-recorder.ts';

/** Records what the user says while the component is there. */
export function useAudioRecorder(events: AudioRecorderEvents = {}) {
  const latest = useRef(events);
  useLayoutEffect(() => {
    latest.current = events;
  });
  const [state, setState] = useState(idleRecorder);
  const [recorder] = useState(() =>
    createAudioRecorder(
      {
        // The promise is passed on because the recorder stays in "loading" until it settles.
        onRecordingProcessed: async (...recording) =>
          latest.current.onRecordingProcessed?.(...recording),
        onError: (error) => latest.current.onError?.(error),
        onMaxDurationReached: () => latest.current.onMaxDurationReached?.(),
      },
      setState,
    ),
  );
  useEffect(() => () => recorder.cancel('Recording stopped due to unmount'), [recorder]);
  return {
    ...state,
    startRecording: recorder.start,
    stopRecording: recorder.stop,
    cancelRecording: recorder.cancel,
  };
}
