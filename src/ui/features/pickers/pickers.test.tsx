/*
 * Drives the chat controls menu in a browser page against a test process whose services are small
 * fakes, then checks what is on screen and what was stored. The fakes read module state that tests
 * change: `stored`, `canStore` and `models`. `beforeEach` resets the first two, empties the query
 * cache and renders the menu anew. The last table leaves the menu aside and calls
 * `completeMessage` of the chat part, to see how a stored agent and a request are combined. The
 * models replaced in the test of many models stay so for the tests below it.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { BehaviorSubject, Subject } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { AvailableModelRecord } from '#api/records/conversation.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FeatureFlagRecord } from '#services/experimentation/contract.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { Chat } from '#ui/features/chat/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import part from './chat-part.tsx';
import { ChatControlsMenu } from './entry.ts';

setEnvironmentContext({
  version: '1.2.3',
  platform: 'linux',
  environment: 'test',
  buildChannel: 'production',
  surface: 'desktop',
  veskExperience: 'vesk_native',
  appPath: '',
  discoveryProfilerEnabled: false,
});
const main = startTestProcess();
const account = new BehaviorSubject<Account>({ account_id: 'a' });
provideAccounts(main, account);
/**
 * Values are passed on as they stand, strings and booleans alike. The local Claude option is on
 * here, yet the agent test expects no such row in this environment.
 */
const flags = {
  vesk_2026_06_24_conversations_model_picker_surface: 'ALL',
  vesk_assist_2026_04_09_new_model_picker: true,
  vesk_chat_2026_02_04_agent_picker: true,
  vesk_chat_2025_12_03_sales_agent: 'ON',
  vesk_chat_2026_02_09_local_claude_option: true,
  vesk_assist_2026_02_23_show_implicit_web_chat_toggle: true,
};
/**
 * A plain Subject replays nothing, so a change reaches only those who have subscribed by then:
 * tests must emit after the menu is rendered.
 */
const flags$ = new Subject<{ featureName: string; flag: FeatureFlagRecord }[]>();
/**
 * Read anew at each API call, so a test can replace the list, but cached queries must be cleared
 * before the menu shows it.
 */
let models: AvailableModelRecord[] = [
  { id: 'large', display_name: 'Tide Large' },
  { id: 'other', display_name: 'Estuary', is_third_party: true, model_brand: 'Estuary' },
];
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () =>
    Object.entries(flags).map(([featureName, value]) => ({
      featureName,
      source: 'experiment_kit',
      value,
    })),
  listenForFeatures: () => flags$,
});
main.provide('product-logging', { reportQepEvent: async (event) => event });
// Answers every call with the models, whichever route is asked for.
main.provide('hvk-api', {
  callApiV2: (async () => ({
    models,
  })) as never,
});

const stored = { model: null as string | null, agent: null as string | null, web: false };
/** As the service does it: a failure is only logged there. */
let canStore = true;
/**
 * With `canStore` false the promise still resolves and `stored` keeps its old values, so a lost
 * save shows only when the value is read back.
 */
const store = async (changes: Partial<typeof stored>) =>
  void (canStore && Object.assign(stored, changes));
main.provide('conversation', {
  saveSelectedModel: (model) => store({ model }),
  loadSelectedModel: async () => stored.model,
  // Saving no agent stores null, the same value as before any choice.
  saveSelectedAgent: (agent = null) => store({ agent }),
  loadSelectedAgent: async () => stored.agent,
  saveIsWebSearchEnabled: (web) => store({ web }),
  loadIsWebSearchEnabled: async () => stored.web,
});

// The state is reset before rendering, since the menu loads its choices from it. The query client
// is shared by all tests, and without clearing it a choice cached by one would show up in the
// next.
beforeEach(async () => {
  canStore = true;
  Object.assign(stored, { model: null, agent: null, web: false });
  queryClient.clear();
  account.next({ account_id: 'a' });
  await page.viewport(1120, 760);
  await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <ChatControlsMenu focusInput={() => (field.element() as HTMLElement).focus()} />
      <input aria-label="Question" />
    </QueryClientProvider>,
  );
});

/**
 * Locators look up their element at each use, so they can be made here before anything is
 * rendered.
 */
const trigger = page.getByTestId('chat-control-dropdown');
const field = page.getByRole('textbox', { name: 'Question' });
/** Some rows say more than their name. */
const row = (name: string, role = 'menuitemradio') =>
  page.getByRole(role, { name: new RegExp(`^(. )?${name}`, 'u') });
const openSubmenu = async (name: string) => {
  await trigger.click();
  await row(name, 'menuitem').click();
};

test('a model is chosen, shown and kept, and the menu closes by itself', async () => {
  await openSubmenu('Model');
  // With null stored, "Best" counts as the chosen model.
  await expect.element(row('Best')).toHaveAttribute('aria-checked', 'true');
  await row('Estuary').click();
  await expect.element(trigger).toHaveTextContent('Estuary');
  await expect.element(row('Best')).not.toBeInTheDocument();
  // Polled, since the save may finish after the trigger already shows the new name.
  await expect.poll(() => stored.model).toBe('other');
});

