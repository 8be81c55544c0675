/*
 * Takes one agent through the whole life of its form: a failed load, a retry, a publish that is
 * refused, two that succeed and one that is answered after the form has gone. The steps build on
 * each other, since the mocks count their calls from the start and the edits stay in the form.
 * `cloud` decides which calls fail, and the buttons of the small form reach the hook's methods.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { MemoryRouter } from 'react-router';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { emptyForm, toWorkflow } from './form-values.ts';
import { useWorkflowAgentForm } from './use-workflow-agent-form.ts';

const filledIn = { ...emptyForm, name: 'Scout', description: 'Finds', prompt: 'Find' };
/**
 * Two sources, of which "gone" can't be looked up any more: its text exists just in
 * sourceContents.
 */
const agent = {
  id: 'scout',
  name: 'Scout',
  workflow: toWorkflow({ ...filledIn, sources: ['known', 'gone'] }),
  sourceContents: [{ uuid: 'gone', body: 'What it said' }],
} as unknown as WorkflowAgent;

/**
 * Switches that the test flips between steps; the mocks read them at the time of the call.
 */
const cloud = { isAway: true, isFull: false };
const refuseWhileAway = () => {
  if (cloud.isAway) throw new Error('offline');
};
/**
 * Gives back what it was handed, so that the workflow and contents of a publish can be read from
 * the save that follows.
 */
const setWorkflowAgent = vi.fn(async (id: string, workflow: unknown[], contents?: unknown[]) => {
  return { ...agent, id, workflow, sourceContents: contents } as WorkflowAgent;
});
/**
 * Fails after setWorkflowAgent has already stored the edit on this machine, which is the case that
 * takeBack exists for.
 */
const saveWorkflowAgent = vi.fn(async (saved: WorkflowAgent) => {
  if (cloud.isFull) throw new Error('full');
  return saved;
});
const main = startTestProcess();
/** An agent was published. */
const told = vi.fn(async () => undefined);
main.provide('product-logging', { reportQepEvent: told });
main.provide('conversation', {
  async loadApiWorkflowAgents() {
    refuseWhileAway();
    return [];
  },
  async getWorkflowAgent() {
    // Has to fail too: loadAgent ignores a failed loadApiWorkflowAgents and would go on with the
    // agent known here.
    refuseWhileAway();
    return agent;
  },
  getWorkflowAgents: async () => [],
  setWorkflowAgent,
  saveWorkflowAgent,
  getChatSourcesByIds: async () => [{ type: 'transient', uuid: 'known', title: 'K', url: 'u' }],
});

const onDone = vi.fn();

function Form() {
  const form = useWorkflowAgentForm('scout', onDone);
  return (
    <>
      <output>{`${form.loading} ${form.isValid} ${form.values.name}`}</output>
      <button type="button" onClick={form.retry}>
        retry
      </button>
      <button type="button" onClick={() => form.updateField('name', 'Finder')}>
        rename
      </button>
      <button type="button" onClick={() => form.updateField('hasCustomSources', false)}>
        drop sources
      </button>
      <button type="button" onClick={() => void form.publish()}>
        publish
      </button>
    </>
  );
}

test('only what has been read is published, with all its sources; a failure changes nothing', async () => {
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <ComposeAnalyticsContextProvider>
        <MemoryRouter>
          <Form />
        </MemoryRouter>
      </ComposeAnalyticsContextProvider>
    </QueryClientProvider>,
  );
  const shown = page.getByRole('status').first();
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await expect.element(shown).toHaveTextContent('failed false');
  cloud.isAway = false;
  await press('retry');
  await expect.element(shown).toHaveTextContent('ready true Scout');

  await press('rename');
  cloud.isFull = true;
  await press('publish');
  const notice = 'We couldn’t publish this agent. Please try again.';
  await expect.element(page.getByText(notice)).toBeVisible();
  // The last call is the one from takeBack, with the old workflow and contents instead of the new
  // name.
  expect(setWorkflowAgent).toHaveBeenLastCalledWith('scout', agent.workflow, agent.sourceContents);
  expect(onDone).not.toHaveBeenCalled();
  await expect.element(shown).toHaveTextContent('ready true Finder');

  cloud.isFull = false;
  await press('publish');
  await expect.poll(() => onDone.mock.calls.length).toBe(1);
  const saved = saveWorkflowAgent.mock.lastCall?.[0];
  expect(saved?.workflow[4]).toMatchObject({ sources: ['known', 'gone'] });
  // The first source was read afresh, the second kept its published text, in the order of the ids.
  expect(saved?.sourceContents).toMatchObject([{ uuid: 'known' }, { body: 'What it said' }]);

  await press('drop sources');
  await press('publish');
  await expect.poll(() => onDone.mock.calls.length).toBe(2);
  // With custom sources switched off, no contents go along for colleagues to read.
  expect(saveWorkflowAgent.mock.lastCall?.[0].sourceContents).toEqual([]);

  // Whoever leaves the form before the cloud has answered isn't led anywhere.
  const { promise, resolve } = Promise.withResolvers<WorkflowAgent>();
  saveWorkflowAgent.mockReturnValueOnce(promise);
  await press('publish');
  // One refused save, two that succeeded, and this one.
  await expect.poll(() => saveWorkflowAgent.mock.calls.length).toBe(4);
  await screen.rerender(<p>Elsewhere</p>);
  resolve(agent);
  // The refused publish threw before it was logged, so three are told. The log comes just before
  // finish(), which makes it a sign that onDone has had its chance.
  await vi.waitFor(() => expect(told).toHaveBeenCalledTimes(3));
  expect(onDone).toHaveBeenCalledTimes(2);
});
