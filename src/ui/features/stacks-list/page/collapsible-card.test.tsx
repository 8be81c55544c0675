/*
 * Runs a card in a browser through fold, unmount, new mount and unfold. One settings subject
 * outlives both mounts, so it carries the fold from the first to the second.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Settings } from '#services/settings/contract.ts';
import { openStackPage, StackPage } from '../../stacks/testing/stack-page.tsx';
import { CollapsibleCard } from './collapsible-card.tsx';

test('a card stays folded for the next time, beside others, and events tell of it', async () => {
  using run = openStackPage();
  const settings = new BehaviorSubject<Partial<Settings>>({ collapsedCards: { other: true } });
  run.main.provide('settings', {
    listenForSettings: () => settings as never,
    // Replaces the whole settings value by the one key, so `other` survives only if the card
    // writes the full record of collapsed cards.
    set: async (key, value) => settings.next({ [key]: value }),
  });
  const card = (
    <CollapsibleCard
      settingId="news"
      header={{ kind: 'line', title: 'News', subtitle: 'Today' }}
      reportedAs={{ veskCardType: 'news' }}
    >
      Content
    </CollapsibleCard>
  );
  const first = await render(card, { wrapper: StackPage });
  await expect.element(page.getByText('Content')).toBeVisible();
  await page.getByRole('button', { name: 'Collapse' }).click();
  await expect.element(page.getByText('Content')).not.toBeInTheDocument();
  expect(settings.value).toEqual({ collapsedCards: { other: true, news: true } });
  await first.unmount();

  // The new mount must start folded, or there would be no "Expand" button to click.
  await render(card, { wrapper: StackPage });
  await page.getByRole('button', { name: 'Expand' }).click();
  await expect.element(page.getByText('Content')).toBeVisible();
  // Both events must come in this order, with no others; further properties of theirs are ignored.
  await expect
    .poll(() => run.events.map(({ action, properties }) => [action, properties]))
    .toMatchObject([
      ['collapse', { veskCardType: 'news' }],
      ['expand', { veskCardType: 'news' }],
    ]);
});
