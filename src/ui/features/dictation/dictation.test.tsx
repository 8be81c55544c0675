/*
 * Tries dictation in a real browser, from the click on the microphone to the text in the field.
 * Two ends are replaced: the microphone gives the stream of an oscillator, and the speech service
 * answers from a mock, so a test decides what is heard and when the words arrive. The streams are
 * collected across the tests, and after each one none may still be live. The table at the end
 * tries the merging of texts alone, without drawing anything.
 */
import { useRef, useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ApiResponseError } from '#api/api-response-error.ts';
import { getRecentErrors } from '#runtime/errors/recent-errors.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { DictationControl } from './entry.ts';
import { mergeTranscript } from './insertion/merge-transcript.ts';
import { maxDurationMs } from './recording/audio-recorder.ts';

/**
 * Typed as the service is called, so that a test can look at the audio and its type as well as
 * choose the answer.
 */
const transcribe = vi.fn<(audio: unknown, type: string) => Promise<{ transcription: string }>>();
const others = startTestProcess();
others.provide('speech-to-text', { transcribe });
others.provide('product-logging', { reportQepEvent: async (event) => event });

/**
 * Replaced for the whole file, so no test needs a device or the browser's permission.
 */
const microphone = vi.spyOn(navigator.mediaDevices, 'getUserMedia');
const streams: MediaStream[] = [];

/** What a microphone hears beside a machine that hums. */
async function hum(): Promise<MediaStream> {
  // The oscillator runs into a node that offers its sound as a stream, so recording and level
  // measuring work on real samples. The stream is kept in the list to let the tests check that it
  // was closed.
  const context = new AudioContext();
  const ear = new MediaStreamAudioDestinationNode(context);
  const sound = new OscillatorNode(context);
  sound.connect(ear);
  sound.start();
  streams.push(ear.stream);
  return ear.stream;
}

/**
 * A stopped track stays in its stream as 'ended', so tracks of earlier tests don't count here.
 */
const openTracks = () =>
  streams.flatMap((stream) => stream.getTracks()).filter((track) => track.readyState === 'live');

/**
 * Holds the text as a real form would, so what dictation sets comes back to it as a prop. The
 * tests count on the starting text.
 */
function Field({ containerKey }: { containerKey?: string }) {
  const inputRef = useRef<HTMLInputElement>(null);
  const [text, setText] = useState('Compare with last year');
  return (
    <>
      <input ref={inputRef} value={text} onChange={(event) => setText(event.target.value)} />
      <DictationControl
        inputRef={inputRef}
        text={text}
        setText={setText}
        containerKey={containerKey}
      />
    </>
  );
}

/**
 * Locators search anew at each use, so they can be made before anything is drawn and outlive a
 * change of buttons.
 */
const button = (name: string) => page.getByRole('button', { name });
const field = page.getByRole('textbox');
const waveform = page.getByRole('status');

/** Begins to speak, and has been heard. */
async function speak(): Promise<void> {
  // The name of the waveform shows that recording has begun, and six bars with sound show that
  // audio has really come in. Confirming earlier could send next to nothing.
  await button('Dictate').click();
  await expect.element(waveform).toHaveAccessibleName('Recording audio');
  await expect
    .poll(() => waveform.element().querySelectorAll('[data-has-sound="true"]').length)
    .toBeGreaterThan(5);
}

beforeEach(() => {
  // The reset also drops answers queued for one call, which a failed test may have left.
  // Afterwards each call gives 'the budget' unless a test says otherwise.
  transcribe.mockReset().mockResolvedValue({ transcription: 'the budget' });
  microphone.mockReset().mockImplementation(hum);
});
afterEach(async () => {
  // Done here because a test that fails halfway never reaches its own return to real timers.
  vi.useRealTimers();
  await expect.poll(openTracks).toEqual([]);
});

