/*
 * Checks sharing from the settings row to the request that ends a link, with the cloud replaced by
 * maps and a log in memory. The fake store, the request log and the query client are shared by all
 * tests, so what one test leaves behind is seen by the next. The order matters: the first request
 * of the whole run is answered without settings, and the first test relies on that to see a
 * failure. Later tests go through the real changeSharedLink to fill the store.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { getDefaultStore } from 'jotai';
import { MemoryRouter } from 'react-router';
import { NEVER } from 'rxjs';
import { expect, it } from 'vitest';
import type { ConversationMessage, ConversationMetadata } from '#chat-model/conversation.ts';
import { currentNonFatalReport } from '#runtime/errors/current-reports.ts';
import { setupErrorHandlingContext } from '#runtime/errors/report.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { ValueType } from '#schemas/persistent-store.ts';
import type { PutObjectArgument } from '#services/persistent-store/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { provideConversations } from '../testing/conversations.ts';
import { ShareDialog } from './share-dialog.tsx';
import { changeSharedLink } from './share-link.ts';
import { Row } from './shared-chats-row.tsx';
import { useSharing } from './use-sharing.tsx';

setupErrorHandlingContext({ process: 'renderer' });
const main = startTestProcess();
const { list, change } = provideConversations(main);
const featureName = 'vesk_assist_2025_01_16_share_conversation';
/**
 * Without this flag Row renders nothing, and there would be no button to press.
 */
const flag = { featureName, source: 'experiment_kit', value: true } as const;
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [flag],
  // Never emits and never completes, so the flag keeps its first value.
  listenForFeatures: () => NEVER,
});
/**
 * The arguments of each request for a link, in order. Its length also decides how the fake
 * answers.
 */
const asked: unknown[] = [];
/** What the cloud keeps of links, by objects and keys. */
const objects = new Map<string, Map<string, string>>();
/**
 * Creates a missing object on first use, so reading an unknown key gives an empty list, and tests
 * can fill an object before the code asks for it.
 */
function objectOf(key: string): Map<string, string> {
  const object = objects.get(key) ?? new Map();
  objects.set(key, object);
  return object;
}
main.provide('hvk-api', {
  grpc: {
    persistentStore: {
      getObject: async ({ objectKey }: { objectKey: string }) => ({
        values: [...objectOf(objectKey)].map(([key, value]) => {
          // Share times are labelled as JSON here, too. That does no harm, because both readers
          // use only the key and the value.
          return { key, value, valueType: ValueType.JSON };
        }),
      }),
      putObject: async ({ objectKey, values, deleteValueKeys = [] }: PutObjectArgument) => {
        // Acts as a partial update: keys that aren't named stay as they are.
        const noted = objectOf(objectKey);
        for (const { key, value } of values) noted.set(key, value);
        for (const key of deleteValueKeys) noted.delete(key);
      },
    },
  } as never,
  callApiV2: (async (_route: string, argument: unknown) => {
    asked.push(argument);
    // The push comes first, so a length of 1 means the first request: its empty answer makes
    // changeLink throw. Every later answer says "none", whatever was asked, so the tests check the
    // logged argument instead.
    return asked.length === 1 ? {} : { shared_link_settings: { audience: { '.tag': 'none' } } };
  }) as never,
});
it('the settings lead to the chats that others can open, where a link can be ended', async () => {
  const shareSettings = { audience: 'public', sharingToken: 't' } as const;
  const chats: Partial<ConversationMetadata>[] = [
    { serverConversationId: 'open', title: 'Harbor', shareSettings, updated: new Date() },
    { serverConversationId: 'own', title: 'Diary' },
  ];
  list.next(chats as ConversationMetadata[]);
  change('a', { serverConversationId: 'open', shareSettings });
  // Three days are 259,200,000 ms, which the date column should show as "3 days ago". The store
  // holds strings, hence the template.
  objectOf('vesk_chat_share_times').set('open', `${Date.now() - 3 * 24 * 60 * 60 * 1000}`);
  const screen = await renderInTheme(
    <MemoryRouter>
      <Row />
      <ModalHost />
    </MemoryRouter>,
  );
  await screen.getByRole('button', { name: 'Manage' }).click();
  const dialog = screen.getByRole('dialog');
  await expect.element(dialog.getByRole('cell', { name: 'Harbor' })).toBeVisible();
  await expect.element(dialog.getByRole('cell', { name: '3 days ago' })).toBeVisible();
  await expect.element(dialog.getByText('Diary')).not.toBeInTheDocument();
  // The menu item only opens the confirmation; the second button of the same name, inside the
  // alertdialog, starts the request.
  const deactivate = async () => {
    await dialog.getByRole('button', { name: /^More actions for/ }).click();
    await screen.getByRole('menuitem', { name: 'Deactivate link' }).click();
    await screen.getByRole('alertdialog').getByRole('button', { name: 'Deactivate link' }).click();
  };
  // This is the request that gets the empty answer. It fails before the conversation is updated,
  // so the row has to remain.
  await deactivate();
  const shownMessage = () => getDefaultStore().get(currentNonFatalReport)?.message;
  await expect.poll(shownMessage).toContain('Something went wrong');
  await expect.element(dialog.getByRole('cell', { name: 'Harbor' })).toBeVisible();
  await deactivate();
  // Shown only when chats and answers have both loaded and are empty, so the store must hold no
  // answers at this point.
  await expect.element(screen.getByText('You haven’t shared any chats yet.')).toBeVisible();
  expect(asked.at(-1)).toMatchObject({ object_id: 'open', audience: { '.tag': 'none' } });
});

