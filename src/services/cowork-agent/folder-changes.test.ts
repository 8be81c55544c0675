/*
 * Checks how the service reads answers of the cloud that are hard to bring about for real. Each
 * test hands in functions that stand for the cloud's calls, and may swap them while the service
 * runs. The service's results are compared, and in the first test also the parameters it sent.
 */
import { expect, it } from 'vitest';
import { MaxPagesReachedError } from '#chat-model/cowork/max-pages-reached-error.ts';
import { startWithAnswers } from './testing/start-with-answers.ts';

it('tells what happened in a folder, whichever way the cloud names things', async () => {
  // The name may be in to_name, from_name or name, and the folder in containing_path or
  // from_containing_path. What is missing, as the folder in the second event, becomes an empty
  // string.
  const events = [
    { '.tag': 'rename_metadata', from_name: 'a', to_name: 'b', containing_path: '/x' },
    { '.tag': 'rename_metadata', from_name: 'a' },
    { '.tag': 'move_out_metadata', name: 'c', from_containing_path: '/x', is_dir: true },
    { '.tag': 'multi_object_metadata', name: 'several' },
  ].map((object_metadata) => ({ object_metadata, actor: { account_id: 5 } }));
  const unknown = { object_metadata: { '.tag': 'vote_metadata', name: 'a' } };
  using run = await startWithAnswers({
    velmorListEvents: () => ({ events: [{}, ...events], has_more: true, cursor: 'more' }),
  });
  const { activities, ...rest } = await run.cowork.activityFetch('/x', 'past', '', 0);
  // Five events went in and three come out: the one without metadata and the one about several
  // objects are left out.
  expect(activities).toMatchObject([
    { name: 'b', containingPath: '/x', opType: 'unknown', isCurrentUser: true },
    { name: 'a', containingPath: '' },
    { name: 'c', containingPath: '/x', isDir: true },
  ]);
  expect(rest).toEqual({ cursor: 'more', hasMore: true });
  // The empty cursor and the limit 0 aren't sent.
  expect(run.callsOf('velmorListEvents')).toEqual([
    { path: '/x', direction: { '.tag': 'past' }, version: 2 },
  ]);
  // One kind that isn't known makes the whole call fail, with the kind in the message.
  run.answers.velmorListEvents = () => ({ events: [unknown] });
  await expect(run.cowork.activityFetch('/x', 'past')).rejects.toThrow('vote_metadata');
});

it('gives up on more changes than anybody reads through', async () => {
  const reasons = ['revision_reason_prev_purged', 'revision_reason_vote', 'other'];
  const changes = reasons.map((tag) => ({ path: `/${tag}`, reason: { '.tag': tag } }));
  using run = await startWithAnswers({
    codingAgentListSessionFolderChanges: () => ({ changes }),
    codingAgentListSessionFolderChangesContinue: () => ({ cursor: 'on', has_more: true }),
  });
  const list = () => run.cowork.versionHistoryListChanges('id', 2, 1);
  const types = (await list()).map(({ changeType }) => changeType);
  // A purged previous revision counts as an edit, another revision reason keeps its tag, and a tag
  // of neither sort gives undefined.
  expect(types).toEqual(['edit', 'revision_reason_vote', undefined]);
  // From here on each answer promises more, so without a limit the listing wouldn't end.
  run.answers.codingAgentListSessionFolderChanges = () => ({ cursor: 'on', has_more: true });
  await expect(list()).rejects.toBeInstanceOf(MaxPagesReachedError);
});
