import { MemoryRouter, useLocation } from 'react-router';
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useLaunchWorkflowAgent, useWorkflowAgent, useWorkflowAgents } from './workflow-agents.ts';

const agentOf = (id: string, name: string) => ({ id, name, model: 'best' }) as WorkflowAgent;

const stored = new Map([['1', agentOf('1', 'Old recaps')]]);
startTestProcess().provide('conversation', {
  getWorkflowAgents: async () => [...stored.values()],
  // Renamed on another machine.
  async loadApiWorkflowAgents() {
    stored.set('1', agentOf('1', 'Recaps'));
    return [];
  },
  getWorkflowAgent: async (id) => stored.get(id) ?? {},
  saveWorkflowAgent: async (agent) => ({ ...agent, dataId: `data-${agent.id}` }),
  async deleteWorkflowAgent({ id }) {
    if (id === '2') throw new Error('Not yours');
  },
});

function Agents() {
  const { agents, isLoading, createAgent, deleteAgent } = useWorkflowAgents();
  const launch = useLaunchWorkflowAgent();
  const { state } = useLocation();
  const first = useWorkflowAgent('1');
  const unknown = useWorkflowAgent('9');
  return (
    <>
      <output>{isLoading ? '…' : agents.map(({ name }) => name).join()}</output>
      <p>{`${first?.name} ${unknown?.name} ${JSON.stringify(state)}`}</p>
      <button type="button" onClick={() => createAgent(agentOf('2', 'Letters'))}>
        add
      </button>
      <button type="button" onClick={() => createAgent(agentOf('2', 'Short letters'))}>
        rename
      </button>
      <button type="button" onClick={() => deleteAgent(agentOf('1', '')).catch(() => {})}>
        delete
      </button>
      <button type="button" onClick={() => deleteAgent(agentOf('2', '')).catch(() => {})}>
        delete another’s
      </button>
      <button type="button" onClick={() => launch(agentOf('1', ''))}>
        launch
      </button>
    </>
  );
}

test('agents are listed, changed, deleted and asked', async () => {
  const screen = await renderInTheme(
    <MemoryRouter>
      <Agents />
    </MemoryRouter>,
  );
  const list = screen.getByRole('status');
  const click = (name: string) => screen.getByRole('button', { name, exact: true }).click();
  await expect.element(list).toHaveTextContent('Recaps');
  await expect.element(screen.getByText(/ecaps undefined null/)).toBeVisible();
  await click('add');
  await expect.element(list).toHaveTextContent('Recaps,Letters');
  await click('rename');
  await expect.element(list).toHaveTextContent('Recaps,Short letters');
  await click('delete another’s');
  await click('delete');
  await expect.poll(() => list.element().textContent).toBe('Short letters');
  await click('launch');
  await expect
    .element(screen.getByText(/"ctaSource":"workflow_agent".*"workflowAgentId":"1"/))
    .toBeVisible();
});
