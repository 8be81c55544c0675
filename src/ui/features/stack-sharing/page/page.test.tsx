/*
 * Tests what surrounds a stack's page: confirming who gets it, dismissing a suggestion, giving
 * feedback, and showing members and actions. The helper open sets up a page whose API call is a
 * mock, so that a test can refuse a request and look at what the user is told. The dismissal that
 * may navigate has a setup of its own, because it must hold the answer back until the page has
 * changed. The rule for share actions is tested as a plain function, without rendering.
 */
import { useLocation } from 'react-router';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { ApiResponseError } from '#api/api-response-error.ts';
import type { Stack } from '#api/records/stack.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import {
  openStackPage,
  StackPage,
  sampleStack,
  shareId,
  updateSharedStack,
} from '../../stacks/testing/stack-page.tsx';
import { StackAccessLine } from '../access/stack-access-line.tsx';
import { StackFeedbackPanel } from '../feedback/stack-feedback-panel.tsx';
import { SuggestedStackPrompt } from '../suggested/suggested-stack-prompt.tsx';
import { SuperShareConfirmBanner } from '../super-share/super-share-banner.tsx';
import { SharingMemberAvatar } from '../typeahead/sharing-member-avatar.tsx';
import { hasShareActions, StackPageActions } from './stack-page-actions.tsx';

/**
 * For waits on a call, a callback or an event, which may come well after the click that caused it.
 */
const patiently = { timeout: 20_000 };
const flags = [
  'stacks_2026_06_04_stacks_detail_page_v2_apis',
  'vesk_stacks_2026_06_08_super_share_poc',
];

/**
 * Unless told otherwise, the mock answers whatever it is asked with the same stack. A test
 * overrides that for one call with mockRejectedValueOnce, or for all of them with
 * mockRejectedValue.
 */
function open(stack: Stack = sampleStack) {
  setCloudOrigin('http://127.0.0.1:9');
  const run = openStackPage(stack, [], flags);
  const call = vi.fn(async (_route: string, _argument: unknown): Promise<unknown> => ({ stack }));
  run.main.provide('hvk-api', { callApiV2: call as never });
  run.main.provide('stacks', { updateSharedStack });
  // Disposal is forwarded explicitly so that it runs on the original run, not on this copy of its
  // properties.
  return { ...run, call, [Symbol.dispose]: () => run[Symbol.dispose]() };
}

function Path() {
  // Puts the router's path on the page, where a test can read where navigation has led.
  return <p data-testid="path">{useLocation().pathname}</p>;
}

test('the owner says who of those that wait gets the stack', async () => {
  const recipient = (name: string) => ({
    display_name: name,
    subject_ref: { '.tag': 'email' as const, email: `${name}@example.com` },
    permission: { '.tag': 'read' as const },
  });
  const stack: Stack = {
    ...sampleStack,
    stack_data: { name: 'Plans', pending_recipients: [recipient('ada'), recipient('ben')] },
  };
  using run = open(stack);
  await render(<SuperShareConfirmBanner stack={stack} />, { wrapper: StackPage });
  await expect.element(page.getByText(/with 2 people\? ada, ben/)).toBeVisible();
  // Refuses only the next call, so the first press on Share fails and the second goes through with
  // the banner still there.
  run.call.mockRejectedValueOnce(new Error('No'));
  await page.getByRole('button', { name: 'Share' }).click();
  await expect.element(page.getByText('Uhh ohh! Something went wrong.')).toBeVisible();
  await page.getByRole('button', { name: 'Share' }).click();
  await vi.waitFor(() => {
    // Other routes are filtered out, and slice(1) drops the first match, which belongs to the
    // failed press. What is left is the adding of members followed by the update of the pending
    // recipients. The array has to match in length and order, so a further call would fail the
    // test.
    const sent = run.call.mock.calls.filter(([route]) => /^stacks(?:Add|Update)/.test(route));
    expect(sent.slice(1)).toMatchObject([
      ['stacksAddOrUpdateStackSharingMembers', { stack_id: shareId, notify: true }],
      [
        'stacksUpdateStack',
        { stack_data_updates: [{ field: { '.tag': 'pending_recipients_update' } }] },
      ],
    ]);
  }, patiently);
});

test('a suggested stack is put away for a reason, in the user’s own words', async () => {
  using run = open();
  const onDismissed = vi.fn();
  await render(<SuggestedStackPrompt stack={sampleStack} onDismissed={onDismissed} />, {
    wrapper: StackPage,
  });
  await page.getByRole('button', { name: 'Remove' }).click();
  const words = page.getByRole('textbox', { name: 'Something else' });
  // Spaces alone are trimmed to nothing, so there is nothing to submit.
  await userEvent.fill(words, '   ');
  await expect.element(page.getByRole('button', { name: 'Submit' })).toBeDisabled();
  run.call.mockRejectedValueOnce(new Error('No'));
  await userEvent.fill(words, ' Too old ');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Uhh ohh! Something went wrong.')).toBeVisible();
  expect(onDismissed).not.toHaveBeenCalled();
  // The field is disabled while an attempt runs, which can cost it the focus, and Enter would then
  // miss it. The text has outlived the failure, so it isn't typed again.
  await userEvent.click(words);
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(onDismissed).toHaveBeenCalledOnce(), patiently);
  // The typed ' Too old ' is reported as 'Too old', and the user's own words stand where a listed
  // reason would.
  const told = run.events.find(({ object }) => object === 'suggested_stack');
  expect(told?.properties).toMatchObject({ dismissSuggestedStackType: 'Too old' });
});

