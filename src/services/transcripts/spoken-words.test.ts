/*
 * Tests speech-to-text and transcripts together, since both reach the cloud through the same
 * mocked callApiV2. Each test queues one-time answers in the order in which its calls will use
 * them, so the order of calls matters. The mock is not reset between the tests.
 */
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startSpeechToTextService } from '#services/speech-to-text/start-speech-to-text-service.ts';
import { startTranscriptsService } from './start-transcripts-service.ts';

const callApiV2 = vi.fn();
startTestProcess().provide('hvk-api', { callApiV2 });
await startService('speech-to-text', startSpeechToTextService, 'nonFatal');
await startService('transcripts', startTranscriptsService, 'nonFatal');

test('a recording becomes text; an empty one isn’t sent', async () => {
  const speech = getp('speech-to-text');
  // The second answer has no transcription, which must come out as an empty text and not as
  // undefined.
  callApiV2.mockResolvedValueOnce({ transcription: 'Hello' }).mockResolvedValueOnce({});
  const recording = new Uint8Array([1, 2, 3]);
  expect(await speech.transcribe(recording, 'audio/webm;codecs=opus')).toEqual({
    transcription: 'Hello',
  });
  expect(await speech.transcribe('AQID', 'audio/pcm', { vadFilter: true })).toEqual({
    transcription: '',
  });
  // Only the second argument of each call is compared, and only the listed fields. Bytes and
  // strings are both passed on as they came.
  expect(callApiV2.mock.calls.map(([, argument]) => argument)).toMatchObject([
    { audio_data: recording, audio_format: { '.tag': 'webm' } },
    { audio_data: 'AQID', audio_format: { '.tag': 'pcm' }, vad_filter: { '.tag': 'enabled' } },
  ]);
  await expect(speech.transcribe('', 'audio/pcm')).rejects.toThrow('Audio data is empty');
  // Still the two calls from above, so the empty recording was refused before reaching the API.
  expect(callApiV2).toHaveBeenCalledTimes(2);
});

test('transcripts come from files and from search results', async () => {
  const transcripts = getp('transcripts');
  // Without an end time the segment ends where it starts, at 1.5 seconds.
  callApiV2.mockResolvedValueOnce({ segments: [{ start_time_seconds: 1.5, text: 'Hi' }] });
  expect(await transcripts.fetchTranscriptFromNzq('uuid')).toEqual([
    { startTimeSeconds: 1.5, endTimeSeconds: 1.5, text: 'Hi', source: 'nzq' },
  ]);
  // An answer without segments is an empty transcript, whereas a failed call must reach the caller
  // as an error.
  callApiV2.mockResolvedValueOnce({}).mockRejectedValueOnce(new Error('gone'));
  expect(await transcripts.fetchTranscript('file')).toEqual([]);
  await expect(transcripts.fetchTranscript('file')).rejects.toThrow('gone');
  // No answer is queued for this one, as the check comes before the call.
  await expect(transcripts.fetchTranscript('')).rejects.toThrow('File ID is required');
});
