import { setTimeout as wait } from 'node:timers/promises';
import { isDeepStrictEqual, parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { connectAs } from '#cloud/sign-in.ts';
import { startCloud } from '#cloud/start-cloud.ts';
import { temporaryFolder } from '../desktop.ts';
import { startSignedIn } from '../signed-in-application.ts';

/**
 * Two machines of one user ask in the same chats, rename and delete them at random. Neither window loses the focus,
 * so nothing tells them to look at what the other one has done. At the end, both and the cloud must have the same
 * chats, and every question its answer.
 *
 *     node_modules/.bin/node test/endurance/chats.ts --minutes 10
 */
const { values: options } = parseArgs({
  options: { minutes: { type: 'string', default: '10' } },
});
const email = 'maya.lindqvist@brightwater.example';
const patience = { timeout: 180_000 };
/** For what the other machine may have taken away. */
const quick = { timeout: 5000 };
const durationMs = Number(options.minutes) * 60_000;
/** What the titles of the chats begin with, among those of the sample company. */
const mark = 'Endurance';
/** Messages of which a long chat draws at least so many. */
const drawnCount = 8;
/** Within this time all has to be the same, and every question has to have its answer. */
const settlingMs = 60_000;
/** Chats that the navigation lists beside the one that the sample company has pinned. */
const listedCount = 9;

await using stack = new AsyncDisposableStack();
const cloud = stack.adopt(await startCloud(), (own) => own.close());
const folder = stack.use(await temporaryFolder());
const owner = await connectAs(cloud, email);
/** The chats in which each question was asked, by the cloud's id before and after it. */
const asked = new Map<string, Set<string>>();
const deleted = new Set<string>();
const machines = await Promise.all(['office', 'home'].map(startMachine));

const start = performance.now();
await Promise.all(
  machines.map(async (machine) => {
    while (performance.now() - start < durationMs) await machine.act();
  }),
);
const faults = await findFaults();
console.log(`${asked.size} questions were asked, ${deleted.size} chats deleted.`);
console.log(faults.length > 0 ? faults.join('\n') : 'Both machines and the cloud have the same.');
if (faults.length > 0) process.exitCode = 1;

interface Chat {
  id: string;
  title: string;
  /** Letters of questions, and a sign for each answer. */
  messages: string[];
}

async function readCloud(): Promise<Chat[]> {
  const { result } = await owner.callRoute('contextEngineConversationsListUserConversations', {});
  const own = result.conversations?.filter(({ title }) => title?.startsWith(mark)) ?? [];
  return Promise.all(
    own.map(async ({ id = '', title = '' }) => {
      const route = 'contextEngineConversationsGetUserConversation';
      const { result: chat } = await owner.callRoute(route, { conversation_id: id });
      const messages = chat.messages?.map(({ message_type: type }) =>
        type?.['.tag'] === 'user_message' ? String(type.text) : 'answer',
      );
      return { id, title, messages: messages ?? [] };
    }),
  );
}

async function findFaults(): Promise<string[]> {
  // The last questions may still be on their way.
  const unanswered = await untilNone(async () => findUnanswered(await readCloud()));
  const chats = await readCloud();
  const faults = [...unanswered];
  const titles = chats
    .slice(0, listedCount)
    .map(({ title }) => title)
    .sort();
  for (const machine of machines) {
    faults.push(...(await untilNone(async () => differences(titles, await machine.titles()))));
    for (const chat of chats) {
      // Of long chats only the end is drawn.
      const end = chat.messages.slice(-drawnCount);
      const found = await untilNone(async () => differences(end, await machine.read(chat.id)));
      faults.push(...found.map((fault) => `${machine.name}, ${chat.title}: ${fault}`));
    }
  }
  return faults;
}

function findUnanswered(chats: readonly Chat[]): string[] {
  const known = new Set(chats.flatMap(({ messages }) => messages));
  const lost = [...asked]
    .filter(([question, ids]) => !known.has(question) && ![...ids].some((id) => deleted.has(id)))
    .map(([question]) => `${question} is lost`);
  const silent = chats.flatMap(({ title, messages }) =>
    messages
      .filter((message, index) => message !== 'answer' && messages[index + 1] !== 'answer')
      .map((message) => `${message} in ${title} has no answer`),
  );
  return [...lost, ...silent];
}

function differences(expected: readonly string[], found: readonly string[]): string[] {
  if (isDeepStrictEqual([...found], [...expected])) return [];
  return [`shows ${found.join(', ')}; the cloud has ${expected.join(', ')}`];
}

/** The faults that are still there when everything has had time to settle. */
async function untilNone(find: () => Promise<string[]>): Promise<string[]> {
  const deadline = performance.now() + settlingMs;
  let faults = await find();
  while (faults.length > 0 && performance.now() < deadline) {
    await wait(500);
    faults = await find();
  }
  return faults;
}

async function startMachine(name: string) {
  const application = stack.use(
    await startSignedIn({ cloud, email, userDataPath: `${folder.path}/${name}` }),
  );
  const page = await application.page('main');
  let count = 0;
  const rows = () =>
    page
      .getByRole('navigation')
      .first()
      .getByText(new RegExp(`^${mark}`));
  const openId = () =>
    new URL(page.url().replace('#', '')).searchParams.get('serverConversationId');

  const ask = async () => {
    count += 1;
    const question = `${mark} ${name} ${count}`;
    const ids = new Set([openId() ?? '']);
    asked.set(question, ids);
    await page.getByLabel('Message to Vesk').fill(question, patience);
    await page.keyboard.press('Enter');
    if (Math.random() < 0.3) return;
    await page.getByRole('article').getByText(question, { exact: true }).waitFor(patience);
    await isQuiet(page);
    ids.add(openId() ?? '');
  };
  const openRow = async () => {
    const row = rows().nth(Math.floor(Math.random() * (await rows().count())));
    await row.click(quick);
    return row;
  };
  const acts = {
    async begin() {
      await page.getByRole('navigation').first().getByText('New chat').click(quick);
      await ask();
    },
    ask,
    async change() {
      await openRow();
      await ask();
    },
    async rename() {
      const row = await openRow();
      await row.click({ ...quick, button: 'right' });
      await page.getByRole('menuitem', { name: 'Rename' }).click(quick);
      await page.keyboard.type(`${mark} by ${name} ${Math.floor(Math.random() * 1000)}`);
      await page.keyboard.press('Enter');
    },
    async delete() {
      if ((await rows().count()) < 3) return;
      const row = await openRow();
      await row.click({ ...quick, button: 'right' });
      deleted.add(openId() ?? '');
      await page.getByRole('menuitem', { name: 'Delete' }).click(quick);
      await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click(patience);
    },
  };

  return {
    name,

    /** The other machine may have taken away what this one was about to click. */
    async act(): Promise<void> {
      const likely = [
        acts.begin,
        acts.begin,
        acts.ask,
        acts.ask,
        acts.change,
        acts.change,
        acts.change,
      ];
      const all = [...likely, acts.rename, acts.delete];
      const act = count === 0 ? acts.begin : all[Math.floor(Math.random() * all.length)];
      await act?.().catch(async (error: unknown) => {
        if (!(error instanceof Error) || error.name !== 'TimeoutError') throw error;
        await page.keyboard.press('Escape');
      });
    },

    /** The latest chats, after a look into the history. */
    async titles(): Promise<string[]> {
      await page.getByText('View all sessions').click(patience);
      await page.getByRole('dialog').getByRole('row').first().waitFor(patience);
      await page.keyboard.press('Escape');
      await page.getByRole('dialog').waitFor({ ...patience, state: 'hidden' });
      return (await rows().allTextContents()).sort();
    },

    async read(id: string): Promise<string[]> {
      await page.evaluate((serverId) => {
        location.hash = `#/chat?serverConversationId=${serverId}`;
      }, id);
      await page.getByRole('article').first().waitFor(patience);
      return page.getByRole('article').evaluateAll(
        (articles, count) =>
          articles.slice(-count).map((article) => {
            const isQuestion = article.getAttribute('aria-label')?.startsWith('You said');
            return isQuestion ? (article.firstElementChild?.textContent ?? '') : 'answer';
          }),
        drawnCount,
      );
    },
  };
}

/** No answer is under way any more. */
async function isQuiet(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Stop turn' }).waitFor({ ...patience, state: 'hidden' });
}
