/*
 * Checks in a real browser that the mode buttons change what Enter does with the text, how a mode
 * is left, and that an agent can be asked from the same row. The search is replaced by one that
 * answers at once with a single row fitting the mode, so Enter has just that row to launch.
 * Launching navigates, and a small component prints the path and router state for the tests to
 * read.
 */
import { useLocation } from 'react-router';
import { NEVER, of } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import { makeTypeaheadResult } from '#typeahead/model.ts';
import { askRowId, organizeRowId, writeRowId } from '#typeahead/row-ids.ts';
import { PageOmnibox } from '../page/page-omnibox.tsx';
import { provideOmniboxServices } from '../testing/omnibox-services.ts';
import { renderWithPages } from '../testing/render-with-pages.tsx';
import { emissionOf, scored, searchRow } from '../testing/sample-rows.ts';
import { ScopedModeButtonsRow } from './scoped-mode-buttons-row.tsx';

/**
 * The answer depends on the mode that the omnibox passes on, so a button that failed to set it
 * would lead to an ordinary search row and another page.
 */
const services = provideOmniboxServices((query, _, mode) =>
  of(emissionOf(query, [row(query, mode)])),
);
// Set once for all tests of the module. The id comes back in the last test, as proof that this
// agent was chosen.
services.agents.push({ id: 'a1', name: 'Recaps', description: '' } as WorkflowAgent);
services.others.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    flag('vesk_assist_2026_02_18_chat_controls', false),
    flag('vesk_assist_2025_11_07_workflow_agents_entry_points', 'V5'),
  ],
  // Emits nothing, so the flags keep the values given above throughout a test.
  listenForFeatures: () => NEVER,
});

function flag(featureName: string, value: boolean | string) {
  return { featureName, source: 'experiment_kit', value } as const;
}

/**
 * The default case serves the time before a mode is chosen.
 */
function row(query: string, mode: string) {
  const typed = { uuid: mode, query };
  switch (mode) {
    case 'ask':
      return scored(makeTypeaheadResult('ask-user-query')(askRowId, typed));
    case 'write':
      return scored(makeTypeaheadResult('write-user-query')(writeRowId, typed));
    case 'organize':
      return scored(makeTypeaheadResult('organize-user-query')(organizeRowId, typed));
    default:
      return searchRow(query);
  }
}

/**
 * An `output` element has the role `status`, by which the tests find it.
 */
function Place() {
  const { pathname, state } = useLocation();
  return <output>{`${pathname} ${JSON.stringify(state)}`}</output>;
}

const open = () =>
  renderWithPages(
    <>
      <PageOmnibox controls={(omnibox) => <ScopedModeButtonsRow omnibox={omnibox} />} />
      <Place />
    </>,
    '/',
  );

beforeEach(() => page.viewport(1120, 760));

// Each case names a button, the path it leads to and a piece of the state as JSON. For Organize
// the typed word itself becomes the name.
test.each([
  ['Ask', '/chat', '"ctaSource":"omnibox_ask_query"'],
  ['Write', '/chat', '"ctaSource":"omnibox_draft_with_message"'],
  ['Organize', '/stacks/new', '{"name":"tide"}'],
])('%s decides what becomes of the text', async (name, path, state) => {
  const screen = await open();
  await screen.getByRole('button', { name }).click();
  await expect.element(screen.getByRole('combobox')).toHaveFocus();
  await userEvent.keyboard('tide{Enter}');
  const place = screen.getByRole('status');
  // Navigation takes a while, so the path is polled. The state is in the same string and needs no
  // second wait.
  await expect.poll(() => place.element().textContent).toContain(path);
  expect(place.element().textContent).toContain(state);
});

test('a mode is left like a word before the text, and by its own button', async () => {
  const screen = await open();
  const write = screen.getByRole('button', { name: 'Write' });
  await write.click();
  await expect.element(write).toHaveAttribute('aria-pressed', 'true');
  await expect.element(write).toHaveAttribute('aria-disabled', 'true');
  // The first Backspace deletes the letter and the mode stays. Only the next one, in the empty
  // field, leaves it.
  await userEvent.keyboard('a{Backspace}');
  await expect.element(write).toHaveAttribute('aria-pressed', 'true');
  await userEvent.keyboard('{Backspace}');
  await expect.element(write).toHaveAttribute('aria-pressed', 'false');

  // Here the mode is off. A click turns it on, Escape leaves it on, and the second click turns it
  // off. If Escape ended the mode, that click would start it again and the last check would fail.
  await userEvent.keyboard('{Escape}');
  await write.click();
  await userEvent.keyboard('{Escape}');
  await write.click();
  await expect.element(write).toHaveAttribute('aria-pressed', 'false');
});

test('an agent of the team is asked from the same row', async () => {
  const screen = await open();
  await screen.getByRole('button', { name: 'Agents' }).click();
  // Searched in the whole page, wherever the menu of agents is drawn.
  await page.getByText('Recaps').click();
  const place = screen.getByRole('status');
  await expect.poll(() => place.element().textContent).toContain('"workflowAgentId":"a1"');
});
