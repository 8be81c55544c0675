/*
 * Drives the stack picker in a browser, from the hook that opens it to the links that arrive in a
 * stack. `openPicker` provides a fake `stacks` service, renders a small page and clicks its Keep
 * button, so each test starts with the dialog open. The tests then type or click, and check the
 * links recorded in `added`, the calls of the mocks and the path that the page prints in its
 * `output` element.
 */
import { useLocation } from 'react-router';
import { concat, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import type { NewStackLink } from '#services/stacks/contract.ts';
import { isTemporaryId, newTemporaryId } from '#stack-model/temporary-ids.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { useTrackCurrentPath } from '#ui/shell/state/current-path.ts';
import { openStackPage, StackPage, sampleStack } from '../../stacks/testing/stack-page.tsx';
import { useCreateFromNavigation } from '../create/use-create-from-navigation.ts';
import { useAddLinkToStackModal } from './use-add-link-to-stack-modal.tsx';

const patiently = { timeout: 20_000 };
const link = (name: string) => ({ url: `https://example.com/${name}`, metadata_title: name });
/**
 * The share id follows from the name, so a test can tell by `share-Plans` which stack received
 * links. `stack_data` comes after `more`, so the name wins over anything given there.
 */
const stackNamed = (name: string, more: Partial<Stack> = {}): Stack => ({
  ...sampleStack,
  namespace_id: name,
  sharing_id: `share-${name}`,
  ...more,
  stack_data: { ...sampleStack.stack_data, name },
});

/** A page from which links are put into these stacks. */
async function openPicker(stacks: readonly Stack[], links: readonly ReturnType<typeof link>[]) {
  setCloudOrigin('http://127.0.0.1:9');
  const run = openStackPage(sampleStack, [], ['stacks_2026_06_04_stacks_detail_page_v2_apis']);
  const added: [stackId: string, urls: string[]][] = [];
  const known: StackItem[] = [{ '.tag': 'shortcut', api_file_id: 'known', ...link('known') }];
  // Being a mock, it keeps the promise of its last call, which `createStackItemsV2` below waits
  // for, and a test can make a single call fail.
  const createStack = vi.fn(async (..._made: unknown[]) => stackNamed('made'));
  run.main.provide('stacks', {
    // Emits the stacks once and then stays open without completing, as a live subscription would.
    observeStacks: () => concat(of([...stacks]), NEVER),
    // Each stack listed here has the link `known`, which is how the tests get a duplicate.
    listStackItems: async () => ({ items: known }),
    createStack,
    async createStackItemsV2({ stackId, items }) {
      // Links of a stack that is only being made wait for it, and go with it when it is refused.
      const made = isTemporaryId(stackId)
        ? await createStack.mock.results.at(-1)?.value.catch(() => undefined)
        : { sharing_id: stackId };
      // Nothing is recorded for a stack whose creation was refused, so `added` shows only links
      // that have reached a stack.
      if (made) added.push([made.sharing_id, items.map(({ url }) => url)]);
      return items.map((item: NewStackLink) => ({
        '.tag': 'shortcut',
        ...item,
        api_file_id: made ? crypto.randomUUID() : newTemporaryId(),
      }));
    },
  });
  run.main.provide('stack-admin-settings', {});
  const onEnd = vi.fn();
  const onNewStack = vi.fn();
  await render(
    <StackPage>
      <Page links={links} onEnd={onEnd} onNewStack={onNewStack} />
    </StackPage>,
  );
  await page.getByRole('button', { name: 'Keep' }).click();
  // The dispose method lets a test hold the picker with `using`, which ends the run even when an
  // expectation fails.
  return { added, onEnd, onNewStack, createStack, [Symbol.dispose]: () => run[Symbol.dispose]() };
}

interface PageProps {
  links: readonly ReturnType<typeof link>[];
  onEnd: () => void;
  onNewStack: () => void;
}

function Page({ links, ...handlers }: PageProps) {
  useTrackCurrentPath();
  const ask = useAddLinkToStackModal();
  const { pathname } = useLocation();
  // The hook reads these two only when `items` is absent. The page gives `items` each time, so an
  // empty list of links can do with empty strings.
  const request = { url: links[0]?.url ?? '', metadataTitle: links[0]?.metadata_title ?? '' };
  return (
    <>
      <button
        type="button"
        onClick={() => ask({ ...request, items: links, searchTerm: 'buoys', ...handlers })}
      >
        Keep
      </button>
      <output>{pathname}</output>
      {pathname === '/stacks/new' && <NewStack />}
      <ModalHost />
    </>
  );
}

/**
 * Mounted only at `/stacks/new`. The picker itself makes no stack: it navigates there and leaves
 * the links and the name in the navigation state, which this hook picks up.
 */
function NewStack() {
  useCreateFromNavigation('session');
  return null;
}

test('links go into the stack whose name has all the words', async () => {
  // Spread over a whole stack below, this replaces its `stack_data` altogether, name included.
  const archived = { stack_data: { archive_data: { is_archived: true } } };
  const stacks = [
    ...[stackNamed('Harbor buoy launch'), stackNamed('Buoys'), stackNamed('Harbor plans')],
    stackNamed('Harbor buoy of others', { permission: { '.tag': 'read' } }),
    { ...stackNamed('x'), ...archived },
  ];
  // Only the first stack should remain for "buoy HARB": "Buoys" lacks "harb", "Harbor plans" lacks
  // "buoy", the fourth may only be read and the last is archived.
  using picker = await openPicker(stacks, [link('known'), link('new'), link('newer')]);
  await expect.element(page.getByRole('searchbox')).toHaveFocus();
  await userEvent.keyboard('buoy  HARB');
  // Enter acts on the first row shown, so the list has to be narrowed before the key is pressed.
  await vi.waitFor(() => expect(page.getByRole('row').elements()).toHaveLength(1), patiently);
  await userEvent.keyboard('{Enter}');
  // What the stack has already is left out.
  await expect.element(page.getByText('Added 2 items!')).toBeVisible();
  const urls = ['https://example.com/new', 'https://example.com/newer'];
  expect(picker.added).toEqual([['share-Harbor buoy launch', urls]]);
  expect(picker.onEnd).toHaveBeenCalledExactlyOnceWith(stacks[0]);
  // The button is offered because the stack has a share id, which is also what the path is built
  // from.
  await page.getByRole('button', { name: 'Open Stack' }).click();
  await expect.element(page.getByRole('status').getByText(/stacks.share-Harbor/)).toBeVisible();
});

test('a link that the stack has is not added again', async () => {
  using picker = await openPicker([stackNamed('Plans')], [link('known')]);
  await page.getByText('Plans').click();
  await expect.element(page.getByText('Item already exists in Stack')).toBeVisible();
  expect(picker.added).toEqual([]);
  // The end is reported here too, but without a stack, as nothing was added.
  expect(picker.onEnd).toHaveBeenCalledExactlyOnceWith(undefined);
});

test('a name that no stack has becomes that of a new one', async () => {
  using picker = await openPicker([stackNamed('Plans')], [link('new')]);
  // No name contains the word, so the list empties and Enter creates instead of choosing.
  await userEvent.fill(page.getByRole('searchbox'), 'Moorings');
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(picker.createStack).toHaveBeenCalledOnce(), patiently);
  expect(picker.createStack.mock.lastCall?.[0]).toMatchObject({ name: 'Moorings' });
  expect(picker.onNewStack).toHaveBeenCalledOnce();
});

