/*
 * Runs the sharing dialog in a real browser against canned cloud answers. `openDialog` opens a
 * stack page, replaces its API and feedback services, renders the dialog and hands back the means
 * to change answers, read the requests sent and pass in a newer stack. A test sets the answer for
 * a route before the click that needs it, then checks both what is visible and what was sent. Each
 * dialog is held with `using`, so its page is disposed of when the scope ends, also after a
 * failure.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack, StackPermission, StackSharingMember } from '#api/records/stack.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { hideSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  openStackPage,
  StackPage,
  sampleStack,
  shareId,
} from '../../stacks/testing/stack-page.tsx';
import { ShareStackModal } from './share-stack-modal.tsx';

const patiently = { timeout: 20_000 };

const member = (email: string, permission: StackPermission['.tag']): StackSharingMember => ({
  subject: { '.tag': 'user', email, display_name: email.split('@')[0] ?? '' },
  permission: { '.tag': permission },
});
const owner = member('maya@example.com', 'owner');
const oliver = member('oliver@example.com', 'read');

// Notices of failure have no timeout, so one left by an earlier test could be found by the next.
beforeEach(() => hideSnackbar());

/**
 * Members come from a function because the account id is known only once the page has been opened;
 * the test about leaving needs it to put the user in the list.
 */
async function openDialog(
  stack: Stack = sampleStack,
  membersFor: (accountId: string) => StackSharingMember[] = () => [owner, oliver],
) {
  // A loopback origin keeps a request that bypasses the replaced API on this machine.
  setCloudOrigin('http://127.0.0.1:9');
  const run = openStackPage(stack);
  const calls: [string, unknown][] = [];
  // Looked up by route at the moment of each call, so a test can swap an answer while the dialog
  // is open.
  const answers: Record<string, () => unknown> = {
    stacksV2ListStackMembers: () => ({ members: membersFor(run.accountId) }),
    searchSuggestionGetPeopleSuggestion: () => ({ people_suggestions: [] }),
    sharingTargetsSearch: () => ({
      entries: [
        { '.tag': 'user', name: 'oliver', email: 'oliver@example.com' },
        { '.tag': 'group', name: 'Designers', group_id: 'g1', group_size: 150 },
      ],
    }),
  };
  run.main.provide('hvk-api', {
    callApiV2: (async (route: string, argument: unknown) => {
      // Recorded before the answer is worked out, so that a request whose answer throws is counted
      // too.
      calls.push([route, argument]);
      // A route without an answer gets an empty object instead of an error.
      return answers[route]?.() ?? {};
    }) as never,
  });
  run.main.provide('feedback', { publishEvent: async () => {} });
  const copyLink = vi.fn(async () => true);
  const onClose = vi.fn();
  const dialogOf = (current: Stack) => (
    <ShareStackModal
      stack={current}
      onClose={onClose}
      copyLink={copyLink}
      isPublicSharingAllowed
      useV2Apis
    />
  );
  const { rerender } = await render(dialogOf(stack), { wrapper: StackPage });
  // The owner's address shows only when the members have loaded; before that a test would act on
  // placeholders.
  await expect.element(page.getByText('maya@example.com').first()).toBeVisible();
  // Gives the arguments of all requests to one route, in the order they were sent.
  const sent = (route: string) => calls.filter(([name]) => name === route).map(([, it]) => it);
  // Renders the same dialog again with a newer stack, so what the user has typed or opened stays,
  // as when news arrives from elsewhere.
  const tell = (news: Stack) => rerender(dialogOf(news));
  return { sent, answers, tell, copyLink, onClose, [Symbol.dispose]: () => run[Symbol.dispose]() };
}

/**
 * Invitations and changes of permission share this route; they differ in `notify` and `message`.
 */
const add = 'stacksAddOrUpdateStackSharingMembers';
const field = () => page.getByRole('combobox', { name: 'Invite someone via email' });
const share = () => page.getByRole('button', { name: 'Share', exact: true });

