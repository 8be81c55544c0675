/*
 * Follows unsaved instructions through a restart, a failed save and a successful one, with the
 * real section in a browser. Storage and cloud are replaced by the module variables `kept` and
 * `version`, which the fakes read at the time of the call, so the test changes them to move the
 * story on.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AgenticAppVersion } from '#services/agentic-apps/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { InstructionsSection, type InstructionsSectionProps } from './instructions-section.tsx';

let version: AgenticAppVersion = {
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
// The fake storage starts with the kept text and overwrites it with each write, so `kept` shows
// what a crash at that moment would leave behind.
provide('unsent-texts', {
  readText: async () => ({ written: kept, sent: '' }),
  findTexts: async () => [],
  async keepText(_, { written }) {
    kept = written;
  },
});
provide('agentic-apps', { getAppVersion: async () => version } as never);

/**
 * Makes a new query client each time, so a rerender reads the version afresh instead of from a
 * cache.
 */
const showSection = (shown: AgenticAppVersion, onSave: InstructionsSectionProps['onSave']) => (
  <QueryClientProvider client={new QueryClient()}>
    <InstructionsSection
      version={shown}
      versions={[shown]}
      comparison={{ isShown: false }}
      onCompare={() => {}}
      onSave={onSave}
    />
  </QueryClientProvider>
);
const field = page.getByRole('textbox');

// The kept text changed line one of 'Find invoices / Briefly', and the cloud's version has since
// changed line two. Both changes are expected in the field: 'Find unpaid invoices / In French'.
test('instructions that were being written when the application crashed are there again until they are saved', async () => {
  const onSave = vi.fn(async () => false);
  const screen = await renderInTheme(showSection(version, onSave));
  await expect.element(field).toHaveValue('Find unpaid invoices\nIn French');
  await expect.element(field).toHaveFocus();
  // Control and End put the caret behind the last line. Escape must not undo anything here, as a
  // field with several lines ignores it.
  await userEvent.keyboard('{Control>}{End}{/Control}!{Escape}');
  await expect.poll(() => kept).toContain('In French!');

  // The cloud was away, and then the user asked the builder for something else.
  await userEvent.tab();
  expect(onSave).toHaveBeenCalledExactlyOnceWith('Find unpaid invoices\nIn French!');
  // The new version adds a third line and lacks the user's words, which have to be merged in once
  // more. From here on saving succeeds, so leaving the field must empty the storage.
  version = { ...version, versionId: 'v3', enrichedPrompt: 'Find invoices\nIn French\nBriefly' };
  onSave.mockResolvedValue(true);
  await screen.rerender(showSection(version, onSave));
  await expect.element(field).toHaveValue('Find unpaid invoices\nIn French!\nBriefly');
  await field.click();
  await userEvent.tab();
  await expect.poll(() => kept).toBe('');
});
