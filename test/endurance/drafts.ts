import { setTimeout as wait } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import type { UserConversation } from '#api/records/conversation.ts';
import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { startCloud } from '#cloud/start-cloud.ts';
import { type RunningApplication, startApplication } from '../application.ts';
import { temporaryFolder } from '../desktop.ts';
import { startSignedIn } from '../signed-in-application.ts';

/**
 * Two machines of one user write one draft at random while the cloud is away for every third part of the time.
 * One of them is killed in the middle, and the user signs out of the other one. Then the cloud ends both sign-ins
 * before it has the last words. At the end, every typed word must stand in the draft or beside it. Words that stand
 * in one text twice are counted, too.
 *
 *     node_modules/.bin/node test/endurance/drafts.ts --minutes 10 --chat
 */
const { values: options } = parseArgs({
  options: {
    minutes: { type: 'string', default: '10' },
    /** The draft is that of a chat. */
    chat: { type: 'boolean', default: false },
    /** Seconds for which the cloud is there or away. */
    turn: { type: 'string', default: '60' },
  },
});
const email = 'maya.lindqvist@brightwater.example';
const patience = { timeout: 180_000 };
/** Milliseconds after the last key in which a machine has what was typed on its disk. */
const storedMs = 1000;
const durationMs = Number(options.minutes) * 60_000;
const turnMs = Number(options.turn) * 1000;

await using stack = new AsyncDisposableStack();
const cloud = stack.adopt(await startCloud(), (own) => own.close());
const folder = stack.use(await temporaryFolder());
const typed = new Set<string>();
const [office, home] = await Promise.all(['office', 'home'].map(startMachine));
if (!office || !home) throw new Error('Both machines are needed');
const address = options.chat ? await office.beginChat() : '#/compose/endurance';

const start = performance.now();
const isOver = (part = 1) => performance.now() - start > durationMs * part;
const routes = options.chat
  ? ([
      'contextEngineConversationsGetUserConversation',
      'contextEngineConversationsUpdateDraft',
    ] as const)
  : ([
      'contextEngineAssistApiListUserData',
      'contextEngineAssistApiSaveUserData',
      'contextEngineAssistApiDeleteUserData',
    ] as const);
const away = { kind: 'refuse', status: 503, tag: 'away' } as const;
await Promise.all([
  office
    .write(() => isOver(0.4))
    .then(async () => {
      await office.kill();
      await office.write(() => isOver(0.8));
    }),
  home
    .write(() => isOver(0.6))
    .then(async () => {
      await home.signOut();
      await home.write(() => isOver(0.8));
    }),
  comeAndGo(),
]);
await cloud.control.setFault(routes[1], away);
await Promise.all([office, home].map((machine) => machine.write(() => isOver(0.9))));
await wait(storedMs);
await cloud.control.setSuspended(email, true);
await cloud.control.expireTokens(email);
await Promise.all([office, home].map((machine) => machine.waitForSignIn()));
await cloud.control.clearFaults();
await cloud.control.setSuspended(email, false);
await Promise.all([office, home].map((machine) => machine.signIn()));
await Promise.all([office, home].map((machine) => machine.write(() => isOver())));

const { missing, doubled } = await findFaults();
console.log(`${typed.size} words were typed, ${missing.length} are missing: ${missing.join(' ')}`);
console.log(`${doubled.length} stand there twice: ${doubled.join(' ')}`);
if (missing.length > 0) process.exitCode = 1;

/** Every third turn there is no cloud. */
async function comeAndGo(): Promise<void> {
  for (let turn = 1; !isOver(0.8); turn += 1) {
    if (turn % 3 === 0) {
      for (const route of routes) await cloud.control.setFault(route, away);
    } else {
      await cloud.control.clearFaults();
    }
    await wait(Math.min(turnMs, Math.max(0, start + durationMs * 0.8 - performance.now())));
  }
  await cloud.control.clearFaults();
}

/** Both machines and the cloud come to rest. Then the cloud has it all. */
async function findFaults(): Promise<Record<'missing' | 'doubled', string[]>> {
  const deadline = performance.now() + patience.timeout;
  for (;;) {
    await wait(1000);
    const texts = options.chat ? await readChatDrafts() : await readDrafts();
    const missing = [...typed].filter((word) => !texts.some((text) => text.includes(word)));
    if (missing.length > 0 && performance.now() < deadline) continue;
    const isDoubled = (word: string) => texts.some((text) => text.split(word).length > 2);
    return { missing, doubled: [...typed].filter(isDoubled) };
  }
}