test('one request for those who can be reached, without the owner; the others stay; a refusal loses nobody', async () => {
  using dialog = await openDialog();
  const height = () => page.getByRole('dialog').element().getBoundingClientRect().height;
  const heightBefore = height();
  // Three kinds of input at once: the owner, written with a capital and a display name, a valid
  // address, and one that can't be reached. The space at the end finishes the last entry.
  await userEvent.fill(field(), 'Maya <Maya@example.com>, ada@example.com, wrong@x ');
  await expect.element(page.getByText('wrong@x')).toBeVisible();
  // The note has replaced the list of people by now, and the dialog must not have shrunk.
  expect(height()).toBeGreaterThanOrEqual(heightBefore);
  await userEvent.fill(page.getByRole('textbox', { name: 'Add a note (optional)' }), 'Have a look');

  // The first try is refused. Ada must come back into the field, and the notice must say that
  // adding failed.
  dialog.answers[add] = () => {
    throw Object.assign(new Error('No'), { status: 409, error: {} });
  };
  await share().click();
  await expect.element(page.getByText('Failed to add one or more emails.')).toBeVisible();
  await expect.element(page.getByText('ada@example.com')).toBeVisible();

  dialog.answers[add] = () => ({ members: [owner, oliver, member('ada@example.com', 'write')] });
  await share().click();
  await vi.waitFor(() => expect(dialog.sent(add)).toHaveLength(2), patiently);
  // Index 1 is the second try, after the refused one. The note has survived the refusal, 'write'
  // is what the dialog starts with, and neither Maya nor the wrong address is sent.
  expect(dialog.sent(add)[1]).toEqual({
    stack_id: shareId,
    notify: true,
    message: 'Have a look',
    members: [
      {
        subject_ref: { '.tag': 'email', email: 'ada@example.com' },
        permission: { '.tag': 'write' },
      },
    ],
  });
  // The unreachable address was never sent, so it is still there to be mended, while Ada has left
  // the field.
  await expect.element(page.getByText('wrong@x')).toBeVisible();
  await expect.element(page.getByText('ada@example.com')).not.toBeInTheDocument();
  await expect.element(page.getByText('Failed to add')).not.toBeInTheDocument();
  // Cancelling empties the field and brings the people back. Ada is now among them, from the
  // answer to the invitation.
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect.element(page.getByText('ada@example.com')).toBeVisible();
  await expect.element(field()).toHaveFocus();
});

test('an invitation takes no right from who has the stack already', async () => {
  using dialog = await openDialog(sampleStack, () => [
    owner,
    member('oliver@example.com', 'write'),
  ]);
  // Oliver may already edit, and the capital letter must not hide that he is the same person.
  await userEvent.fill(field(), 'Oliver@example.com, ada@example.com ');
  await page.getByTestId('permissionsMenu').click();
  await page.getByRole('menuitemradio', { name: 'Can view' }).click();
  dialog.answers[add] = () => ({ members: [] });
  await share().click();
  await vi.waitFor(() => expect(dialog.sent(add)).toHaveLength(1), patiently);
  // With 'Can view' chosen, Oliver keeps 'write' and only Ada, who is new, gets 'read'.
  expect(dialog.sent(add)[0]).toMatchObject({
    members: [{ permission: { '.tag': 'write' } }, { permission: { '.tag': 'read' } }],
  });
});

test('groups are found by name; who has the stack already is not offered again', async () => {
  using dialog = await openDialog();
  // Kept so that the working answer can be put back after the failure.
  const search = dialog.answers.sharingTargetsSearch;
  dialog.answers.sharingTargetsSearch = () => {
    throw new Error('away');
  };
  await userEvent.fill(field(), 'des');
  const asked = () => dialog.sent('sharingTargetsSearch');
  await vi.waitFor(() => expect(asked()).toHaveLength(1), patiently);
  // A failure is no answer: the same is asked again.
  Object.assign(dialog.answers, { sharingTargetsSearch: search });
  // A different text comes in between, so that typing 'des' afterwards is a new search.
  await userEvent.fill(field(), 'de');
  await expect.element(page.getByRole('option', { name: /Designers/ })).toBeVisible();
  await userEvent.fill(field(), 'des');
  // The three are 'des', which failed, then 'de', then 'des' again. Had the failure been
  // remembered as a result, there would be only two.
  await vi.waitFor(() => expect(asked()).toHaveLength(3), patiently);
  // Oliver is still listed, but can't be chosen.
  const known = page.getByRole('option', { name: /oliver@example.com/ });
  await expect.element(known).toHaveAttribute('aria-disabled', 'true');
  await page.getByRole('option', { name: /Designers.*150 members/ }).click();
  dialog.answers[add] = () => ({ members: [] });
  // Whoever types an address and presses the button means it.
  await userEvent.fill(field(), 'ada@example.com');
  await share().click();
  await vi.waitFor(() => expect(dialog.sent(add)).toHaveLength(1), patiently);
  // The group was chosen from the list and goes by its id; the address was only typed, never
  // confirmed, and follows after it.
  expect(dialog.sent(add)[0]).toMatchObject({
    members: [
      { subject_ref: { '.tag': 'group_id', group_id: 'g1' } },
      { subject_ref: { '.tag': 'email', email: 'ada@example.com' } },
    ],
  });
  await expect.element(field()).toHaveValue('');
});

