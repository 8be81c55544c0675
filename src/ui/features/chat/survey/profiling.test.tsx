/*
 * Checks that a submitted answer shows up only after the survey service has accepted it. A small
 * component runs the real hook against a fake service, which first refuses and then takes the
 * answers.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { SurveyAnswer } from '#services/onboarding-surveys/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { KIND_OF_WORK_V1 } from './profiling-questions.ts';
import { useProfilingKindOfWork } from './use-profiling.ts';

/**
 * Both variables are read by the fake at each call, so the test can switch the service over
 * midway.
 */
let stored: SurveyAnswer[] = [];
let isOnline = false;
startTestProcess().provide('onboarding-surveys', {
  getOnboardingSurveyResponse: async () => stored,
  async submitOnboardingSurvey(_id, answers) {
    if (isOnline) stored = answers;
    return isOnline;
  },
});

function Answers() {
  const { role, submitKindOfWork, loading } = useProfilingKindOfWork();
  // The refused submission rejects; without the catch that would surface as an unhandled rejection
  // and fail the run.
  return (
    <button type="button" onClick={() => submitKindOfWork(['finance', 'sales']).catch(() => {})}>
      {loading ? '…' : role.join() || 'nothing'}
    </button>
  );
}

test('an answer counts once the cloud has it', async () => {
  const screen = await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <Answers />
    </QueryClientProvider>,
  );
  const button = screen.getByRole('button');
  await expect.element(button).toHaveTextContent('nothing');
  await button.click();
  // Still nothing after the refusal: the hook must not show answers ahead of the service.
  await expect.element(button).toHaveTextContent('nothing');
  isOnline = true;
  await button.click();
  await expect.element(button).toHaveTextContent('finance,sales');
  // Reading the labels runs their getters, which shows that the keys built from the values lead to
  // real texts.
  expect(KIND_OF_WORK_V1.questionValues.map(({ label }) => label)).toContain('Finance');
});
