/*
 * Runs the library in a real browser page against stubbed services, from opening a tab to saving,
 * using and deleting. The stubs share module state: the tests set answer, the assistant stub
 * records requests in asked, and saves change templates or voices, which are then sent out through
 * the two subjects. That state is carried from test to test, so the order of the tests matters.
 * Texts on the page and calls of the spies are what the tests check.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { type ReactNode, Suspense } from 'react';
import { BehaviorSubject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type {
  AssistCustomTemplate,
  ComposeVoice,
  RecordChanges,
} from '#services/compose/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { useNewestTools } from './chat/use-newest-tools.ts';
import { TemplateSettingsModal, useAIToolLibrary } from './entry.ts';
// What the page loads later counts as time of the tests.
import './modal/ai-tool-library-modal.tsx';
import './template-settings/template-settings-modal.tsx';

interface ModifyRequest {
  template_content?: string;
  template_sources?: { content: string }[];
  voice_sources?: { content: string }[];
  template_modification_history?: unknown[];
}

/**
 * Requests to the assistant in the order they came. The stub keeps hold of this array, so it is
 * emptied in place and never replaced.
 */
const asked: ModifyRequest[] = [];
/**
 * Called once per recorded request, after the request is in asked, so an answer may be built from
 * asked.at(-1). It isn't reset between tests.
 */
let answer: () => Promise<object> | object;
/** What the cloud has. The page reads it once and after changes. */
let voices: ComposeVoice[] = [];
/**
 * A team template that the user doesn't own. The other templates here are spread from it, so they
 * inherit its text '# Station' unless they override it.
 */
const shared: AssistCustomTemplate = {
  id: 'field report',
  dataId: 'key',
  name: 'Field report',
  description: 'After a visit',
  templateContent: '# Station',
  sources: [],
  accessType: 'team',
  isOwned: false,
};
const gone = (uuid: string): ChatSource => ({ type: 'transient', uuid, title: uuid, url: '' });
let templates: AssistCustomTemplate[] = [
  shared,
  { ...shared, id: 'plan', name: 'Plan', isOwned: true, sources: [gone('one'), gone('two')] },
];
/**
 * Spies behind the compose stub. A test can make a single save fail or hang with the Once
 * variants, after which the implementation from beforeEach applies again.
 */
const saveTemplate = vi.fn<(template: AssistCustomTemplate) => Promise<void>>();
const saveVoice = vi.fn<(voice: ComposeVoice) => Promise<void>>();

const others = startTestProcess();
/**
 * Wraps items as a whole set of records without deletions, so two items become two records, both
 * at step 0.
 */
const list = <Item,>(items: readonly Item[]): RecordChanges<Item> => ({
  records: items.map((item) => ({ item, step: 0 })),
  deletedIds: [],
  isWhole: true,
});
/** The first look at the cloud. */
const looking = Promise.withResolvers<void>();
/**
 * Counts the template syncs across the whole run, so a test has to compare it with an earlier
 * reading.
 */
let looks = 0;
/**
 * A late subscriber gets the latest list at once. Saves replace the array behind templates instead
 * of changing it, so each change must be sent out with next().
 */
const templates$ = new BehaviorSubject(list(templates));
const voices$ = new BehaviorSubject(list(voices));
others.provide('compose', {
  assistTemplatesObservable: () => templates$,
  syncAssistTemplates() {
    looks += 1;
    return looking.promise;
  },
  async saveAssistTemplate(template) {
    // The list goes out after the save has succeeded. When saveTemplate rejects, this throws first
    // and subscribers see no change.
    await saveTemplate(template);
    templates$.next(list(templates));
  },
  async deleteAssistTemplate() {
    // Sends out the unchanged list and then refuses, so the template that was to be deleted is
    // still among the records.
    templates$.next(list(templates));
    throw new Error('refused');
  },
  composeVoicesObservable: () => voices$,
  syncComposeVoices: async () => {},
  async saveComposeVoice(voice) {
    await saveVoice(voice);
    voices$.next(list(voices));
  },
});
others.provide('hvk-api', {
  callApiV2: (async (route: string, request: ModifyRequest) => {
    // Answered before the request is recorded, so link lookups don't disturb the counts and
    // positions that the tests expect in asked.
    if (route === 'nzqGetLinkMetadata') return { results: [] };
    asked.push(request);
    // The assistant's answer travels as JSON inside a message text. An answer of {} is therefore a
    // well-formed reply that lacks all the fields the builder needs.
    const text = JSON.stringify(await answer());
    const chat_message = { '.tag': 'assistant_message', content: { text } };
    return { results: [{ generations: [{ chat_message }] }] };
  }) as never,
});
// The signed-in account's id, 'maya', is what a newly saved template is expected to have as its
// ownerId.
others.provide('vesk-auth', {
  listenForSignIn: () =>
    new BehaviorSubject({
      status: 'complete',
      isSignedIn: true,
      account: { account_id: 'maya', name: { display_name: 'Maya Lindqvist' } },
    } as never),
});

