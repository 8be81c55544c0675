/*
 * Drives the comments service against a local test cloud through one long story: listing and
 * adding, writing while the cloud refuses, sending what was left, and leaving the stack. The steps
 * build on each other, as later expectations count on comments and on the last listing of earlier
 * ones. Faults set on the cloud play its absence, and a counter in the API wrapper shows when
 * comments are listed.
 */
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { startCloud } from '#cloud/start-cloud.ts';
import { getp } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { LeftWork } from '#services/logout/left-work.ts';
import { callAs, createRecords, email } from '#services/stacks/testing/start-stacks.ts';
import type { StackThreadsChange } from './contract.ts';
import { startCommentsService } from './start-comments-service.ts';

/**
 * For waits on changes that arrive in the background.
 */
const patiently = { timeout: 30_000 };

/**
 * Needs `hvk-api` and `logout` to be provided in the process already, as the service uses both
 * when it starts.
 */
async function startComments(unsent: KvNamespace) {
  const left = await openKvStorage(':memory:');
  const leftWork = new LeftWork({ namespaceOf: left, getOwner: async () => 'maya' });
  const getAccount = async () => ({ account_id: 'maya', email });
  const keepRefusedText = async () => {};
  const options = { api: getp('hvk-api'), unsent, leftWork, getAccount, keepRefusedText };
  await startService('comments2', () => startCommentsService(options), 'nonFatal');
}

test('comments of others arrive for the stack on screen, and own ones outlast a cloud that is away', async () => {
  const cloud = await startCloud();
  setCloudOrigin(cloud.origin);
  const callCloud = await callAs(cloud, email);
  using window = startTestProcess();
  let listings = 0;
  // Passes each call on to the test cloud and counts the listings on the way.
  window.provide('hvk-api', {
    callApiV2(name, argument) {
      if (name === 'comments2ListComments') listings += 1;
      return callCloud(name, argument);
    },
  });
  // Never emits, so no sign-out interferes.
  window.provide('logout', { registerService: () => NEVER });
  const unsent = await createRecords();
  await startComments(unsent);
  const comments = window.getp('comments2');
  const changes: StackThreadsChange[] = [];
  const following = window
    .get('comments2')
    .threadsObservable()
    .subscribe((change) => void changes.push(change));

  // Makes a stack with one link and gives the two ids that a comment needs.
  const createStack = async (name: string) => {
    const { stack } = await callCloud('stacksCreateStack', { stack_data: { name } });
    const { results } = await callCloud('stacksV2CreateStackItem', {
      stack_id: stack?.sharing_id ?? '',
      items: [{ url: 'https://example.com/' }],
    });
    const [result] = results ?? [];
    if (result?.['.tag'] !== 'created') throw new Error('The link was refused');
    return { shareId: stack?.sharing_id ?? '', itemId: result.item.api_file_id ?? '' };
  };
  const [first, second] = [await createStack('First'), await createStack('Second')];
  await comments.refreshThreads();
  // Nothing has been listed yet, so there is no stack on screen to refresh.
  expect(listings).toBe(0);

  // Ends with the second stack on screen, and its listing as the last one remembered. The steps
  // without the cloud rely on that.
  for (const { shareId, itemId } of [first, second]) {
    await comments.listStackThreads(shareId);
    const id = await comments.addStackComment(shareId, itemId, 'Good one');
    await vi.waitFor(() => {
      const { stackSharingId, data } = changes.at(-1) ?? {};
      expect(stackSharingId).toBe(shareId);
      expect(data?.threads?.[0]?.comments).toMatchObject([{ id, content: 'Good one' }]);
    }, patiently);
  }
  // No unsent comment has this id, so the deletion goes to the cloud and its refusal comes back.
  await expect(comments.deleteStackComment(first.shareId, 'unknown')).rejects.toThrow(
    'comment_not_found',
  );

  // Without the cloud they stay on screen, and are there once when it is back.
  const [, { shareId, itemId }] = [first, second];
  const textsOf = async (stackId = shareId) => {
    const { threads } = await comments.listStackThreads(stackId);
    return threads?.flatMap((thread) => thread.comments ?? []).map(({ content }) => content);
  };
  const away = { kind: 'refuse', status: 503, tag: 'away' } as const;
  // Listings fail until the faults are cleared, so the texts below come from memory and from the
  // unsent comments.
  await cloud.control.setFault('comments2ListComments', away);
  // The cloud stores this comment but answers 503, once. Sending it again blindly would leave it
  // there twice.
  await cloud.control.setFault('comments2AddComment', { ...away, afterStoring: true, times: 1 });
  const own = await comments.addStackComment(shareId, itemId, 'On the train');
  await comments.editStackComment(shareId, itemId, own, 'From the train');
  // Deleted before the cloud has confirmed it, so it must show up neither now nor after sending.
  const gone = await comments.addStackComment(shareId, itemId, 'Never mind');
  await comments.deleteStackComment(shareId, gone);
  // `Good one` comes from the last listing, the other from what is unsent.
  expect(await textsOf()).toEqual(['Good one', 'From the train']);
  // Of a stack that hasn't been listed, as after a start, only the own ones are known.
  await cloud.control.setFault('comments2AddComment', away);
  // The last listing was of the second stack, so `Good one` of this one can't be shown until the
  // cloud is back.
  await comments.addStackComment(first.shareId, first.itemId, 'Still here');
  expect(await textsOf(first.shareId)).toEqual(['Still here']);
  expect(await comments.sendUnsent()).toBeGreaterThan(0);
  await cloud.control.clearFaults();
  // Counts what the cloud has not taken, so zero means that everything has arrived.
  expect(await comments.sendUnsent()).toBe(0);
  expect(await textsOf(first.shareId)).toEqual(['Good one', 'Still here']);
  // Each text is there once: the try whose answer was lost has left no second copy, and the
  // deleted comment is gone.
  expect(await textsOf()).toEqual(['Good one', 'From the train']);

  // With no stack followed, a refresh has nothing to list.
  await comments.resetSubscribedStackSharingId();
  listings = 0;
  await comments.refreshThreads();
  expect(listings).toBe(0);
  following.unsubscribe();
  await cloud.close();
});
