import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AgenticAppVersion } from '#services/agentic-apps/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { InstructionsSection } from './instructions-section.tsx';

const version: AgenticAppVersion = {
  appId: 'scout',
  versionId: 'v2',
  versionNumber: 2,
  createdAtMs: 0,
  enrichedPrompt: 'Find invoices\nIn French',
};
// As an earlier run of the application has left it, before a colleague wrote of French.
let kept = JSON.stringify({
  text: 'Find unpaid invoices\nBriefly',
  before: 'Find invoices\nBriefly',
});
const { provide } = startTestProcess();
provide('unsent-texts', {
  readText: async () => ({ written: kept, sent: '' }),
  findTexts: async () => [],
  async keepText(_, { written }) {
    kept = written;
  },
});
provide('agentic-apps', { getAppVersion: async () => version } as never);

test('instructions that were being written when the application crashed are there again until they are saved', async () => {
  const saved: string[] = [];
  const saving = Promise.withResolvers<void>();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <InstructionsSection
        version={version}
        versions={[version]}
        comparison={{ isShown: false }}
        onCompare={() => {}}
        onSave={(text) => {
          saved.push(text);
          return saving.promise;
        }}
      />
    </QueryClientProvider>,
  );
  const field = page.getByRole('textbox');
  await expect.element(field).toHaveValue('Find unpaid invoices\nIn French');
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('{Control>}{End}{/Control}!');
  await expect.poll(() => kept).toContain('In French!');
  await userEvent.tab();
  expect(saved).toEqual(['Find unpaid invoices\nIn French!']);
  expect(kept).toContain('In French!');
  saving.resolve();
  await expect.poll(() => kept).toBe('');
});
