import { getDefaultStore } from 'jotai';
import { BehaviorSubject, firstValueFrom, map, of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { cloudFailed$, cloudIsBack$ } from '#ui/page/queries/cloud-is-back.ts';
import { provideConversations } from '../../chat/testing/conversations.ts';
import { sourcesOf } from '../../sources/entry.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import {
  patiently,
  sampleItem,
  sampleStack,
  shareId,
  showStackPage,
} from '../testing/show-stack-page.tsx';

/**
 * Keyed by address, with the address as uuid too, so a source can be traced back to its item by
 * its uuid alone.
 */
const metadataOf = (links: readonly { url: string }[]) =>
  Object.fromEntries(
    links.map(({ url }) => [
      url,
      { url, title: '', uuid: url, summarizableStatus: 'ok' } as UrlMetadata,
    ]),
  );

test('the chat beside a stack reads what is in it, and no more once that has left', async () => {
  // With names of their own no better ones are looked for.
  const items = ['plan', 'draft'].map((id) => sampleItem(id, { custom_name: id }));
  using _shown = await showStackPage(sampleStack, items, {
    provide(main) {
      provideConversations(main);
      main.provide('settings', { listenForSettings: () => new BehaviorSubject({}) as never });
      main.provide('url-metadata', {
        metadataForUrls: (links) => of(metadataOf(links)),
      });
    },
  });
  // Cuts the uuid down to what follows its last slash, which for these items is the id given to
  // sampleItem.
  const read = () =>
    getDefaultStore()
      .get(sourcesOf('new-1').scopedAtom)
      .map((source) => getChatSourceUuid(source)?.split('/').at(-1));
  // Sorted because the order of the sources is no part of what is checked here. The map in read
  // makes a new array each time, so sorting leaves the atom's value alone.
  await vi.waitFor(() => expect(read().sort()).toEqual(['draft', 'plan']), patiently);
  stackDetails.applyOptimisticItemDeletes(shareId, ['draft']).confirm();
  await vi.waitFor(() => expect(read()).toEqual(['plan']), patiently);
});

test('the chat reads what came into the stack while the cloud was away once that is back', async () => {
  let isAway = true;
  // Subscribed before the page is shown, so that a failure during its first lookup isn't missed.
  const failed = firstValueFrom(cloudFailed$);
  using _shown = await showStackPage(sampleStack, [sampleItem('plan', { custom_name: 'Plan' })], {
    provide(main) {
      provideConversations(main);
      main.provide('settings', { listenForSettings: () => new BehaviorSubject({}) as never });
      main.provide('url-metadata', {
        // The flag is read at each call, so the same service can answer emptily first and fully
        // later.
        metadataForUrls: (links) => of(isAway ? {} : metadataOf(links)),
      });
    },
  });
  await failed;
  // Must come before the signal: the lookup that the signal sets off would otherwise get the empty
  // answer again.
  isAway = false;
  cloudIsBack$.next();
  const read = () => getDefaultStore().get(sourcesOf('new-1').scopedAtom);
  await vi.waitFor(() => expect(read()).toHaveLength(1), patiently);
});

test('a question that is asked at once is about the stack as well', async () => {
  const answered = new Subject<void>();
  let chats: ReturnType<typeof provideConversations> | undefined;
  using _shown = await showStackPage(sampleStack, [sampleItem('plan', { custom_name: 'Plan' })], {
    provide(main) {
      chats = provideConversations(main);
      main.provide('settings', { listenForSettings: () => new BehaviorSubject({}) as never });
      main.provide('url-metadata', {
        // A Subject doesn't replay, so the lookup stays open until answered.next() and has to be
        // subscribed by then.
        metadataForUrls: (links) => answered.pipe(map(() => metadataOf(links))),
      });
    },
  });
  const field = page.getByLabelText('Message to Vesk');
  await userEvent.fill(field, 'What are the risks?');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('article')).toHaveTextContent('What are the risks?');
  // The question is on the page already but hasn't been posted: it waits for the sources that are
  // still being looked up.
  expect(chats?.posted).toEqual([]);
  answered.next();
  await vi.waitFor(() => expect(chats?.posted[0]?.attachments).toHaveLength(1), patiently);
});
