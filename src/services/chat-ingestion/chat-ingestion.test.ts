import { mkdir, readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { readStoredRecords } from '#host/browser/read-stored-records.ts';
import { findChromium } from '#host/find-chromium.mjs';
import { startTestProcess } from '#runtime/test-process.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { desktopAppFolders } from './chat-sources.ts';
import { ingestChats } from './ingest-chats.ts';
import { formatMessageText, isSkippedMessage } from './message-text.ts';

const state = {
  members: { U1: { real_name: 'Zoe Papadakis' }, U2: {}, UBOT: { is_bot: true } },
  channels: { C1: { name: 'launch' }, C2: {} },
};

test.each([
  ['<@U1> see <https://example.com/a|the plan> :big_smile_face:', 'Zoe Papadakis see the plan 🙂'],
  ['<@U2> :tada::nonsense:', '👤 🎉'],
  ['(<#C9|general>) [<#C1>] <#C2> <#C3>', '#general #launch #here '],
  ['&amp;lt; &LT; &#x1F600; &#8364; &#xFFFFFFF; &eacute;', '&lt; < 😀 € &#xFFFFFFF; &eacute;'],
  ['the &constructor;', 'the &constructor;'],
  ['[JIRA]  <https://example.com/b>\n\n https://example.com/doc/ <!here>', '🔗 The document @here'],
])('%j reads %j', (text, expected) => {
  const attachments = [{ title: 'The document', from_url: 'http://example.com/doc' }];
  const channel = { id: 'C2', name: 'here' };
  expect(formatMessageText({ text, attachments }, channel, state)).toBe(expected);
});

test.each([
  [{ user: 'U1', text: 'Hello' }, false],
  [{ user: 'U1', text: ' ' }, true],
  [{ user: 'UBOT', text: 'Hello' }, true],
  [{ user: 'USLACKBOT', text: 'Hello' }, true],
  [{ username: 'My Slackbot', text: 'Hello' }, true],
  [{ user: 'U1', text: 'Hello', bot_id: 'B1' }, true],
  [{ user: 'U1', text: 'joined', subtype: 'channel_join' }, true],
  [undefined, true],
])('%o is left out: %s', (message, isSkipped) => {
  expect(isSkippedMessage(message, state)).toBe(isSkipped);
});

test('on Windows the app may come from the store as well', async () => {
  await using folder = await temporaryFolder();
  await mkdir(join(folder.path, 'Packages/91750D7E.Slack_8she'), { recursive: true });
  await mkdir(join(folder.path, 'Packages/Other'));
  const environment = { APPDATA: '/roaming', LOCALAPPDATA: folder.path };
  const machine = { platform: 'win32', home: '/home', environment } as const;
  const store = join(folder.path, 'Packages/91750D7E.Slack_8she');
  expect(await desktopAppFolders(machine)).toEqual([
    '/roaming/Slack/IndexedDB',
    `${store}/LocalCache/Roaming/Slack/IndexedDB`,
    `${store}/LocalState/Slack/IndexedDB`,
  ]);
  const without = { ...machine, environment: { ...environment, LOCALAPPDATA: '/missing' } };
  expect(await desktopAppFolders(without)).toEqual(['/roaming/Slack/IndexedDB']);
});

/** A profile of the chat app in which it has stored its state. */
async function writeChatState(profilePath: string) {
  const user = await chromium.launchPersistentContext(profilePath, {
    executablePath: findChromium() ?? '',
    args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
  });
  await user.route('**', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  const page = await user.newPage();
  await page.goto('https://app.slack.com/client');
  await page.evaluate(
    (state) =>
      new Promise<void>((resolve) => {
        const opening = indexedDB.open('reduxPersistence', 1);
        opening.onupgradeneeded = () => {
          opening.result.createObjectStore('reduxPersistenceStore').put(state, 'persist');
        };
        opening.onsuccess = () => {
          opening.result.close();
          resolve();
        };
      }),
    {
      ...state,
      messages: {
        C1: {
          '1700000000.000100': { ts: '1700000000.000100', user: 'U1', text: 'We launch in <#C1>' },
          '1700000001.000100': { ts: '1700000001.000100', user: 'UBOT', text: 'Reminder' },
        },
      },
    },
  );
  await user.close();
}

test('messages of the chosen places are found, and forgotten with them', async () => {
  await using folder = await temporaryFolder();
  using other = startTestProcess();
  vi.stubEnv('HOME', folder.path);
  vi.stubEnv('XDG_CONFIG_HOME', '');
  const profile = join(folder.path, '.config/google-chrome');
  await writeChatState(profile);
  const settings: Record<string, unknown> = {
    wharlSlackIngestion: { chrome: ['Default'], desktopSlackApp: true },
    wharlSlackSourcesLastSyncMs: {},
  };
  other.provide('settings', {
    get: async (key) => settings[key] as never,
    async set(key, value) {
      settings[key] = value;
    },
  });
  let isOn = false;
  other.provide('experimentation', { getCachedOrFetchFeatureValue: async () => isOn });
  other.provide('vesk-auth', {
    listenForSignIn: (async () => ({ status: 'complete', isSignedIn: true })) as never,
  });
  const addToWharl = vi.fn(async (..._: unknown[]) => {});
  const deleteFromWharl = vi.fn(async (..._: unknown[]) => {});
  let beganAtMs = 0;
  other.provide('wharl', {
    addToWharl,
    deleteFromWharl,
    getWharlBeginning: async () => beganAtMs,
  });
  const copies = join(folder.path, 'Partitions');
  const reading = vi.fn(readStoredRecords);
  const run = () => ingestChats({ readStoredRecords: reading, folder: copies });

  try {
    await run();
    expect(reading).not.toHaveBeenCalled();
    isOn = true;
    reading.mockRejectedValueOnce(new Error('The stores did not answer'));
    await run();
    expect([addToWharl.mock.calls, settings.wharlSlackSourcesLastSyncMs]).toEqual([[], {}]);
    await run();
    expect(addToWharl.mock.calls).toEqual([
      [
        [
          {
            searchResult: expect.objectContaining({
              title: 'We launch in #launch',
              providerUpdateAtMs: 1_700_000_000_000,
              sender: { displayName: 'Zoe Papadakis' },
              channel: { id: 'C1', name: 'launch' },
            }),
            contentToIndex: 'We launch in #launch #launch',
          },
        ],
      ],
    ]);
    expect(await readdir(copies)).toEqual([]);
    // Nothing new: no browser is started.
    await run();
    expect(reading).toHaveBeenCalledTimes(2);
    // The index began anew.
    beganAtMs = Date.now() + 1;
    await run();
    expect(addToWharl).toHaveBeenCalledTimes(2);

    settings.wharlSlackIngestion = {};
    await run();
    expect(JSON.stringify(deleteFromWharl.mock.calls)).toContain('chrome:::Default');
    expect(settings.wharlSlackSourcesLastSyncMs).toEqual({});
  } finally {
    vi.unstubAllEnvs();
  }
});