test('Enter means who fits what is typed, not whom the list still shows', async () => {
  using dialog = await openDialog();
  const found = (name: string) => ({
    entries: [{ '.tag': 'user', name, email: `${name}@example.com` }],
  });
  dialog.answers.sharingTargetsSearch = () => found('amelie');
  await userEvent.fill(field(), 'am');
  await expect.element(page.getByRole('option', { name: /amelie/ })).toBeVisible();
  // From here on the cloud answers with somebody else, while the list on screen still shows amelie
  // from the search for 'am'.
  dialog.answers.sharingTargetsSearch = () => found('amir');
  await userEvent.fill(field(), 'ami');
  // Pressed straight after typing, so the choice has to wait for the answer to 'ami'. Taking the
  // first visible option would invite amelie.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('option')).not.toBeInTheDocument();
  await expect.element(page.getByText('amir', { exact: true })).toBeVisible();
  await expect.element(page.getByText('amelie', { exact: true })).not.toBeInTheDocument();
});

test('permissions are changed and taken away; the same again sends nothing', async () => {
  using dialog = await openDialog();
  const menu = page.getByRole('button', { name: 'oliver: Can view' });
  await menu.click();
  // Oliver can already view, so this choice must send nothing; the check further down finds a
  // single request.
  await page.getByRole('menuitemradio', { name: 'Can view' }).click();
  await menu.click();
  dialog.answers[add] = () => ({ members: [member('oliver@example.com', 'write')] });
  await page.getByRole('menuitemradio', { name: 'Can edit' }).click();
  const changed = page.getByRole('button', { name: 'oliver: Can edit' });
  await changed.click();
  // An array matches only at equal length, so this also proves that there was exactly one request:
  // the change to 'write', without notification.
  expect(dialog.sent(add)).toMatchObject([{ notify: false, message: '' }]);
  // A double click must not remove twice; the comparison below allows one request only.
  await page.getByRole('menuitem', { name: 'Remove' }).dblClick();
  await expect.element(page.getByText('Access removed')).toBeVisible();
  await expect.element(changed).not.toBeInTheDocument();
  expect(dialog.sent('stacksRemoveStackSharingMembers')).toEqual([
    { stack_id: shareId, members: [{ '.tag': 'email', email: 'oliver@example.com' }] },
  ]);
});

test('who is taken out may still come in through a group, and the dialog says so', async () => {
  // The hint about groups needs both: a person on the owner's team and a group among the members.
  const colleague = { '.tag': 'user', display_name: 'Ann', same_team_as_owner: true } as const;
  using _dialog = await openDialog(sampleStack, () => [
    owner,
    { subject: { ...colleague, email: 'ann@example.com' }, permission: { '.tag': 'read' } },
    { subject: { '.tag': 'group', group_id: 'g1', display_name: 'Designers' } },
  ]);
  await page.getByRole('button', { name: 'Ann: Can view' }).click();
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  await expect.element(page.getByText(/may still have access through a group/)).toBeVisible();
});

test('whoever leaves a stack has no dialog of it any longer', async () => {
  const reader: Stack = { ...sampleStack, permission: { '.tag': 'read' } };
  // The entry carries the account's own id, which makes the row the user's: a reader gets a menu
  // there, and it says 'Leave' instead of 'Remove'.
  using dialog = await openDialog(reader, (account_id) => [
    owner,
    { subject: { '.tag': 'user', account_id, display_name: 'Me' }, permission: { '.tag': 'read' } },
  ]);
  await page.getByRole('button', { name: 'Me: Can view' }).click();
  await page.getByRole('menuitem', { name: 'Leave' }).click();
  await vi.waitFor(() => expect(dialog.onClose).toHaveBeenCalledOnce(), patiently);
});