async function readChatDrafts(): Promise<string[]> {
  const records = (await cloud.control.readRecords('conversation', email)) as UserConversation[];
  return records.flatMap(({ draft }) => draft?.content ?? []);
}

async function readDrafts(): Promise<string[]> {
  const records = (await cloud.control.readRecords('assist-data', email)) as { data: string }[];
  return records.flatMap(({ data }) => {
    const { artifacts = [], otherTexts = [] } = JSON.parse(data);
    const draft = findMarkdownDraft(artifacts)?.markdownContent ?? '';
    return [draft, ...otherTexts.map(({ markdown }: { markdown: string }) => markdown)];
  });
}

async function startMachine(name: string) {
  const userDataPath = `${folder.path}/${name}`;
  let application: RunningApplication = await startSignedIn({ cloud, userDataPath, email });
  stack.defer(() => application[Symbol.asyncDispose]());
  let count = 0;

  const openDraft = async (page: Page) => {
    await page.getByRole('navigation').first().waitFor(patience);
    await page.evaluate((hash) => {
      location.hash = hash;
    }, address);
    const draft = page.locator('[data-lexical-editor]');
    await draft.waitFor(patience);
    return draft;
  };

  return {
    /** Gives the address of a chat that has a draft. */
    async beginChat(): Promise<string> {
      const page = await application.page('main');
      await page.getByTestId('NavTab-chat').click(patience);
      await page.getByLabel('Message to Vesk').fill('Write a report about the Northern rollout');
      await page.keyboard.press('Enter');
      await page.getByRole('button', { name: 'Copy answer' }).waitFor(patience);
      await page.waitForURL(/serverConversationId=/, patience);
      return new URL(page.url()).hash;
    },

    /** Words of its own, at the end of the draft or of any line. */
    async write(isDone: () => boolean): Promise<void> {
      const page = await application.page('main');
      const draft = await openDraft(page);
      while (!isDone()) {
        await draft.click(patience);
        // The click may have gone into a word, which Enter would take apart.
        await page.keyboard.press('End');
        const keys = ['Control+End', 'End', 'Control+Home', 'Enter'];
        await page.keyboard.press(keys[Math.floor(Math.random() * keys.length)] ?? 'End');
        const length = 1 + Math.floor(Math.random() * 8);
        for (let place = 0; place < length; place += 1) {
          count += 1;
          const word = `${name}${String(count).padStart(5, '0')}`;
          await page.keyboard.type(` ${word} `, { delay: 20 });
          typed.add(word);
        }
        await wait(Math.random() * 3000);
      }
    },

    async kill(): Promise<void> {
      await wait(storedMs);
      for (const id of await application.processIds()) process.kill(id, 'SIGKILL');
      await application[Symbol.asyncDispose]();
      application = await startApplication({ cloud, userDataPath });
    },

    /** The cloud has ended the one that there was. */
    async waitForSignIn(): Promise<void> {
      const isThere = async () => {
        const page = await application.page('main');
        return page.getByRole('button', { name: 'Sign up or log in' }).isVisible();
      };
      while (!(await isThere().catch(() => false))) await wait(200);
    },

    async signIn(): Promise<void> {
      await application[Symbol.asyncDispose]();
      application = await startSignedIn({ cloud, userDataPath, email });
    },

    /** Whoever is told that something would be lost stays and tries again. */
    async signOut(): Promise<void> {
      const page = await application.page('main');
      const question = page.getByRole('alertdialog');
      const isAsked = () =>
        Promise.race([
          question.waitFor(patience).then(() => true),
          page.waitForEvent('close', patience).then(() => false),
        ]);
      do {
        if (await question.isVisible()) await question.getByRole('button').first().click();
        await page.getByTestId('avatar-container').click(patience);
        await page.getByRole('menuitem', { name: 'Log out' }).click(patience);
      } while (await isAsked());
      await application[Symbol.asyncDispose]();
      application = await startSignedIn({ cloud, userDataPath, email });
    },
  };
}
