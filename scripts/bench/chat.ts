/*
 * Drives a signed-in application through chats and times three things: Enter until the question
 * shows, the frames while a long answer grows, and the opening of a long chat. Each has a
 * reference from the same run, so a slow machine shows in both. The clocks of `timeToPaint` and
 * `timeToOpen` run inside the page, which keeps the way from this process to the browser out of
 * the result. The launcher only creates the stored chats; what is timed happens in the main
 * window.
 */
import type { Page } from 'playwright-core';
import { takeMesh } from '#test/page-mesh.ts';
import { startSignedIn } from '#test/signed-in-application.ts';
import type { Measurement } from './figure.ts';
import { frameTimes } from './page/frame-times.ts';

const rounds = 12;
const reportLength = 10_000;
/** Milliseconds: the assistant writes a few hundred words a second at most. */
const reportTimeoutMs = 600_000;
/**
 * Also stands between double quotes in a CSS selector, so it can't hold one itself.
 */
const field = 'Message to Vesk';

/** What users feel of a chat: the answer to Enter, long answers and long chats. */
const measureChat: Measurement = async () => {
  await using application = await startSignedIn();
  const main = await application.page('main');
  await main.getByTestId('NavTab-chat').click();
  await main.getByLabel(field).waitFor();

  const questions: number[] = [];
  const keys: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    // The number keeps an earlier question from passing for this one.
    const text = `Question ${round} about the antenna`;
    keys.push(await timeToPaint(main, 'x', `textarea[aria-label="${field}"]`, 'x'));
    // Replaces the typed "x", so the question goes out without it.
    await main.getByLabel(field).fill(text);
    questions.push(await timeToPaint(main, 'Enter', 'article', text));
    await main.getByRole('button', { name: 'Send' }).waitFor({ timeout: 60_000 });
  }

  const idle = await frameTimes(main, () => main.waitForTimeout(1000));
  await main.getByLabel(field).fill(`Write a report of ${reportLength} words about the harbor`);
  await main.keyboard.press('Enter');
  // Without this wait, the "Send" button from before the turn could end the measurement at once.
  await main.getByRole('button', { name: 'Stop turn' }).waitFor();
  const busy = await frameTimes(main, () =>
    main.getByRole('button', { name: 'Send' }).waitFor({ timeout: reportTimeoutMs }),
  );

  const launcher = await application.page('launcher');
  // `createChat` needs the `testMesh` that it reads in this page.
  await takeMesh(launcher);
  const [short, long] = [await createChat(launcher, 10), await createChat(launcher, 1000)];
  const openings: Record<'short' | 'long', number[]> = { short: [], long: [] };
  for (let round = 0; round < rounds; round += 1) {
    // Taking turns matters: opening the chat that is already open would change no address and find
    // its last line at once.
    openings.short.push(await timeToOpen(main, short, 10));
    openings.long.push(await timeToOpen(main, long, 1000));
  }
  return [
    {
      name: 'Enter pressed to question and first progress on screen',
      unit: 'ms',
      samples: questions,
      reference: { name: 'A letter typed into the field', samples: keys },
      aim: 16,
    },
    {
      name: `Frame while an answer of ${reportLength} words grows`,
      unit: 'ms',
      samples: busy,
      reference: { name: 'The same page at rest', samples: idle },
      aim: 17,
    },
    {
      name: 'Chat of 1,000 messages opened',
      unit: 'ms',
      samples: openings.long,
      reference: { name: 'Chat of 10 messages opened', samples: openings.short },
    },
  ];
};
export default measureChat;

/** From the key's event until the frame is drawn in which an element has this text. */
async function timeToPaint(page: Page, key: string, selector: string, text: string) {
  // Not awaited yet: the listener must be in place before the key is pressed, and the promise
  // settles only after it.
  const time = page.evaluate(
    ([selector = '', text = '']) =>
      new Promise<number>((resolve) => {
        const isThere = () =>
          [...document.querySelectorAll(selector)].some((it) =>
            (it instanceof HTMLTextAreaElement ? it.value : it.textContent)?.includes(text),
          );
        const startedAt = (event: Event) => {
          // Looks once a frame, just before it is drawn. For a key at 100 and frames at 110 and
          // 126, a text first found in the second gives 26.
          const look = () =>
            requestAnimationFrame(() =>
              isThere() ? resolve(performance.now() - event.timeStamp) : look(),
            );
          look();
        };
        addEventListener('keydown', startedAt, { capture: true, once: true });
      }),
    [selector, text],
  );
  await page.getByLabel(field).focus();
  await page.keyboard.press(key);
  return time;
}

/** @returns its id. */
function createChat(page: Page, length: number): Promise<string> {
  return page.evaluate(async (length) => {
    const service = testMesh.getp('conversation');
    const { id } = await service.createNewConversation();
    const messages = Array.from({ length }, (_, index) => {
      const text = `Line ${index + 1} of ${length}: **the antenna** is\n\n- higher\n- lighter`;
      const value = { text, attachments: [], cited: [], context: [] };
      const type = index % 2 ? ('assistantMessage' as const) : ('userMessage' as const);
      return { id: `m${index}`, status: 'success' as const, messageType: { case: type, value } };
    });
    await service.appendFullMessages(id, messages);
    return id;
  }, length);
}

function timeToOpen(page: Page, id: string, length: number): Promise<number> {
  return page.evaluate(
    async ([id, text = '']) => {
      const start = performance.now();
      location.hash = `#/chat?conversationId=${id}`;
      // Only the last article counts, and its text names the length, so the chat shown before
      // can't match.
      const isThere = () =>
        [...document.querySelectorAll('article')].at(-1)?.textContent?.includes(text);
      while (!isThere()) await new Promise(requestAnimationFrame);
      // The loop ends before the frame is drawn; a timer fires after that, so the drawing is
      // included.
      await new Promise((resolve) => setTimeout(resolve));
      return performance.now() - start;
    },
    [id, `Line ${length} of ${length}`],
  );
}