it('an answer that was shared alone stands there, too, until its link is ended', async () => {
  const object = { type: 'chat_message', messageId: 'm1', title: 'Maya earns more' } as const;
  // Clears the chats of the test before, so that the one row left is the answer.
  list.next([]);
  // Writes the entry to the fake store through the real code, as sharing from the dialog would.
  await changeSharedLink(object, 'team_only');
  const screen = await renderInTheme(
    <MemoryRouter>
      <Row />
      <ModalHost />
    </MemoryRouter>,
  );
  await screen.getByRole('button', { name: 'Manage' }).click();
  await screen.getByRole('button', { name: 'More actions for Maya earns more' }).click();
  await screen.getByRole('menuitem', { name: 'Deactivate link' }).click();
  await screen.getByRole('alertdialog').getByRole('button', { name: 'Deactivate link' }).click();
  await expect.element(screen.getByText('You haven’t shared any chats yet.')).toBeVisible();
  expect(asked.at(-1)).toMatchObject({ object_id: 'm1', audience: { '.tag': 'none' } });
});

it('what anyone can read isn’t said to be for the company alone', async () => {
  const answer = { type: 'chat_message', messageId: 'm2', title: 'Prices' } as const;
  // The fake replies "none", yet the stored entry is read back as public: readAnswer takes
  // anything but "team_only" for "public".
  await changeSharedLink(answer, 'public');
  const chat = { type: 'chat_session', conversationId: 'c', serverConversationId: 's' } as const;
  const nothing = () => {};
  const handlers = { onCopied: nothing, onManage: nothing, onClose: nothing };
  // Covers both sources of the present audience: the answer is looked up in the stored list, the
  // chat is told by its prop.
  for (const props of [{ object: answer }, { object: chat, sharedWith: 'public' } as const]) {
    const screen = await renderInTheme(
      <QueryClientProvider client={queryClient}>
        <ShareDialog {...props} {...handlers} messages={[]} hasDraft={false} />
      </QueryClientProvider>,
    );
    // The button carries the title of the chosen audience. For the answer it changes once the list
    // has loaded, which the retrying assertion waits for.
    await expect.element(screen.getByRole('button', { name: /^Anyone with/ })).toBeVisible();
    // Otherwise the second round would find two dialogs on the page.
    await screen.unmount();
  }
});

const messages = [
  {
    id: 'q',
    messageType: { case: 'userMessage', value: { text: 'Who leaves?', attachments: [] } },
  },
  { id: 'a', messageType: { case: 'assistantMessage', value: { text: 'Ann does.' } } },
] as unknown as ConversationMessage[];
const conversation = { serverConversationId: 's', messages, suggestedQueries: [] };
/**
 * useSharing is a hook and needs a component to run in. The optional call is there because
 * shareAnswer may be undefined.
 */
function ShareAnswer() {
  const { shareAnswer } = useSharing('c', conversation, false);
  return <Button onClick={() => messages[1] && shareAnswer?.(messages[1])}>Share it</Button>;
}

it('who shares one answer sees that others will read the question, too', async () => {
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <MemoryRouter>
        <ShareAnswer />
        <ModalHost />
      </MemoryRouter>
    </QueryClientProvider>,
  );
  // Only the answer is handed over, so the question can appear only if the sharing code adds it to
  // the preview.
  await screen.getByRole('button', { name: 'Share it' }).click();
  await expect.element(screen.getByText('Who leaves?')).toBeVisible();
  await expect.element(screen.getByText('Ann does.')).toBeVisible();
});