// In the first case StackPageActions stays mounted with a stack that is no longer suggested, so
// the answer still leads to the list. In the second it is unmounted before the answer comes, and
// the path must stay as it was.
test.each([
  { meanwhile: 'whose page hears of it first leads to the list', isLeft: false, path: '/stacks' },
  { meanwhile: 'that was left leads nowhere', isLeft: true, path: `/stacks/${shareId}` },
])('a suggested stack that is put away and $meanwhile', async ({ isLeft, path }) => {
  const suggested: Stack = {
    ...sampleStack,
    stack_data: { name: 'Plans', lifecycle: { '.tag': 'suggested' } },
  };
  using run = openStackPage(suggested);
  // Held open by hand, so that the page can change between the click on a reason and the answer to
  // it.
  const answer = Promise.withResolvers<{ stack: Stack }>();
  run.main.provide('stacks', { updateStackData: () => answer.promise });
  const draw = (stack?: Stack) => (
    <>
      {stack && <StackPageActions stack={stack} />}
      <Path />
    </>
  );
  const screen = await render(draw(suggested), { wrapper: StackPage });
  await page.getByRole('button', { name: 'Remove' }).click();
  await page.getByRole('button', { name: 'It’s not relevant to me' }).click();
  // Either way the prompt is gone after this. The difference is whether the component that holds
  // the way back to the list is gone too.
  const after = draw(isLeft ? undefined : sampleStack);
  await screen.rerender(after);
  await expect.element(page.getByText('Is this Stack helpful?')).not.toBeInTheDocument();
  answer.resolve({ stack: sampleStack });
  // The event shows that the dismissal has run on after the answer. Checking the path earlier
  // could pass just because nothing had happened yet.
  const isTold = () => run.events.some(({ object }) => object === 'suggested_stack');
  await expect.poll(isTold, patiently).toBe(true);
  // With all that was set off by then.
  await screen.rerender(after);
  await expect.poll(() => page.getByTestId('path').element().textContent).toBe(path);
});

test('all four questions are answered, or none', async () => {
  using run = open();
  const onClose = vi.fn();
  await render(<StackFeedbackPanel stack={sampleStack} onClose={onClose} />, {
    wrapper: StackPage,
  });
  const good = page.getByRole('button', { name: 'Thumbs up' });
  // Before the first answer there is no submit button at all; with some answers it is there but
  // disabled.
  expect(page.getByRole('button', { name: 'Submit feedback' }).query()).toBeNull();
  for (const index of [0, 1, 2]) await good.nth(index).click();
  // Words in the text box don't stand in for the missing fourth answer.
  await userEvent.fill(page.getByRole('textbox', { name: 'Stack title' }), 'Good');
  const submit = page.getByRole('button', { name: 'Submit feedback' });
  await expect.element(submit).toBeDisabled();
  await page.getByRole('button', { name: 'Thumbs down' }).nth(3).click();
  await submit.click();
  // The panel closes at the click, without waiting for the four events, which are awaited below.
  expect(onClose).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(run.events).toHaveLength(4), patiently);
  // The events keep the order of the questions: three thumbs up and then one down give true, true,
  // true, false.
  const answers = run.events.map(({ properties }) => properties?.stackQualityValue);
  expect(answers).toEqual([true, true, true, false]);
});

// A public link hides the share actions from someone who isn't a direct member, unless the stack
// has a group among its members. With no public link they are shown, and a container that may only
// be read never has them.
test.each<[string, Stack, boolean]>([
  [
    'a public stack',
    { sharing_data: { shared_link: { access_level: { '.tag': 'public' } } } },
    false,
  ],
  ['a stack of the user’s team', {}, true],
  [
    'a public stack of a group',
    {
      sharing_data: {
        shared_link: { access_level: { '.tag': 'public' } },
        members: [{ subject: { '.tag': 'group', group_id: 'g' } }],
      },
    },
    true,
  ],
  [
    'a container that the user may only read',
    { sharing_type: { '.tag': 'reference_container' }, permission: { '.tag': 'read' } },
    false,
  ],
])('who else has %s', (_, stack, isShown) => {
  expect(hasShareActions(stack, 'ada@example.com', false)).toBe(isShown);
});

test('who may not know the members still has the link and the menu of a stack', async () => {
  using run = open();
  // Every call fails here, not just one, so the members can't arrive by a later try. The actions
  // must then fall back on the stack as it was given.
  run.call.mockRejectedValue(new ApiResponseError('members_not_visible', 409, {}));
  await render(<StackPageActions stack={sampleStack} />, { wrapper: StackPage });
  await expect.element(page.getByRole('button', { name: /^Copy link to/ })).toBeVisible();
  await expect.element(page.getByTestId('StackOptions')).toBeVisible();
});

test('a group looks the same among the faces of a stack and in the list of its members', async () => {
  using _run = open();
  const team = {
    '.tag': 'group' as const,
    group_id: 'g',
    display_name: 'Everyone',
    member_count: 30,
  };
  const ada = { '.tag': 'user' as const, display_name: 'Ada', email: 'ada@example.com' };
  const stack: Stack = { sharing_data: { members: [{ subject: ada }, { subject: team }] } };
  const member = {
    '.tag': 'group' as const,
    groupId: 'g',
    displayName: 'Everyone',
    memberCount: 30,
  };
  const { container } = await render(
    <>
      <StackAccessLine stack={stack} />
      <SharingMemberAvatar member={member} />
    </>,
    { wrapper: StackPage },
  );
  // The first tile is Ada's and is skipped. The other two are the same group, once from the
  // stack's record and once from the member list; both must show its member count, 30, on the same
  // background.
  const [, face, row] = [...container.querySelectorAll('[data-initials]')].map((tile) => [
    tile.getAttribute('data-initials'),
    getComputedStyle(tile).backgroundColor,
  ]);
  expect(face?.[0]).toBe('30');
  expect(row).toEqual(face);
});
