/*
 * Runs QuestionsPanel in a browser against an in-memory store of unsent texts and checks that
 * answers outlive the panel. Three mounts follow one another: the first is filled in and left, the
 * second asks other questions in the same session and starts empty, and the third asks the first
 * ones again and sends the answers.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { QuestionsRequest } from './approval-request.ts';
import { QuestionsPanel } from './questions-panel.tsx';

const ask = (...names: string[]): QuestionsRequest => ({
  status: 'user_input_requested',
  requestId: 0,
  params: {
    turnId: '',
    itemId: '',
    questions: names.map((id) => ({
      id,
      question: id,
      isOther: true,
      options: [{ label: 'Whatever', description: null }],
    })),
  },
});

test('who leaves questions to look something up goes on where they were; other questions begin anew', async () => {
  using other = startTestProcess();
  const stored = new Map<string, string>();
  other.provide('unsent-texts', {
    readText: async (id) => ({ written: stored.get(id) ?? '', sent: '' }),
    keepText: async (id, { written }) => void stored.set(id, written),
  });
  const onAnswer = vi.fn(async () => true);
  const open = (request: QuestionsRequest) =>
    renderInTheme(
      <QuestionsPanel
        sessionId="session"
        request={request}
        isInterrupting={false}
        onAnswer={onAnswer}
        onDismiss={vi.fn()}
      />,
    );
  const field = page.getByRole('textbox');
  const first = await open(ask('Who', 'How'));
  await field.fill('The guests');
  await userEvent.keyboard('{Enter}');
  await field.fill('In large print');
  // The text may reach the store a moment after it is typed, so the test waits for it before
  // leaving.
  await expect.poll(() => [...stored.values()].join()).toContain('large print');
  await first.unmount();

  const others = await open(ask('Who', 'When'));
  await expect.element(page.getByText('1 of 2')).toBeVisible();
  await expect.element(field).toHaveValue('');
  await others.unmount();

  await open(ask('Who', 'How'));
  // This is the second question's text: the place is kept along with the words, or the field would
  // show The guests.
  await expect.element(field).toHaveValue('In large print');
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  const answers = { Who: { answers: ['The guests'] }, How: { answers: ['In large print'] } };
  await expect.poll(() => onAnswer.mock.lastCall).toEqual([{ answers }]);
  // As onAnswer resolved to true, nothing may stay in the store.
  await expect.poll(() => [...stored.values()].join('')).toBe('');
});