test('what can’t be kept is taken back, and the user learns of it', async () => {
  canStore = false;
  await openSubmenu('Model');
  await row('Estuary').click();
  await expect.element(page.getByText('Something went wrong. Please try again.')).toBeVisible();
  // The trigger falls back to its text for no chosen model, as null is still what is stored.
  await expect.element(trigger).toHaveTextContent('Model');
});

test('web search is switched in the menu, which stays', async () => {
  await trigger.click();
  const webSearch = row('Web search', 'menuitemcheckbox');
  await expect.element(webSearch).toHaveAttribute('aria-checked', 'false');
  await webSearch.click();
  // Finding the same row again also proves that the menu is still open.
  await expect.element(webSearch).toHaveAttribute('aria-checked', 'true');
  await expect.poll(() => stored.web).toBe(true);
});

// The empty key types straight into the open menu, while Escape closes it first. Either way the
// field must get the first letter too.
test.each(['', '{Escape}'])(
  'after a switch and "%s" all that is typed is the question',
  async (key) => {
    await trigger.click();
    const webSearch = row('Web search', 'menuitemcheckbox');
    await webSearch.click();
    await expect.element(webSearch).toHaveAttribute('aria-checked', 'true');
    await userEvent.keyboard(`${key}What we owe`);
    await expect.element(field).toHaveValue('What we owe');
    await expect.element(webSearch).not.toBeInTheDocument();
    // The typed text has spaces, which would switch a focused checkbox row off again.
    expect(stored.web).toBe(true);
  },
);

test('who chooses a model and writes on at once has all of it in the question', async () => {
  await openSubmenu('Model');
  await row('Estuary').click();
  // Nothing is awaited between the click and the first key, so the focus has to be in the field by
  // then.
  await userEvent.keyboard('What we owe');
  await expect.element(field).toHaveValue('What we owe');
  await expect.element(trigger).toHaveTextContent('Estuary');
});

test('experiments are offered to the maker’s own people, never those that aren’t for this build', async () => {
  await openSubmenu('Agent');
  await expect.element(row('Write')).toBeVisible();
  await expect.element(row('More agents', 'menuitem')).not.toBeInTheDocument();
  // The menu stays open while the account changes, so the new row has to appear in it without
  // reopening.
  account.next({ account_id: 'a', email: `ann@${buildSettings.makerEmailDomain}` });
  await row('More agents', 'menuitem').click();
  await expect.element(row('Sales agent')).toBeVisible();
  await expect.element(row('Claude Code')).not.toBeInTheDocument();
  await row('Sales agent').click();
  await expect.poll(() => stored.agent).toBe('sales');
  // Who has chosen it keeps it in sight.
  account.next({ account_id: 'a' });
  // Waits until the menu has closed, as the next click on the trigger would otherwise meet an open
  // one.
  await expect.element(row('Write')).not.toBeInTheDocument();
  // The submenu now bears the name of the chosen agent instead of "Agent".
  await openSubmenu('Sales agent');
  await expect.element(row('Sales agent')).toHaveAttribute('aria-checked', 'true');
});

test('of many models the chosen one comes first, and the last are further away', async () => {
  const names = ['A', 'B', 'C', 'D', 'E', 'F', 'G'];
  models = names.map((id) => ({ id, display_name: `Model ${id}` }));
  stored.model = 'G';
  flags$.next([
    { featureName: 'vesk_assist_2026_04_09_new_model_picker', flag: { value: false } as never },
  ]);
  // The menu was rendered with the old models before this test began, so both the list and the
  // choice have to be loaded again.
  queryClient.clear();
  await queryClient.resetQueries();
  await trigger.click();
  await row('Model G', 'menuitem').click();
  const shown = () =>
    page
      .getByRole('menuitemradio')
      .elements()
      .map((it) => it.textContent);
  // Six rows fit: "Best", the chosen G, then A to D in their order. E and F are left for "More
  // models". Seven characters hold "Model G" whole and cut the longer text of "Best" to "BestLet".
  await expect
    .poll(() => shown().map((text) => text?.slice(0, 7)))
    .toEqual(['BestLet', 'Model G', 'Model A', 'Model B', 'Model C', 'Model D']);
  await row('More models', 'menuitem').click();
  await expect.element(row('Model F')).toBeVisible();
});

const asked: PostMessageRequest = { conversationId: 'c', model: 'large' };
// Each row gives the stored agent, what the request adds to `asked`, and what goes out. Agents
// named in the request win over the stored one, and the local Claude agent goes out without a
// model.
test.each<[string | null, Partial<PostMessageRequest>, Partial<PostMessageRequest>]>([
  [null, {}, { model: 'large' }],
  ['sales', {}, { model: 'large', agentIds: ['sales'] }],
  ['sales', { agentIds: ['write'] }, { model: 'large', agentIds: ['write'] }],
  ['claude_code_vesk_mcp', {}, { agentIds: ['claude_code_vesk_mcp'] }],
])('with %s chosen, a message for %j goes out with %j', async (agent, request, expected) => {
  // The menu rendered before this test may have cached that no agent is chosen.
  queryClient.clear();
  stored.agent = agent;
  const completed = await part.completeMessage?.({} as Chat, { ...asked, ...request });
  // `toEqual` passes over undefined properties, so a model set to undefined counts as left out.
  expect(completed).toEqual({ conversationId: 'c', ...expected });
});