test('what is said lands where the caret stood, and the keyboard is back in the field', async () => {
  await renderInTheme(<Field />);
  await field.click();
  // Position 7 is right behind 'Compare', so the words must bring a space in front and use the one
  // that is there behind them.
  (field.element() as HTMLInputElement).setSelectionRange(7, 7);
  await speak();
  await button('Confirm').click();
  await expect.element(field).toHaveValue('Compare the budget with last year');
  await expect.element(field).toHaveFocus();
  const caret = () => (field.element() as HTMLInputElement).selectionStart;
  await expect.poll(caret).toBe('Compare the budget'.length);
  // Typing proves more than the caret's number: the sign lands behind the inserted words only if
  // the field has both focus and caret.
  await userEvent.keyboard('!');
  await expect.element(field).toHaveValue('Compare the budget! with last year');

  const [audio, type] = transcribe.mock.lastCall ?? [];
  expect(type).toBe('audio/pcm');
  // atob gives one character for each byte. The view of 16-bit numbers below throws if the count
  // of bytes is odd.
  const bytes = Uint8Array.from(atob(String(audio)), (letter) => letter.charCodeAt(0));
  const samples = new Int16Array(bytes.buffer);
  // More than five levels of 50 ms, at 16,000 samples a second.
  expect(samples.length).toBeGreaterThan(4000);
  // The slice keeps the number of arguments within what a call can take. The loudest 16-bit sample
  // is 32,767, so more than 10,000 means a clear sound and not noise or silence.
  expect(Math.max(...samples.slice(0, 50_000))).toBeGreaterThan(10_000);
});

test('who cancels while the browser asks for the microphone leaves it as soon as it is there', async () => {
  const permission = Promise.withResolvers<void>();
  // The hum starts only after the permission, so the stream comes into being when nobody is there
  // to use it.
  microphone.mockImplementation(async () => permission.promise.then(hum));
  const screen = await renderInTheme(<Field />);
  await button('Dictate').click();
  // The microphone is still shown while the browser asks. A second click must not ask again.
  await button('Dictate').click();
  expect(microphone).toHaveBeenCalledOnce();
  await screen.unmount();
  // Emptied so that the wait below sees the stream of this test and no earlier one. Without that
  // wait, the check for open tracks would pass before there was a track.
  streams.length = 0;
  permission.resolve();
  await expect.poll(() => streams.length).toBe(1);
  await expect.poll(openTracks).toEqual([]);
});

test('a cancelled text never arrives, not even in the dictation after it', async () => {
  const first = Promise.withResolvers<{ transcription: string }>();
  // Holds for the first call alone. The second dictation gets the usual answer, so the two texts
  // can be told apart.
  transcribe.mockReturnValueOnce(first.promise);
  await renderInTheme(<Field />);
  await speak();
  await button('Confirm').click();
  await expect.poll(() => transcribe.mock.calls.length).toBe(1);
  await button('Cancel').click();
  await speak();
  // The old answer arrives in the middle of the new recording, when a mix-up would be easiest.
  first.resolve({ transcription: 'too late' });
  await button('Confirm').click();
  await expect.element(field).toHaveValue('Compare with last year the budget');
});

test('some time without the cloud costs no words', async () => {
  // Four calls fail and the fifth falls back to the usual answer.
  for (const _ of [1, 2, 3, 4]) transcribe.mockRejectedValueOnce(new Error('No connection'));
  await renderInTheme(<Field />);
  await speak();
  // Intervals stay real, and the faked clock also runs on with real time, so what waits for the
  // page isn't stuck.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  await button('Confirm').click();
  const attemptsAfter = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    return transcribe.mock.calls.length;
  };
  // Each poll moves the clock on by ten seconds, so the test needn't know how long the pauses
  // between attempts are.
  await expect.poll(() => attemptsAfter(10_000)).toBe(5);
  vi.useRealTimers();
  await expect.element(field).toHaveValue('Compare with last year the budget');
});

test('what is written while the words are awaited stays', async () => {
  const answer = Promise.withResolvers<{ transcription: string }>();
  transcribe.mockReturnValueOnce(answer.promise);
  await renderInTheme(<Field />);
  await speak();
  await button('Confirm').click();
  await expect.poll(() => transcribe.mock.calls.length).toBe(1);
  // The field is now 23 characters long, but the words belong at 22, where the old text ended.
  // They must come before the new sign, not behind it.
  await field.fill('Compare with last year!');
  answer.resolve({ transcription: 'the budget' });
  await expect.element(field).toHaveValue('Compare with last year the budget!');
});

