/*
 * Runs the stack page in a browser with provided conversations, settings and link metadata, and
 * checks what the chat beside the stack posts, shows and remembers. The page tests pass
 * provideChat to showStackPage, act through buttons and the message field, and where posting
 * matters they look at the posted list of the provided conversations. Posting is asynchronous, so
 * those checks are retried until they hold. The last test needs no page and asks chatBeginningOf
 * directly.
 */
import { BehaviorSubject, of } from 'rxjs';

import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { TestProcess } from '#runtime/test-process.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { createQuestion, provideConversations } from '../../chat/testing/conversations.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import { patiently, sampleItem, sampleStack, showStackPage } from '../testing/show-stack-page.tsx';
import { chatBeginningOf } from './chips.ts';

/**
 * The id p1 comes back at the end of the uuid in the expected attachments, which shows that the
 * source was made from this item.
 */
const plan = sampleItem('p1', { custom_name: 'Plan' });

/**
 * Answers at once for all links with the status "ok" and a uuid made of "id " and the address. So
 * findChatSources takes each of these links as readable without waiting for its timeout, and a
 * uuid in an attachment tells which item it came from.
 */
function provideChat(main: TestProcess, settings = {}) {
  const chats = provideConversations(main);
  main.provide('settings', { listenForSettings: () => new BehaviorSubject(settings) as never });
  main.provide('url-metadata', {
    metadataForUrls: (links) =>
      of(
        Object.fromEntries(
          links.map(({ url }) => [
            url,
            { url, title: '', uuid: `id ${url}`, summarizableStatus: 'ok' } as UrlMetadata,
          ]),
        ),
      ),
  });
  return chats;
}

const field = () => page.getByLabelText('Message to Vesk');
const panel = () => page.getByRole('complementary', { name: 'Chat' });

test('a chat opens beside the stack, and stays closed once the user has closed it', async () => {
  // That the user closed the chat is kept in local storage, so what another test left there could
  // decide whether the chat opens here.
  localStorage.clear();
  let chats: ReturnType<typeof provideChat> | undefined;
  using _shown = await showStackPage(sampleStack, [plan], {
    provide: (main) => {
      chats = provideChat(main);
    },
  });
  await expect.element(field()).toBeVisible();
  // The chat has come by itself.
  await expect.element(field()).not.toHaveFocus();
  await page.getByRole('button', { name: 'Tell me what’s new' }).click();
  await vi.waitFor(
    () =>
      expect(chats?.posted).toMatchObject([
        {
          message: 'What are the most recent updates?',
          stackId: 'ns-1',
          clientContext: { clientScenarioId: 'share-1' },
        },
      ]),
    patiently,
  );
  // The conversation gets its server id and a first message only now, as if the cloud had
  // answered. With a message in it, the panel shows the conversation in place of the chips.
  chats?.change(chats.posted[0]?.conversationId ?? '', {
    serverConversationId: 'server-1',
    messages: [createQuestion('What is new?')],
  });
  await expect.element(panel().getByText('What is new?')).toBeVisible();
  await panel().getByRole('button', { name: 'New chat' }).click();
  await expect.element(page.getByRole('button', { name: 'Tell me what’s new' })).toBeVisible();
  await expect.element(field()).toHaveFocus();
  await panel().getByRole('button', { name: 'Close' }).click();
  await expect.element(panel()).not.toBeInTheDocument();
  // The closing is noted under the share id, so it counts for this stack and not for others.
  expect(localStorage.getItem('stackChatSidebarUserClosed')).toBe('{"share-1":true}');

  await page.getByText('Plan', { exact: true }).hover();
  await page.getByRole('button', { name: 'Summarize' }).click();
  // The question from the chip is still the first entry, so the summary is expected as the second.
  // Its uuid is the one that provideChat made from the address of the item.
  await vi.waitFor(
    () =>
      expect(chats?.posted[1]).toMatchObject({
        agentIds: ['summarize'],
        attachments: [{ uuid: 'id https://example.com/p1' }],
      }),
    patiently,
  );
  await panel().getByRole('button', { name: 'Close' }).click();
  await expect.element(page.getByRole('button', { name: 'Ask' })).toHaveFocus();
  await page.getByRole('button', { name: 'Ask' }).click();
  await expect.element(field()).toHaveFocus();

  // A question stays until it is sent.
  await userEvent.keyboard('And who');
  // Closing removes the panel and its field from the page, so the text has to be kept outside them
  // to be there again.
  await panel().getByRole('button', { name: 'Close' }).click();
  await page.getByRole('button', { name: 'Ask' }).click();
  await expect.element(field()).toHaveValue('And who');
  // Unsent text outlives the panel, so without this it could turn up in a later test.
  await userEvent.clear(field());
});

