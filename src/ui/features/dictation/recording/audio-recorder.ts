import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { DictationError, toDictationError } from './dictation-error.ts';
import { startLevelMeter } from './level-meter.ts';
import { playTone, startTone, stopTone } from './play-tone.ts';

/** "loading" lasts from the end of the recording until there is a text. */
export type SpeechState = 'idle' | 'recording' | 'loading';

export interface RecorderState {
  speechState: SpeechState;
  /** How loud it is at the microphone, from 0 to 100. */
  micVolume: number;
}

export interface AudioRecorderEvents {
  /** The recorder is busy until this resolves. The signal tells that nobody waits any more. */
  onRecordingProcessed?: (recording: Blob, signal: AbortSignal) => Promise<void>;
  onError?: (error: Error) => void;
  /** The recording ends by itself now, and is used like any other. */
  onMaxDurationReached?: () => void;
}

export interface AudioRecorder {
  start(): Promise<void>;
  /** Ends the recording and hands it on. */
  stop(): void;
  /** Leaves the microphone, whatever is going on. Nothing of the recording is used. */
  cancel(reason?: string): void;
}

/** One recording, from the first sound until it has been handed on. */
interface Recording {
  recorder: MediaRecorder;
  chunks: Blob[];
  cancelled: AbortController;
  leaveMicrophone: () => void;
}

export const maxDurationMs = 120_000;

const log = tagged('VeskTalk');

export const idleRecorder: RecorderState = { speechState: 'idle', micVolume: 0 };

/** Records what is said, one recording at a time. */
export function createAudioRecorder(
  events: AudioRecorderEvents,
  onChange: (state: RecorderState) => void,
): AudioRecorder {
  let state = idleRecorder;
  let recording: Recording | undefined;
  /** A start that still waits for the user's permission. Whoever stops meanwhile wins. */
  let starting: AbortController | undefined;

  const change = (changes: Partial<RecorderState>) => {
    state = { ...state, ...changes };
    onChange(state);
  };

  async function start(): Promise<void> {
    if (state.speechState === 'recording') {
      log.info('Recording already in progress');
      return;
    }
    if (starting) {
      log.info('Recording start already in progress');
      return;
    }
    if (state.speechState === 'loading') {
      log.info('Cannot start recording while transcription is in progress');
      return;
    }
    const own = new AbortController();
    starting = own;
    try {
      const stream = await openMicrophone(own.signal);
      if (!stream) return;
      recording = record(stream);
      starting = undefined;
      change({ speechState: 'recording' });
      await playTone(startTone);
      log.info('Audio recording started');
    } catch (error) {
      events.onError?.(toDictationError(ensureErrorObject(error)));
    } finally {
      if (starting === own) starting = undefined;
    }
  }

  function record(stream: MediaStream): Recording {
    const recorder = createMediaRecorder(stream);
    const stopMeter = startLevelMeter(stream, (micVolume) => {
      if (micVolume !== state.micVolume) change({ micVolume });
    });
    const timer = setTimeout(() => {
      log.info('Max recording duration reached, stopping');
      events.onMaxDurationReached?.();
      stop();
    }, maxDurationMs);
    const own: Recording = {
      recorder,
      chunks: [],
      cancelled: new AbortController(),
      leaveMicrophone() {
        clearTimeout(timer);
        stopMeter();
        stopTracks(stream);
      },
    };
    recorder.ondataavailable = ({ data }) => {
      if (data.size > 0) own.chunks.push(data);
    };
    // Also comes by itself, when the microphone is unplugged.
    recorder.onstop = () => void finish(own);
    return own;
  }

  async function finish(ended: Recording): Promise<void> {
    ended.leaveMicrophone();
    if (ended.cancelled.signal.aborted) return;
    change({ speechState: 'loading', micVolume: 0 });
    try {
      await handOn(ended);
    } catch (error) {
      const failure = ensureErrorObject(error);
      reportLogOnlyError(failure, 'Error processing audio recording');
      if (!ended.cancelled.signal.aborted) events.onError?.(failure);
    }
    // After a cancel there may be another one by now.
    if (recording !== ended) return;
    recording = undefined;
    change(idleRecorder);
  }

  async function handOn({ chunks, recorder, cancelled }: Recording): Promise<void> {
    if (chunks.length === 0) {
      log.info('No audio data captured');
      return;
    }
    const audio = new Blob(chunks, { type: recorder.mimeType || 'audio/webm' });
    log.info('Audio capture completed', {
      byteLength: audio.size,
      mimeType: audio.type,
      durationChunks: chunks.length,
    });
    await events.onRecordingProcessed?.(audio, cancelled.signal);
  }

  function stop(): void {
    if (starting) {
      log.info('Stop requested while recorder is still initializing; deferring');
      starting.abort();
      return;
    }
    if (!recording || recording.recorder.state === 'inactive') {
      log.info('No active recorder to stop');
      return;
    }
    recording.recorder.stop();
    recording.leaveMicrophone();
    change({ speechState: 'loading', micVolume: 0 });
    void playTone(stopTone);
    log.info('Audio recording stopped');
  }

  function cancel(reason = 'Recording cancelled'): void {
    if (starting) {
      log.info('Cancel requested while recorder is still initializing; deferring');
      starting.abort();
      return;
    }
    if (!recording) return;
    log.info(reason);
    const { recorder, cancelled, leaveMicrophone } = recording;
    recording = undefined;
    cancelled.abort();
    if (recorder.state !== 'inactive') recorder.stop();
    leaveMicrophone();
    change(idleRecorder);
  }

  return { start, stop, cancel };
}

/** Undefined when the user has changed their mind before they could speak. */
async function openMicrophone(signal: AbortSignal): Promise<MediaStream | undefined> {
  // Absent where the page isn't served safely.
  const devices = navigator.mediaDevices as MediaDevices | undefined;
  if (!devices?.getUserMedia) throw new DictationError('not_available');
  const { surface, platform } = getEnvironmentContext() ?? {};
  if (surface === 'desktop' && platform === 'darwin') {
    const permission = await getp('platform-actions').getMicrophonePermissionStatus();
    if (permission === 'denied' || permission === 'restricted') {
      log.warn(`Microphone permission ${permission}`);
      throw new DictationError('permission_denied');
    }
    if (signal.aborted) {
      log.info('Aborting recording start — stop/cancel arrived during permission request');
      return undefined;
    }
  }
  const stream = await devices.getUserMedia({ audio: true });
  if (!signal.aborted) return stream;
  log.info('Aborting recording start — stop/cancel arrived during getUserMedia');
  stopTracks(stream);
  return undefined;
}

/** Records already. */
function createMediaRecorder(stream: MediaStream): MediaRecorder {
  try {
    const recorder = new MediaRecorder(stream);
    recorder.start();
    return recorder;
  } catch (error) {
    stopTracks(stream);
    throw error;
  }
}

function stopTracks(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}