test('by keyboard: Enter begins, Escape ends it, and the field has the keyboard again', async () => {
  await renderInTheme(<Field />);
  (button('Dictate').element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  // The focused microphone is gone by now, which would leave the keyboard with the page itself.
  await expect.element(button('Confirm')).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  await expect.element(field).toHaveFocus();
  await expect.element(button('Dictate')).toBeVisible();
});

test('another conversation ends the dictation, and nothing of it is sent', async () => {
  const screen = await renderInTheme(<Field containerKey="one" />);
  await speak();
  await screen.rerender(<Field containerKey="two" />);
  await expect.element(button('Dictate')).toBeVisible();
  expect(transcribe).not.toHaveBeenCalled();
});

test('the longest recording ends by itself and is used', async () => {
  await renderInTheme(<Field />);
  // Must come before speaking: a timeout set with the real clock wouldn't follow the jump below.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  await speak();
  await vi.advanceTimersByTimeAsync(maxDurationMs);
  vi.useRealTimers();
  await expect.element(field).toHaveValue('Compare with last year the budget');
  await expect.element(page.getByText(/^Dictation ends after 2 minutes/)).toBeVisible();
});

test('a recording that ends while the user reads elsewhere waits for them', async () => {
  const hasFocus = vi.spyOn(document, 'hasFocus');
  await renderInTheme(<Field />);
  await speak();
  hasFocus.mockReturnValue(false);
  // Ends the recording from the side of the microphone, without a click on Confirm.
  for (const track of openTracks()) track.stop();
  await expect.element(waveform).toHaveAccessibleName('Transcribing...');
  // Waits until the focus has been asked for. Otherwise the next line could pass merely because it
  // came too early.
  await expect.poll(() => hasFocus.mock.calls.length).toBeGreaterThan(0);
  expect(transcribe).not.toHaveBeenCalled();
  // The true answer has to be back before the event, in case the focus is asked for again.
  hasFocus.mockRestore();
  window.dispatchEvent(new Event('focus'));
  await expect.element(field).toHaveValue('Compare with last year the budget');
});

test.each([
  ['NotAllowedError', 'We don’t have access to your microphone.'],
  ['NotFoundError', 'We couldn’t use the microphone on this device.'],
  ['AbortError', 'Something went wrong while recording.'],
])('%s is explained', async (name, message) => {
  // The cases differ in the name of the exception alone, so that is what must choose the message.
  microphone.mockRejectedValue(new DOMException('No', name));
  await renderInTheme(<Field />);
  await button('Dictate').click();
  await expect.poll(() => getRecentErrors()[0]?.message).toContain(message);
  await expect.element(button('Dictate')).toBeVisible();
});

test('a text that can’t be had is explained, and the field keeps its own', async () => {
  // Refuses every call, so no later attempt could bring a text after all.
  transcribe.mockRejectedValue(new ApiResponseError('speechToText', 400, {}));
  await renderInTheme(<Field />);
  await speak();
  await button('Confirm').click();
  await expect.poll(() => getRecentErrors()[0]?.message).toContain('We couldn’t understand');
  await expect.element(field).toHaveValue('Compare with last year');
  await expect.element(field).toHaveFocus();
});

// Without a position the words go to the end. Spaces around them are dropped and one is put in
// where words would touch, but none before a comma or between Japanese characters. At 4 in 'Say
// it' the caret is behind the space, which is used again: 'Say why it', with the caret at 7.
test.each([
  ['', undefined, 'Hello', 'Hello|'],
  ['Say it', undefined, ' and why ', 'Say it and why|'],
  ['Say it', 4, 'why', 'Say why| it'],
  ['Say, please', 3, 'why', 'Say why|, please'],
  ['Say it', 3, '', 'Say| it'],
  ['予算を', undefined, '比べて', '予算を比べて|'],
])('%j with a caret at %s takes %j', (text, position, said, expected) => {
  const { text: merged, caret } = mergeTranscript(text, said, position);
  // Draws the caret as a bar, so one comparison covers both the text and the position.
  expect(`${merged.slice(0, caret)}|${merged.slice(caret)}`).toBe(expected);
});