others.provide('experimentation', { getCachedOrFetchFeatureValue: async () => 'OFF' as never });

/** What is being made, as the disk has it. */
const kept = new Map<string, string>();
others.provide('unsent-texts', {
  // A field that was never kept reads as an empty text, not as an error.
  readText: async (fieldId) => ({ written: kept.get(fieldId) ?? '', sent: '' }),
  async keepText(fieldId, { written }) {
    // An empty text removes the entry, so kept.size of 0 means that no unfinished work is left.
    if (written) kept.set(fieldId, written);
    else kept.delete(fieldId);
  },
});

const onUseTemplate = vi.fn();
const onUseVoice = vi.fn();

function Page({ tab }: { tab: 'templates' | 'tones' }) {
  const { openLibrary, library } = useAIToolLibrary({ onUseTemplate, onUseVoice });
  return (
    <>
      <button type="button" onClick={() => openLibrary(tab)}>
        Open
      </button>
      {library}
    </>
  );
}

/**
 * The query client is the page's own and isn't made anew for each test, so what it has cached can
 * outlive a test.
 */
const render = (content: ReactNode) =>
  renderInTheme(
    <QueryClientProvider client={queryClient}>
      <ComposeAnalyticsContextProvider>
        <Suspense>{content}</Suspense>
      </ComposeAnalyticsContextProvider>
    </QueryClientProvider>,
  );

async function openLibrary(tab: 'templates' | 'tones') {
  await render(<Page tab={tab} />);
  await button('Open').click();
}
/**
 * Exact names keep 'Next' or 'Save' from matching longer labels. Cards are found by pattern
 * instead, because their accessible name also holds the description and byline.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const card = (name: RegExp) => page.getByRole('button', { name });
const text = (content: string) => page.getByText(content, { exact: true });

/**
 * Waits until the file's name is on the page, so the caller's next click comes after the builder
 * has taken the file.
 */
async function upload(name: string, content: string) {
  const input = document.querySelector<HTMLInputElement>('input[type=file]');
  if (!input) throw new Error('Nothing can be uploaded');
  await userEvent.upload(input, new File([content], name, { type: 'text/plain' }));
  await expect.element(text(name)).toBeVisible();
}

// Resets the requests, the kept texts and the spies, but not templates, voices, answer or looking.
// Later tests build on what earlier ones saved.
beforeEach(() => {
  asked.length = 0;
  kept.clear();
  vi.clearAllMocks();
  saveTemplate.mockImplementation(async (template) => {
    // A saved template replaces the one with the same id and moves to the end, which is why tests
    // find the latest save with at(-1).
    templates = [...templates.filter(({ id }) => id !== template.id), template];
  });
  saveVoice.mockImplementation(async (voice) => {
    voices = [...voices.filter(({ id }) => id !== voice.id), voice];
  });
});

