/*
 * Checks how the type, id and form of a workflow agent become the options of its chat, by calling
 * the function directly with partial agents.
 */
import { expect, it } from 'vitest';
import { getWorkflowAgentChatOptions } from './workflow-agent-chat.ts';

it.each([
  ['auto', false, undefined],
  ['auto', true, ['conversations']],
  ['conversations', false, undefined],
  ['sales', false, ['sales']],
])('an agent of type "%s" (V2: %s) is addressed as %j', (type, isV2, agentIds) => {
  const options = getWorkflowAgentChatOptions({ type, workflow: [] }, isV2);
  // `agentIds && true` is undefined for a plain agent without V2 and true otherwise, so the ids
  // and their persistence must come and go together.
  expect([options.agentIds, options.persistAgentIds]).toEqual([agentIds, agentIds && true]);
});

it('the form decides where an agent searches, and whether it proposes questions', () => {
  const settings = { 'web-search': true, suggestions: true };
  const open = getWorkflowAgentChatOptions(
    { id: 'preview', workflow: [null, null, settings] },
    false,
  );
  expect(open).toMatchObject({ hideFollowUpSuggestions: false, skipPersistence: true });
  expect(open.searchParams?.searchTarget.case).toBe('veskSearch');
  const closed = getWorkflowAgentChatOptions({ id: 'a', workflow: [] }, false);
  expect(closed.searchParams?.searchTarget.case).toBe('noSearch');
  expect(closed.hideFollowUpSuggestions).toBe(true);
});
