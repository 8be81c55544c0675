import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { startCloud } from '#cloud/start-cloud.ts';
import { getp } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { callAs, email } from '#services/stacks/testing/start-stacks.ts';
import type { StackThreadsChange } from './contract.ts';
import { startCommentsService } from './start-comments-service.ts';

const patiently = { timeout: 30_000 };

test('comments of others arrive for the stack on screen, also after another one', async () => {
  const cloud = await startCloud();
  setCloudOrigin(cloud.origin);
  const callCloud = await callAs(cloud, email);
  using window = startTestProcess();
  let listings = 0;
  window.provide('hvk-api', {
    callApiV2(name, argument) {
      if (name === 'comments2ListComments') listings += 1;
      return callCloud(name, argument);
    },
  });
  window.provide('logout', { registerService: () => NEVER });
  await startService('comments2', () => startCommentsService(getp('hvk-api')), 'nonFatal');
  const comments = window.getp('comments2');
  const changes: StackThreadsChange[] = [];
  const following = window
    .get('comments2')
    .threadsObservable()
    .subscribe((change) => void changes.push(change));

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
  expect(listings).toBe(0);

  for (const { shareId, itemId } of [first, second]) {
    await comments.listStackThreads(shareId);
    const id = await comments.addStackComment(shareId, itemId, 'Good one');
    await vi.waitFor(() => {
      const { stackSharingId, data } = changes.at(-1) ?? {};
      expect(stackSharingId).toBe(shareId);
      expect(data?.threads?.[0]?.comments).toMatchObject([{ id, content: 'Good one' }]);
    }, patiently);
  }
  await expect(comments.deleteStackComment(first.shareId, 'unknown')).rejects.toThrow(
    'comment_not_found',
  );

  await comments.resetSubscribedStackSharingId();
  listings = 0;
  await comments.refreshThreads();
  expect(listings).toBe(0);
  following.unsubscribe();
  await cloud.close();
});