test('without a stack there is a new one, made with what was found', async () => {
  using picker = await openPicker([], [link('new')]);
  // There is nothing to search in, so the field is left out.
  expect(page.getByRole('searchbox').elements()).toEqual([]);
  await page.getByRole('button', { name: 'Create Stack' }).click();
  await vi.waitFor(() => expect(picker.createStack).toHaveBeenCalledOnce(), patiently);
  // Without a field no name can be typed, so the search term "buoys" that the page passed becomes
  // the name.
  const made = { name: 'buoys', creationTypeTag: 'manual' };
  expect(picker.createStack.mock.lastCall?.[0]).toMatchObject(made);
  await expect.element(page.getByText('buoys was successfully created.')).toBeVisible();
  expect(picker.added).toEqual([['share-made', ['https://example.com/new']]]);
  await expect.element(page.getByRole('status').getByText('/stacks/share-made')).toBeVisible();
});

test('a new stack that the cloud didn’t make is tried again with all that was chosen for it', async () => {
  using picker = await openPicker([], [link('new')]);
  // Only the first call fails. The retry falls back to the mock's usual answer, the stack `made`.
  picker.createStack.mockRejectedValueOnce(new Error('away'));
  await page.getByRole('button', { name: 'Create Stack' }).click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('button', { name: 'Open Stack' }).click();
  await expect.element(page.getByRole('status').getByText('/stacks/share-made')).toBeVisible();
  // A single entry shows that the links were kept through the failure and were added once, by the
  // second attempt.
  expect(picker.added).toEqual([['share-made', ['https://example.com/new']]]);
});