test('a chat that would hide the stack waits until it is asked for', async () => {
  localStorage.clear();
  // 700 pixels is less than the 760 up to which the chat lies over the stack, so here it must not
  // come by itself. Asked for, it opens with the focus in its field.
  using _shown = await showStackPage(sampleStack, [plan], {
    provide: provideChat,
    width: 700,
  });
  await expect.element(page.getByText('Plan', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: 'Ask' }).click();
  await expect.element(field()).toHaveFocus();
});

test('beside an empty stack the user is asked for content, and then for none', async () => {
  localStorage.clear();
  let chats: ReturnType<typeof provideChat> | undefined;
  using _shown = await showStackPage(sampleStack, [], {
    provide: (main) => {
      chats = provideChat(main);
    },
  });
  await page.getByRole('button', { name: 'Tell me what’s new' }).click();
  await expect.element(page.getByRole('button', { name: 'Add content' })).toBeVisible();
  // The stack has no items, so the question is answered in the panel and never reaches the
  // conversations.
  expect(chats?.posted).toEqual([]);

  // Puts a readable item into the stack while the page is open. The offer to add content then
  // goes, and the next message is posted with that item as its source.
  stackDetails.registerPendingAdds('share-1', [plan], sampleStack);
  await expect.element(page.getByRole('button', { name: 'Add content' })).not.toBeInTheDocument();
  await userEvent.fill(field(), 'And now?');
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(
    () =>
      expect(chats?.posted).toMatchObject([
        { message: 'And now?', attachments: [{ uuid: 'id https://example.com/p1' }] },
      ]),
    patiently,
  );
});

test('beside a new stack the chat tells what stacks are for, and waits for content', async () => {
  let chats: ReturnType<typeof provideChat> | undefined;
  using shown = await showStackPage(sampleStack, [], {
    isNew: true,
    provide: (main) => {
      chats = provideChat(main);
    },
  });
  // The help article is found through this answer, and its uuid is what "Learn more" must attach
  // further down.
  shown.answers.nzqGetLinkMetadata = () => ({ results: [{ uuid: 'article', title: 'Stacks' }] });
  await expect.element(page.getByRole('button', { name: 'Learn more about Stacks' })).toBeVisible();
  await userEvent.fill(field(), 'What is in it?');
  await userEvent.keyboard('{Enter}');
  await expect.element(panel().getByText('What is in it?')).toBeVisible();
  await expect.element(panel().getByRole('button', { name: 'Add content' })).toBeVisible();
  expect(chats?.posted).toEqual([]);

  await panel().getByRole('button', { name: 'New chat' }).click();
  // The stack is still empty, yet this question is posted: the chip lets one message past the
  // block that held back the typed one.
  await page.getByRole('button', { name: 'Learn more about Stacks' }).click();
  await vi.waitFor(
    () => expect(chats?.posted).toMatchObject([{ attachments: [{ uuid: 'article' }] }]),
    patiently,
  );
  await panel().getByRole('button', { name: 'Close' }).click();
  await page.getByRole('button', { name: 'Ask' }).click();
  await expect.element(field()).toHaveFocus();
});

test('a sample stack has questions of its own', () => {
  const named = (name: string, type: string) => ({
    stack_data: { name, creation_type: { '.tag': type } },
  });
  const titleOf = (name: string, type: string) => chatBeginningOf(named(name, type)).title;
  expect(titleOf('Client project (Sample)', 'welcome_stack')).toBe('demo_stack_title_project');
  expect(titleOf('Client project (Sample)', 'manual')).toBeUndefined();
  // Plain objects inherit a property called "constructor", so a lookup that did not check for own
  // properties would find something for this name.
  expect(titleOf('constructor', 'welcome_stack')).toBeUndefined();
});