test('the link is for those whom the user chooses, and says for a while that it was copied', async () => {
  using dialog = await openDialog();
  const route = 'stacksCreateOrUpdateStackSharedLink';
  dialog.answers[route] = () => ({ shared_link: { access_level: { '.tag': 'public' } } });
  await page.getByRole('button', { name: 'Only those invited can view' }).click();
  await page.getByRole('menuitemradio', { name: 'Anyone with the link' }).click();
  await expect
    .element(page.getByRole('button', { name: 'Anyone with the link can view' }))
    .toBeVisible();
  // Only the audience was chosen, yet the request also carries the permission the link already
  // had.
  expect(dialog.sent(route)).toEqual([
    { stack_id: shareId, access_level: { '.tag': 'public' }, permission: { '.tag': 'read' } },
  ]);
  // Oliver isn't marked as a teammate, so it takes the public link to let him back in, and the
  // notice names that link.
  await page.getByRole('button', { name: 'oliver: Can view' }).click();
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  await expect
    .element(page.getByText(/link still works for them: Anyone with the link can view/))
    .toBeVisible();
  await page.getByRole('button', { name: 'Copy link' }).click();
  await expect.element(page.getByRole('button', { name: 'Link copied' })).toBeVisible();
  // The label goes back by itself after a while, hence the longer wait.
  await expect.element(page.getByRole('button', { name: 'Copy link' }), patiently).toBeVisible();
  expect(dialog.copyLink).toHaveBeenCalledOnce();
});

test('what a colleague changes shows in the open dialog, and no choice there takes it back', async () => {
  using dialog = await openDialog();
  const members = [owner, oliver];
  // `link` reads this at each call, so assigning to it changes the link in the cloud without
  // telling the dialog.
  let audience: 'team' | 'invited' = 'team';
  const link = () => ({
    access_level: { '.tag': audience },
    permission: { '.tag': 'read' as const },
  });
  dialog.answers.stacksV2ListStackMembers = () => ({ members, shared_link: link() });
  // The user has changed something as well.
  dialog.answers[add] = () => ({ members: [member('oliver@example.com', 'write')] });
  await page.getByRole('button', { name: 'oliver: Can view' }).click();
  await page.getByRole('menuitemradio', { name: 'Can edit' }).click();
  await expect.element(page.getByRole('button', { name: 'oliver: Can edit' })).toBeVisible();

  // The new member is in the cloud's list only; the stack passed in next carries just the link.
  // Ada can appear only if the dialog fetches the members again.
  members.push(member('ada@example.com', 'read'));
  await dialog.tell({ ...sampleStack, sharing_data: { shared_link: link() } });
  await expect.element(page.getByText('ada@example.com')).toBeVisible();
  const access = page.getByRole('button', { name: 'Anyone at your company can view' });
  await expect.element(access).toBeVisible();

  // Ada is gone from the cloud, but the dialog hasn't heard and still shows her row.
  members.pop();
  await page.getByRole('button', { name: 'ada: Can view' }).click();
  await page.getByTestId('write-menuPermissions').last().click();
  await expect.element(page.getByText('Failed to change permissions.')).toBeVisible();
  // The one request is Oliver's change from before. Ada's failed without being sent, so choosing a
  // permission can't bring back somebody a colleague has taken out.
  expect(dialog.sent(add)).toHaveLength(1);

  // A colleague narrows the link while the dialog still shows 'team'.
  audience = 'invited';
  await access.click();
  await page.getByTestId('canEdit').click();
  const route = 'stacksCreateOrUpdateStackSharedLink';
  await vi.waitFor(() => expect(dialog.sent(route)).toHaveLength(1), patiently);
  // The user chose only to let the link edit. The request has to carry the colleague's 'invited',
  // not the audience on screen.
  expect(dialog.sent(route)[0]).toMatchObject({
    access_level: { '.tag': 'invited' },
    permission: { '.tag': 'write' },
  });
});

test('a reader changes nothing, and a company stack stays the company’s', async () => {
  const stack: Stack = { ...sampleStack, permission: { '.tag': 'read' } };
  // The block ends the first dialog before the second opens; with both on the page, the queries
  // would find elements of either.
  {
    using _reader = await openDialog(stack);
    await expect.element(page.getByText('Can view', { exact: true })).toBeVisible();
    // A reader gets no field, and Oliver's permission is plain text instead of a button.
    expect(field().query()).toBeNull();
    expect(page.getByRole('button', { name: /oliver/ }).query()).toBeNull();
  }
  // For a published stack the other audiences are still listed but disabled, and the link can't be
  // made to edit.
  using _owner = await openDialog({ ...sampleStack, publish_data: { is_published: true } });
  await page.getByRole('button', { name: 'Anyone at your company can view' }).click();
  for (const name of ['Anyone with the link', 'Only those invited']) {
    const row = page.getByRole('menuitemradio', { name });
    await expect.element(row).toHaveAttribute('aria-disabled', 'true');
  }
  expect(page.getByTestId('canEdit').query()).toBeNull();
});
