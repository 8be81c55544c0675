/*
 * Adds a row of the launcher to a stack twice, by a press on the hint and by its keys, and checks
 * that both ask for it and that the field keeps the focus. A function in the default jotai store
 * stands for the dialog: it notes each URL and keeps each onEnd, which the test calls at the end
 * to see what is published.
 */
import { getDefaultStore } from 'jotai';
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { type AddLinkToStack, addLinkToStackAtom } from '../launch/add-link-to-stack.ts';
import { provideOmniboxServices } from '../testing/omnibox-services.ts';
import { renderWithPages } from '../testing/render-with-pages.tsx';
import { documentRow, emissionOf, searchRow } from '../testing/sample-rows.ts';

// Icons come from there.
setCloudOrigin('http://127.0.0.1:1');
// Has to be set before the launcher page is loaded. Static imports run ahead of the statements
// here, hence the import by await.
Reflect.set(globalThis, 'IS_LAUNCHER', true);
const { LauncherPage } = await import('../launcher/launcher-page.tsx');
const services = provideOmniboxServices((query) =>
  of(emissionOf(query, [searchRow(query), documentRow('budget')])),
);

test('a press on a hint does what its keys do, and leaves them where they are', async () => {
  await page.viewport(760, 540);
  const asked: string[] = [];
  const ends: Parameters<AddLinkToStack>[0]['onEnd'][] = [];
  const ask: AddLinkToStack = ({ url, onEnd }) => {
    asked.push(url);
    ends.push(onEnd);
  };
  // OmniboxHints offers the hint for stacks only while this atom has a value.
  getDefaultStore().set(addLinkToStackAtom, { ask });
  const screen = await renderWithPages(<LauncherPage />);
  const field = screen.getByRole('combobox');
  await field.fill('bud');
  await expect.element(screen.getByRole('option', { name: /^budget/ })).toBeVisible();
  await userEvent.keyboard('{ArrowDown}');
  await screen.getByRole('button', { name: /Add to Stack$/ }).click();
  await expect.poll(() => asked).toEqual(['https://docs.example/budget']);
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('{Control>}g{/Control}');
  await expect.poll(() => asked).toHaveLength(2);

  // The first was given up: only the second is told of.
  ends[0]?.();
  ends[1]?.({ sharing_id: 'reading' });
  // Filters anew at each poll, so that calls made in the meantime are seen.
  const published = () => services.calls.filter(([name]) => name === 'publish');
  await expect.poll(published).toEqual([['publish', 'vesk_stack_item_add', {}, true]]);
});
