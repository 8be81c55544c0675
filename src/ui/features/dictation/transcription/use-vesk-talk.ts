/*
 * Runs a dictation from microphone to text. Confirming stops the recorder, which hands its audio
 * to onRecordingProcessed; that waits for the user, converts the audio, has it transcribed with
 * retries and passes the words to onQueryUpdate. Cancelling, unmounting or a new containerKey
 * aborts the signal that each of these steps heeds, so late results are dropped. The limit flag
 * lives beside the recorder's state and must be cleared between recordings.
 */
import { useEffect, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { isApiResponseError, isCloudFault } from '#api/api-response-error.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff, retryWithBackoff } from '#runtime/retry-with-backoff.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { maxDurationMs } from '../recording/audio-recorder.ts';
import { DictationError } from '../recording/dictation-error.ts';
import { useAudioRecorder } from '../recording/use-audio-recorder.ts';
import { canAcceptTranscription, isWindowHidden, waitForUser } from './can-accept-transcription.ts';
import { convertAudioToPcmBase64 } from './convert-audio-to-pcm.ts';
import {
  dictationCancelEvent,
  dictationConfirmEvent,
  dictationStartEvent,
} from './dictation-events.ts';

export interface VeskTalkOptions {
  /** Called with the words that were said. */
  onQueryUpdate: (transcript: string) => void;
  /** What the text is for, such as a conversation. Nothing that was said for one lands in another. */
  containerKey?: string | undefined;
}

class TranscriptionError extends Error {
  override name = 'TranscriptionError';
}

const log = tagged('VeskTalk');
const tags = { feature: 'vesk_talk' };

/** Dictation: the user speaks, confirms, and gets a text. */
export function useVeskTalk({ onQueryUpdate, containerKey }: VeskTalkOptions) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  // Set when the time limit ends a recording, and read once its text has arrived, to explain why
  // it stopped. Nothing is rendered from it, so a ref is enough.
  const hasReachedLimit = useRef(false);

  const recorder = useAudioRecorder({
    async onRecordingProcessed(recording, signal) {
      log.info('Processing audio recording for transcription', {
        size: recording.size,
        type: recording.type,
      });
      // Waiting comes before the check below, which would otherwise discard the recording of a
      // user who is briefly at another window. An abort ends the wait too, hence the test after
      // it.
      await waitForUser(signal);
      if (signal.aborted) return;
      if (!(await canAcceptTranscription())) {
        log.warn('Discarding audio recording: window is not visible or focused');
        return;
      }
      try {
        const audio = await convertAudioToPcmBase64(recording);
        if (signal.aborted) return;
        const { transcription } = await transcribePatiently(audio, signal);
        // Checked again after each wait: a cancel or a change of container may have come
        // meanwhile, and this text would land in the wrong place.
        if (signal.aborted) return;
        log.info('Transcription successful', { transcriptLength: transcription.length });
        onQueryUpdate(transcription);
        if (hasReachedLimit.current) {
          // 120,000 ms / 60,000 gives the 2 minutes shown to the user.
          const minutes = maxDurationMs / 60_000;
          showSnackbar({ title: t('vesk_talk_limit_reached', { minutes }) });
        }
      } catch (error) {
        // Failures end here and don't reach the recorder, which would report them a second time
        // through onError as a failed recording.
        if (signal.aborted) return;
        const { message } = ensureErrorObject(error);
        const failure = new TranscriptionError(message, { cause: error });
        reportNonFatalError(failure, t('vesk_talk_transcription_failed'), tags);
      } finally {
        // After a cancel a new recording may already be running, and the flag is then its own.
        if (!signal.aborted) hasReachedLimit.current = false;
      }
    },
    onError: (error) => reportNonFatalError(error, t(messageKeyOf(error)), tags),
    onMaxDurationReached() {
      hasReachedLimit.current = true;
    },
  });
  const { speechState, micVolume, startRecording, stopRecording, cancelRecording } = recorder;
  // Also true while the text is awaited, so hiding the window can still cancel the transcription.
  const isActive = speechState !== 'idle';

  // biome-ignore lint/correctness/useExhaustiveDependencies: what is said belongs to one of them
  useEffect(
    () => () => cancelRecording('Container changed while recording, canceling VeskTalk'),
    [containerKey, cancelRecording],
  );

  useEffect(() => {
    if (!isActive) return;
    const cancelWhenHidden = async () => {
      // The event alone doesn't decide. Outside the desktop app isWindowHidden is false, so
      // switching browser tabs cancels nothing.
      if (await isWindowHidden()) cancelRecording();
    };
    document.addEventListener('visibilitychange', cancelWhenHidden);
    return () => document.removeEventListener('visibilitychange', cancelWhenHidden);
  }, [isActive, cancelRecording]);

  return {
    speechState,
    micVolume,
    isActive,
    startRecording() {
      hasReachedLimit.current = false;
      reportQepEvent(dictationStartEvent);
      return startRecording();
    },
    confirmRecording() {
      reportQepEvent(dictationConfirmEvent);
      stopRecording();
    },
    cancel() {
      reportQepEvent(dictationCancelEvent);
      cancelRecording();
      hasReachedLimit.current = false;
    },
  };
}

/** With the longest pauses between them: five minutes. The user may cancel at any time. */
const attemptsWhileAway = 30;
const attemptsAfterFaults = 3;

/** Nobody wants to say two minutes of text again because their train went through a tunnel. */
function transcribePatiently(audio: string, signal: AbortSignal) {
  return retryWithBackoff(() => getp('speech-to-text').transcribe(audio, 'audio/pcm'), {
    numAttempts: attemptsWhileAway,
    backoff: new Backoff(1000, 10_000),
    signal,
    logError(failure, attempt) {
      // The limit depends on the latest failure, not on numAttempts alone. Throwing instead of
      // logging gives up early, as it does once the signal is aborted.
      if (signal.aborted || attempt >= attemptsFor(failure)) throw failure;
      log.warn('Transcription failed', { attempt });
    },
  });
}

function attemptsFor(failure: unknown): number {
  // Failures that are no API response, such as a lost connection, get the full 30. A response that
  // isn't a cloud fault gets 1, a status of 500 gets 3, and other cloud faults get 30 again.
  if (!isApiResponseError(failure)) return attemptsWhileAway;
  if (!isCloudFault(failure)) return 1;
  // It has had the recording and can't cope with it. Other faults are those of a cloud that isn't there.
  return failure.status === 500 ? attemptsAfterFaults : attemptsWhileAway;
}

/**
 * A missing device and a missing browser feature share one message. Errors without a type, such as
 * a MediaRecorder that won't start, get the general one.
 */
function messageKeyOf(error: Error) {
  if (!(error instanceof DictationError)) return 'vesk_talk_recording_failed';
  return error.errorType === 'permission_denied'
    ? 'vesk_talk_microphone_access_denied'
    : 'vesk_talk_microphone_not_available';
}