test('a tone is made from a text that has it, and stays in the builder until it is saved', async () => {
  await openLibrary('tones');
  await button('Create tone').click();
  await expect.element(button('Next')).toBeDisabled();
  await upload('letter.txt', 'Ahoy, dear customers!');
  // An answer without any of the expected fields has to count as a failure: the builder offers
  // another try and keeps Next disabled.
  answer = () => ({});
  await button('Next').click();
  await expect.element(button('Try again')).toBeVisible();
  await expect.element(button('Next')).toBeDisabled();
  answer = () => ({
    redrafted_samples: [{ content_type: 'Sales Email', text: 'Ahoy, dear reader' }],
    voice_name: 'Maritime',
    draft_modifications: 'They sound of the sea.',
    follow_up_suggestions: ['More salt'],
  });
  await button('Try again').click();
  await expect.element(text('Ahoy, dear reader')).toBeVisible();
  // Both tries are in asked by now. The first one is checked: it carries the uploaded text and an
  // empty history, since nothing had been asked for before.
  expect(asked.slice(0, 1)).toMatchObject([
    { voice_modification_history: [], voice_sources: [{ content: 'Ahoy, dear customers!' }] },
  ]);
  // The same empty answer, this time to a follow-up, when there is already a result that could be
  // lost.
  answer = () => ({});
  await button('More salt').click();
  // A failure leaves everything as it was.
  await expect.element(text('Unable to get response, please try again')).toBeVisible();
  await expect.element(text('Ahoy, dear reader')).toBeVisible();

  // Escape with an unsaved tone brings up a question, and cancelling it returns to the builder
  // with the work intact.
  await userEvent.keyboard('{Escape}');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  await button('Next').click();
  // The name is filled in from voice_name in the assistant's answer.
  await expect.element(page.getByLabelText('Name')).toHaveValue('Maritime');
  // A refused save must leave the builder open with Save enabled, so that the user can try again.
  saveVoice.mockRejectedValueOnce(new Error('refused'));
  await button('Save').click();
  await expect.element(button('Save')).toBeEnabled();
  // Holds the save open, so that the Escape below falls in the middle of it.
  const saving = Promise.withResolvers<void>();
  saveVoice.mockImplementationOnce(async (voice) => {
    await saving.promise;
    voices = [voice];
  });
  await button('Save').click();
  // Whoever doesn't wait for a slow cloud isn't asked whether to delete it.
  await userEvent.keyboard('{Escape}');
  await expect.element(button('Save')).not.toBeInTheDocument();
  // The voice enters the list after this, so the card clicked next proves that the save went on
  // after the builder had closed.
  saving.resolve();

  await card(/^Maritime/).click();
  await button('Edit tone').click();
  await button('Cancel').click();
  // The tone is saved: there is nothing to be asked.
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument();
  await card(/^Maritime/).click();
  await button('Use tone').click();
  // The held save set voices to this one tone, so it is at index 0.
  expect(onUseVoice).toHaveBeenCalledWith(voices[0]?.id, 'Maritime');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('nothing is said to be missing before the cloud has told', async () => {
  await openLibrary('templates');
  await page.getByPlaceholder('Search all templates').fill('invoice');
  // The template sync still waits on looking, so a search without results has to show the loading
  // text instead of claiming that nothing exists.
  await vi.waitFor(() => expect(document.body.textContent).toContain('Loading...'));
  // Stays resolved for the tests that follow; they start with a cloud that answers at once.
  looking.resolve();
  await expect.element(page.getByText(/^Nothing found/)).toBeVisible();
});

test('a template needs a text; it can be used as soon as it is saved', async () => {
  await openLibrary('templates');
  await button('Create template').click();
  await upload('minutes.md', '# Minutes');
  // A name without template_content isn't enough, so this leads to the error and a disabled Next.
  answer = () => ({ template_name: 'Without a text' });
  await button('Next').click();
  await expect.element(page.getByText(/^There was an error generating/)).toBeVisible();
  await expect.element(button('Next')).toBeDisabled();
  await button('Try again').click();
  // The stub calls answer in the same step that records the request. Once there are two, the
  // second try has used the old answer, and the new one below can't reach it by accident.
  await vi.waitFor(() => expect(asked).toHaveLength(2));
  answer = () => ({ template_content: '# [Meeting]', template_name: 'Minutes' });
  await expect.element(button('Try again')).toBeVisible();
  await page.getByRole('textbox').click();
  await userEvent.keyboard('Only the title{Enter}');
  await expect.element(button('Next')).toBeEnabled();
  await expect.element(button('Try again')).not.toBeInTheDocument();
  // Third request, after two failures: there is still no template text to send, and the typed wish
  // arrives as a user message in the history.
  expect(asked[2]).toMatchObject({
    template_content: '',
    template_modification_history: [
      { '.tag': 'user_message', content: { text: 'Only the title' } },
    ],
  });
  // Typing straight into the preview changes the template. The added ' notes' must turn up in the
  // saved templateContent.
  await page.getByText('[Meeting]').click();
  await userEvent.keyboard('{End} notes');
  await button('Next').click();
  await button('Save').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Use template' }).click();
  // Index 2 holds because the list starts with the shared template and Plan, and no earlier test
  // saves a template.
  expect(onUseTemplate).toHaveBeenCalledWith(templates[2]?.id, 'Minutes');
  expect(templates[2]).toMatchObject({
    templateContent: '# [Meeting] notes',
    ownerId: 'maya',
    accessType: 'individual',
  });
});

test('a template that the user has already is taken as it is, and then changed like others', async () => {
  await openLibrary('templates');
  await button('Upload template').click();
  await upload('old.md', '# Old');
  await upload('minutes.md', '# Minutes\n\n[Who was there]');
  // The last one counts.
  await expect.element(text('old.md')).not.toBeInTheDocument();
  // Echoes the text of the request just recorded, as an assistant would that takes a template over
  // unchanged.
  answer = () => ({ template_content: asked.at(-1)?.template_content, template_name: 'Minutes' });
  await button('Next').click();
  await expect.element(text('[Who was there]')).toBeVisible();
  await page.getByRole('textbox').first().click();
  await userEvent.keyboard('Shorter{Enter}');
  await vi.waitFor(() => expect(asked).toHaveLength(2));
  const content = '# Minutes\n\n[Who was there]';
  // The first request sends the file's text as the template itself and flags it. The follow-up
  // sends the current text without the flag, so it is treated like any other change.
  expect(asked[0]).toMatchObject({ template_content: content, use_existing_template: true });
  expect(asked[1]?.template_content).toContain('Who was there');
  expect(asked[1]).not.toHaveProperty('use_existing_template');
});

test('a template that is being made outlasts a crash, and changes that the cloud refuses', async () => {
  const screen = await render(<Page tab="templates" />);
  await button('Open').click();
  await button('Create template').click();
  await upload('offer.md', '# Offer');
  answer = () => ({ template_content: '# Offer', template_name: 'Offer' });
  await button('Next').click();
  await text('Offer').last().click();
  await userEvent.keyboard('{End} for customers');
  // Keeping the text is asynchronous. Unmounting before it has arrived in kept would test a loss
  // instead of a recovery.
  await vi.waitFor(() => expect([...kept.values()].join()).toContain('for customers'));
  // Stands in for the crash: the page goes away without anything having been saved or cancelled.
  await screen.unmount();

  await openLibrary('templates');
  await button('Create template').click();
  // Nothing is uploaded this time. Next is available because the builder has picked up the kept
  // work, including the typed ' for customers'.
  await button('Next').click();
  await page.getByLabelText('Name').fill('Our offer');
  await button('Save').click();
  await button('Not now').click();
  // After a save the kept texts must go, or the next new template would start with this one's.
  await vi.waitFor(() => expect(kept.size).toBe(0));
  expect(templates.at(-1)).toMatchObject({ templateContent: '# Offer for customers' });

  await card(/^Our offer/).click();
  await button('Edit template').click();
  await page.getByLabelText('Description').fill('An hour of work');
  await button('Back').click();
  await text('Offer for customers').last().click();
  await userEvent.keyboard('{End} abroad');
  await button('Next').click();
  // Another machine changes it meanwhile.
  const [offer = shared] = templates.slice(-1);
  // Starts from the text that the user's edit also started from and adds a line, while the user
  // added ' abroad' to the title. Neither change contains the other.
  const other = { ...offer, templateContent: '# Offer for customers\n\nValid in 2027' };
  templates = [...templates.slice(0, -1), other];
  templates$.next(list(templates));
  const refusal = Promise.withResolvers<void>();
  // Leaves the save undecided, so the test can see what the page shows before the cloud has
  // answered.
  saveTemplate.mockImplementationOnce(() => refusal.promise);
  await button('Save').click();
  // The question whether to use the template is there before the cloud has answered. The refusal
  // below has to take it back and return the user to the settings with the description intact.
  await expect.element(button('Not now')).toBeVisible();
  refusal.reject(new Error('refused'));
  await expect.element(page.getByLabelText('Description')).toHaveValue('An hour of work');
  await expect.element(button('Not now')).not.toBeInTheDocument();
  // The held implementation was good for one call, so this save reaches the usual one and
  // succeeds.
  await button('Save').click();
  // Both changes are merged: ' abroad' from this page and the line about 2027 from the other
  // machine.
  const templateContent = '# Offer for customers abroad\n\nValid in 2027';
  const both = { description: 'An hour of work', templateContent };
  await vi.waitFor(() => expect(templates.at(-1)).toMatchObject(both));
});

test('what a colleague shares can only be used; what the cloud refuses to delete comes back', async () => {
  await openLibrary('templates');
  await card(/^Field report.*From your company/).click();
  await expect.element(text('Company templates')).toBeVisible();
  await expect.element(button('Use template')).toBeVisible();
  await expect.element(button('Delete')).not.toBeInTheDocument();
  // Goes back to the list, where the user's own template can be opened next.
  await button('Back').click();

  await card(/^Plan.*By you/).click();
  await button('Delete').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await expect.element(text('We couldn’t delete it. Please try again.')).toBeVisible();
  // The card has to be in the list again after the refusal, along with the message.
  await expect.element(card(/^Plan/)).toBeVisible();
});

test('the list beside the preview is grouped, and changes a template without opening it', async () => {
  await render(
    <TemplateSettingsModal
      currentTemplateId="faq_document"
      onUseTemplate={onUseTemplate}
      onClose={() => {}}
    />,
  );
  // Groups and the details are regions named by their heading, so a lookup can be confined to one
  // of them.
  const group = (name: string) => page.getByRole('region', { name, exact: true });
  const details = group('FAQ document');
  await expect.element(details).toBeVisible();
  await expect.element(group('Company templates').getByText('Field report')).toBeVisible();
  // Field report and Plan both belong to the team, but the user owns just Plan, so the group's
  // edit button leads there.
  await group('Company templates').getByRole('button', { name: 'Edit template' }).click();
  await expect.element(page.getByLabelText('Name')).toHaveValue('Plan');
  await button('Back').click();
  // The template has a text: nothing is written anew.
  await expect.element(text('Station')).toBeVisible();
  await button('Back').click();
  // Plan's two sources yield no content. The step that lists them says so and keeps Next disabled,
  // although the template itself has a text.
  await expect.element(page.getByText(/^Unable to get content/)).toBeVisible();
  await expect.element(button('Next')).toBeDisabled();
  await userEvent.keyboard('{Escape}');
  await expect.element(details).toBeVisible();

  await page.getByPlaceholder('Search all templates').fill('FAQ');
  // Groups in which nothing matches disappear with their heading; the starter templates remain
  // because one of them matches.
  await expect.element(group('Company templates')).not.toBeInTheDocument();
  await expect.element(group('Starter templates')).toBeVisible();
  await page.getByPlaceholder('Search all templates').fill('nobody has this');
  await expect.element(text('No results')).toBeVisible();
});

/**
 * Mounts the hook beside a bare text field, without the library, so a sync can come from nowhere
 * but the hook.
 */
function Prompt() {
  useNewestTools(true);
  return <textarea aria-label="Prompt" />;
}

test('who has chosen a template and writes what the letter is about gets what colleagues have changed', async () => {
  await render(<Prompt />);
  // Earlier tests have already caused syncs, so the count is compared with its value just before
  // typing.
  const before = looks;
  await page.getByLabelText('Prompt').fill('For Petra');
  await expect.poll(() => looks).toBe(before + 1);
});
