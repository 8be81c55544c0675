/*
 * Runs the stack routes and pages against one started cloud, through a client for the owner of the
 * stacks and one for a guest. The helpers at the end create, share, fill and comment on stacks,
 * always with the owner's client unless one is passed in. All tests share the cloud, so stacks,
 * pins, files and mails of earlier ones remain; each test therefore makes stacks of its own and
 * looks for them by id or title. Only injected faults are cleared before each test.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { type StackZeltData, stackChannelAppId } from '#api/records/stack.ts';
import { RouteClient } from '#api/route-client.ts';
import { sharedLinkTo } from '../files/shared-links.ts';
import { connectAs } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

const olivers = 'oliver.ashworth@brightwater.example';

let cloud: Cloud;
let maya: RouteClient;
let oliver: RouteClient;
// The order matters: both clients need the running cloud to sign in to.
beforeAll(async () => {
  cloud = await startCloud();
  maya = await connectAs(cloud, 'maya.lindqvist@brightwater.example');
  oliver = await connectAs(cloud, olivers);
});
afterAll(() => cloud.close());
beforeEach(() => cloud.control.clearFaults());

it('lets a guest look, but not delete; what the owner changes reaches the guest at once', async () => {
  // The calls here take either of two ids: most use the sharing id, some the namespace id.
  const { sharing_id, namespace_id } = await createStack('Shared');
  await expect(
    oliver.callRoute('stacksV2GetStack', { stack_id: sharing_id }),
  ).rejects.toMatchObject({ status: 403 });
  // Taken before sharing, because the subscription has to name the revision from which the channel
  // then moves.
  const before = await listChanges(oliver);
  // Started without awaiting it, since it only resolves once the stack is shared. Awaiting it here
  // would hold up the very change it waits for.
  const invitation = follow(before.zelt_data);
  await share(sharing_id, 'read');
  await invitation;

  // Listed anew, as the stack reaches the guest's list only with the invitation. The entry also
  // brings the channel of this one stack, which is followed next.
  const stack = (await listChanges(oliver)).stacks?.find((one) => one.sharing_id === sharing_id);
  // The calls for the update and the new items carry empty lists, so the refusal has to come from
  // the missing right and not from what is sent.
  for (const refused of [
    oliver.callRoute('stacksDeleteStacks', { namespace_ids: [namespace_id] }),
    oliver.callRoute('stacksUpdateStack', { stack_id: sharing_id, stack_data_updates: [] }),
    oliver.callRoute('stacksV2CreateStackItem', { stack_id: sharing_id, items: [] }),
  ]) {
    await expect(refused).rejects.toMatchObject({ status: 403 });
  }

  // The earlier subscription was to the channel of the whole list, this one is to the stack's own.
  // Again it has to start before the link is added.
  const news = follow(stack?.zelt_data);
  await addLinks(sharing_id, 'https://example.com/1');
  await news;
  const { result } = await oliver.callRoute('stacksV2GetStack', { stack_id: sharing_id });
  expect(result).toMatchObject({
    stack: { permission: { '.tag': 'read' }, item_count: { count: 1 } },
    items: [{ url: 'https://example.com/1' }],
  });
  // Falling back to Infinity makes this fail if the stack was never listed, since no number is
  // greater.
  expect(result.stack?.max_hlc_micros).toBeGreaterThan(stack?.max_hlc_micros ?? Infinity);
});

it('lists a stack again for who had left it, once they are invited', async () => {
  const { sharing_id } = await createStack('Left');
  // A link for the team lets the guest in without an invitation, so that the visit below is what
  // puts the stack on the list.
  await maya.callRoute('stacksCreateOrUpdateStackSharedLink', {
    stack_id: sharing_id,
    access_level: { '.tag': 'team' },
    permission: { '.tag': 'read' },
  });
  const isListed = async () => {
    const { result } = await oliver.callRoute('stacksListStacks', {});
    return result.stacks?.some((stack) => stack.sharing_id === sharing_id);
  };
  await oliver.callRoute('stacksV2VisitStack', { stack_id: sharing_id });
  expect(await isListed()).toBe(true);
  // Leaving takes the stack off the list although the team link still stands.
  await oliver.callRoute('stacksRemoveVisitorAccess', { sharing_id });
  expect(await isListed()).toBe(false);
  await share(sharing_id, 'read');
  expect(await isListed()).toBe(true);

  // Who was also invited with a group has left all the same, until that group is invited.
  const inviteAll = () =>
    maya.callRoute('stacksAddOrUpdateStackSharingMembers', {
      stack_id: sharing_id,
      members: [{ subject_ref: everyone, permission: { '.tag': 'read' } }],
    });
  // The function above reads this only when it runs, so it may be declared after it, but has to
  // stand before the first call.
  const everyone = { '.tag': 'group_id', group_id: 'group-everyone' } as const;
  await inviteAll();
  const members = [{ '.tag': 'email', email: olivers } as const];
  // The guest now has two ways in, by e-mail address and through the group. Removing only the
  // address must be enough to take the stack off the list.
  await oliver.callRoute('stacksRemoveStackSharingMembers', { stack_id: sharing_id, members });
  expect(await isListed()).toBe(false);
  // The group goes first, so that the next call really invites it again instead of updating a
  // member that is already there.
  await maya.callRoute('stacksRemoveStackSharingMembers', {
    stack_id: sharing_id,
    members: [everyone],
  });
  await inviteAll();
  expect(await isListed()).toBe(true);
});

it('gives readers a copy of their own, outside the archive, but never the plans of the owner', async () => {
  const { sharing_id, namespace_id } = await createStack('Pattern');
  await addLinks(sharing_id, 'https://example.com/1');
  // The name serves as a marker: it must turn up neither in what a reader gets nor in the reader's
  // copy.
  const pending_recipients = [{ display_name: 'Ivy' }];
  await maya.callRoute('stacksUpdateStack', {
    stack_id: sharing_id,
    stack_data_updates: [
      { field: { '.tag': 'pending_recipients_update', pending_recipients } },
      { field: { '.tag': 'archive_update', is_archived: true } },
    ],
  });
  await share(sharing_id, 'read');
  const original = await oliver.callRoute('stacksPreviewStack', { sharing_id });
  // Searching the whole answer as text finds the name in whichever field it might appear.
  expect(JSON.stringify(original.result)).not.toContain('Ivy');
  const uuid_token = crypto.randomUUID();
  const hlc = { unix_micros: 0 };
  await oliver.callRoute('stacksCloneStack', { namespace_id, uuid_token, hlc });
  const { result } = await oliver.callRoute('stacksV2ListStacks', {
    stack_types: { all: true },
    count: 100,
    filter: { '.tag': 'created_by_me' },
  });
  // The copy has an id of its own that the cloning call isn't asked for here, so it is found by
  // the title it gets. Its single item shows that the link came along, and the permission that the
  // reader owns it.
  const copy = result.stacks?.find(({ title }) => title === 'Pattern (copy)');
  expect(copy).toMatchObject({ item_count: 1, permission: { '.tag': 'owner' } });
  const preview = await oliver.callRoute('stacksPreviewStack', {
    sharing_id: copy?.stack_id ?? '',
  });
  expect(JSON.stringify(preview.result)).not.toContain('Ivy');
});

it('keeps pins for each user, and shows both ids the same stack', async () => {
  const { sharing_id, namespace_id } = await createStack('Pinned');
  await share(sharing_id, 'write');
  // Pins by namespace id, while the check below reads by sharing id; both have to lead to the same
  // stack.
  await oliver.callRoute('stacksPinStack', { namespace_id, is_pinned: true, sort_key: 'a5' });
  const pinOf = async (client: RouteClient) => {
    const { result } = await client.callRoute('stacksPreviewStack', { sharing_id });
    return result.stack?.user_data;
  };
  expect(await pinOf(oliver)).toMatchObject({ is_pinned: true, pinned_sort_key: 'a5' });
  // The owner sees the same stack unpinned, so the pin belongs to the user and not to the stack.
  expect(await pinOf(maya)).toMatchObject({ is_pinned: false });
  // The last one comes first, as its key says, whatever was looked at meanwhile.
  const last = await createStack('Pinned last');
  await share(last.sharing_id, 'write');
  // “a4” sorts before “a5”, so this stack belongs in front although it was pinned later.
  const pin = { namespace_id: last.namespace_id, is_pinned: true, sort_key: 'a4' };
  await oliver.callRoute('stacksPinStack', pin);
  // Visiting the other stack makes it the one seen last. An order by recent use would now put it
  // first, and the check would notice.
  await oliver.callRoute('stacksV2VisitStack', { stack_id: sharing_id });
  const filter = { '.tag': 'pinned' } as const;
  const { result } = await oliver.callRoute('stacksV2ListStacks', {
    stack_types: { all: true },
    count: 50,
    filter,
  });
  const pinned = result.stacks?.map(({ stack_id }) => stack_id);
  // Compares just the last two, so that other pins of this user may stand before them.
  expect(pinned?.slice(-2)).toEqual([last.sharing_id, sharing_id]);
});

it('gives a section’s links to the default one, and its pages in their order', async () => {
  const { sharing_id: stack_id } = await createStack('Sections');
  const { result: created } = await maya.callRoute('stacksV2CreateSection', {
    stack_id,
    title: 'Later',
  });
  const section = created.section;
  // The links are sent out of order on purpose: by their keys, “a” (a1-a0) comes before “b”
  // (a1-a1), and “first” (a0-a5) before both. The third one has an address that can't be accepted.
  const { result } = await maya.callRoute('stacksV2CreateStackItem', {
    stack_id,
    items: [
      { url: 'https://example.com/b', parent_section_id: section?.id, sort_key: 'a1-a1' },
      { url: 'https://example.com/a', parent_section_id: section?.id, sort_key: 'a1-a0' },
      { url: 'javascript:alert(1)' },
      { url: 'https://example.com/first', sort_key: 'a0-a5' },
    ],
  });
  // There is one result for each item, in the order sent, and a refused one doesn't keep those
  // after it from being created.
  expect(result.results?.map((one) => one['.tag'])).toEqual([
    'created',
    'created',
    'refused',
    'created',
  ]);
  const [first] = result.results ?? [];
  // The address that was refused on creation must not get in by a change either. Here the whole
  // call fails with 409 instead of marking a single result.
  const update = { '.tag': 'url', url: 'javascript:alert(1)' };
  const item_id = (first?.['.tag'] === 'created' && first.item.api_file_id) || '';
  await expect(
    maya.callRoute('stacksV2UpdateStackItem', { stack_id, updates: [{ item_id, update }] }),
  ).rejects.toMatchObject({ status: 409 });
  const { result: deleted } = await maya.callRoute('stacksV2DeleteSection', {
    stack_id,
    section_id: section?.id ?? '',
    delete_items: false,
  });
  // Two links were in the section; “first” was created without one and so isn't counted as moved.
  expect(deleted).toEqual({ items_deleted: 0, items_moved: 2 });

  const urls: (string | undefined)[] = [];
  let cursor: string | undefined = '';
  // With three links and a limit of two, the first round brings “first” and “a”, the second “b”.
  // The loop ends when a page names no further cursor.
  do {
    // The type is written out because the cursor goes into the call and comes back out of its
    // result, a circle that TypeScript can't infer types through.
    const page: { items?: { url?: string }[]; next_cursor?: string } = (
      await maya.callRoute('stacksV2ListStackItems', { stack_id, cursor, limit: 2 })
    ).result;
    urls.push(...(page.items ?? []).map(({ url }) => url));
    cursor = page.next_cursor;
  } while (cursor);
  expect(urls).toEqual(['first', 'a', 'b'].map((name) => `https://example.com/${name}`));
});

it('can store a change and claim to have failed, for one stack alone', async () => {
  const [one, other] = [await createStack('One'), await createStack('Other')];
  // The fault answers with 500 only after the change is stored, and only for calls about the first
  // stack.
  await cloud.control.setFault('stacksUpdateStack', {
    kind: 'refuse',
    status: 500,
    tag: 'internal_error',
    afterStoring: true,
    about: one.sharing_id,
  });
  const rename = ({ sharing_id }: typeof one) =>
    maya.callRoute('stacksUpdateStack', {
      stack_id: sharing_id,
      stack_data_updates: [{ field: { '.tag': 'name_update', name_update: 'Renamed' } }],
    });
  // The other stack is renamed while the fault is set, which shows that it passes by other stacks.
  await rename(other);
  await expect(rename(one)).rejects.toMatchObject({ status: 500 });
  // Reads through another route, which the fault doesn't name, to see that the refused change was
  // stored all the same.
  const { result } = await maya.callRoute('stacksPreviewStack', { sharing_id: one.sharing_id });
  expect(result.stack?.stack_data?.name).toBe('Renamed');
});

it('calls a message after its channel and what it says, not after who wrote it', async () => {
  const { sharing_id } = await createStack('Messages');
  // The title sent along is a person's name, as for a message called after its author. The list
  // has to replace it with the channel and the text of the message behind the address.
  const item = { url: 'https://chat.example/harbor-buoy/2', metadata_title: 'Ethan Brooks' };
  await maya.callRoute('stacksV2CreateStackItem', { stack_id: sharing_id, items: [item] });
  const { result } = await maya.callRoute('stacksV2ListStackItems', { stack_id: sharing_id });
  expect(JSON.stringify(result)).toContain('#harbor-buoy: The antenna moved two centimetres up');
});

it('keeps comments in one thread for each link, unread until they are seen', async () => {
  const { sharing_id } = await createStack('Talk');
  await share(sharing_id, 'write');
  const item = await addLinks(sharing_id, 'https://example.com/talk');
  const stream = commentsOf(sharing_id);
  // The id is kept for the end, where the guest tries to delete this comment of the owner.
  const id = await say(maya, 'Is this the newest one?', sharing_id, item?.api_file_id);
  await say(oliver, 'Yes.', sharing_id, item?.api_file_id);
  const list = async () => (await maya.callRoute('comments2ListComments', { stream })).result;
  // Both comments are about the same link, so there has to be exactly one thread, with nothing
  // left over.
  const [thread, ...more] = (await list()).threads ?? [];
  expect(more).toEqual([]);
  // The list is the owner's view: the first comment is her own and can be edited, the reply can't.
  expect(thread).toMatchObject({
    read: false,
    comments: [{ permissions: { can_edit: true } }, { permissions: { can_edit: false } }],
  });
  await maya.callRoute('comments2MarkThreadRead', { id: thread?.id ?? '', stream });
  expect((await list()).threads?.[0]?.read).toBe(true);
  // The guest may write in this stack, yet that isn't enough to delete a comment of somebody else.
  await expect(oliver.callRoute('comments2DeleteComment', { id, stream })).rejects.toMatchObject({
    status: 403,
  });
});

it('follows a folder until it is told to stop', async () => {
  const { sharing_id: stack_id } = await createStack('Folder');
  const folder_url = sharedLinkTo({ kind: 'folder', path: '/Projects/Pine Street office' });
  const { result } = await maya.callRoute('stacksAddFolderSection', { stack_id, folder_url });
  const section_id = result.section?.id ?? '';
  const titles = async () => {
    const { result: page } = await maya.callRoute('stacksV2ListStackItems', { stack_id });
    return page.items?.map(({ metadata_title }) => metadata_title);
  };
  const first = await titles();
  // If the answer has no count, -1 makes this fail, as no list has that length.
  expect(first).toHaveLength(result.expected_item_count ?? -1);
  const upload = (name: string) =>
    maya.callRoute('filesUpload', {
      path: `/Projects/Pine Street office/${name}`,
      contents: 'x',
      mode: { '.tag': 'overwrite' },
    });
  // Nothing is called on the stack itself: a file put into the folder has to show up in the list
  // on its own.
  await upload('Desks.txt');
  expect(await titles()).toEqual([...(first ?? []), 'Desks.txt']);

  const { result: page } = await maya.callRoute('stacksV2ListStackItems', { stack_id });
  // Comments on the last item, the file just uploaded, to have something that hangs on its id.
  await say(maya, 'Two are enough', stack_id, page.items?.at(-1)?.api_file_id);
  const folder = '/Projects/Pine Street office';
  // Renaming has to change the title of the same item. Were it removed and added anew with another
  // id, the comment would lose its link.
  await maya.callRoute('filesMove', {
    from_path: `${folder}/Desks.txt`,
    to_path: `${folder}/Tables.txt`,
  });
  expect(await titles()).toEqual([...(first ?? []), 'Tables.txt']);
  const { result: said } = await maya.callRoute('comments2ListComments', {
    stream: commentsOf(stack_id),
  });
  // An array has to match in length too, so this allows one thread with one comment and no more.
  expect(said.threads).toMatchObject([{ comments: [{ content: 'Two are enough' }] }]);

  // From here on the folder may change without the stack; the items it already gave aren't checked
  // any more.
  await maya.callRoute('stacksStopStackSectionFolderSync', { stack_id, section_id });
  await upload('Lamps.txt');
  expect(await titles()).not.toContain('Lamps.txt');
});

it('follows a folder until it is deleted, also with the one around it', async () => {
  const { sharing_id: stack_id } = await createStack('Passing');
  await maya.callRoute('filesUpload', {
    path: '/Passing/Plans/Desks.txt',
    contents: 'x',
    mode: { '.tag': 'overwrite' },
  });
  const folder_url = sharedLinkTo({ kind: 'folder', path: '/Passing/Plans' });
  const { result } = await maya.callRoute('stacksAddFolderSection', { stack_id, folder_url });
  expect(result.expected_item_count).toBe(1);
  const count = async () => {
    const { result: page } = await maya.callRoute('stacksV2ListStackItems', { stack_id });
    return page.items?.length;
  };
  // Moves the folder around the followed one, whose own path thereby changes from “/Passing/Plans”
  // to “/Past/Plans”. The section has to keep up with that.
  await maya.callRoute('filesMove', { from_path: '/Passing', to_path: '/Past' });
  expect(await count()).toBe(1);
  // Again only the outer folder is named, and the file in the inner one has to leave the stack
  // with it.
  await maya.callRoute('filesDelete', { path: '/Past' });
  expect(await count()).toBe(0);
});

it('tells the owner by e-mail who asks for a stack, and whoever gets it', async () => {
  const { sharing_id } = await createStack('Summer party');
  // The angle brackets have to arrive escaped, as “&#60;” and “&#62;”, since the mails are read as
  // a page.
  const message = 'I bring <cake>';
  await oliver.callRoute('stacksSendAccessRequestNotification', { stack_id: sharing_id, message });
  await maya.callRoute('stacksAddOrUpdateStackSharingMembers', {
    stack_id: sharing_id,
    members: [
      { subject_ref: { '.tag': 'email', email: olivers }, permission: { '.tag': 'read' } },
      {
        subject_ref: { '.tag': 'email', email: 'ann@out.example' },
        permission: { '.tag': 'read' },
      },
      {
        subject_ref: { '.tag': 'email', email: 'haruka.ishida@brightwater.example' },
        permission: { '.tag': 'read' },
      },
    ],
    notify: true,
    message: 'Please do',
  });
  // One page holds all mails, also those of other tests, so the stack's name is part of each
  // check.
  const mails = await (await fetch(`${cloud.origin}/mail`)).text();
  // The pieces have to come in this order. “[\s\S]*” is used between them because a dot wouldn't
  // match line breaks.
  expect(mails).toMatch(
    /would like to see “Summer party”[\s\S]*To maya\.[\s\S]*I bring &#60;cake&#62;/,
  );
  expect(mails).toMatch(
    /Maya Lindqvist shares “Summer party”[\s\S]*To ann@out\.example[\s\S]*Please do/,
  );
  // Of the three people invited, one gets the mail in Japanese, so the language is chosen for each
  // recipient and not by the sender.
  expect(mails).toContain('Maya Lindqvist さんが「Summer party」を共有しました');
  // Nobody is signed in for this page, so its language goes by the header alone; “fr-CA” has to
  // lead to French.
  const headers = { 'accept-language': 'fr-CA,fr;q=0.9' };
  const page = await fetch(`${cloud.origin}/stacks/none`, { headers });
  expect(await page.text()).toContain('Cette pile n’existe pas');
});

it('shows strangers what has a public link, and nothing else', async () => {
  const { sharing_id } = await createStack('Open to the world');
  // This client never signs in, so a public link is all that can let it in.
  const stranger = new RouteClient({ clientId: 'vesk-desktop', domain: cloud.origin });
  const preview = () => stranger.callRoute('stacksPreviewPublicStack', { sharing_id });
  await expect(preview()).rejects.toMatchObject({ status: 401 });
  await maya.callRoute('stacksCreateOrUpdateStackSharedLink', {
    stack_id: sharing_id,
    access_level: { '.tag': 'public' },
    permission: { '.tag': 'write' },
  });
  // The guest gets the right to write so that a link can come from him. That puts his address at
  // stake in what strangers are shown.
  await share(sharing_id, 'write');
  const url = 'https://example.com/2';
  await oliver.callRoute('stacksV2CreateStackItem', { stack_id: sharing_id, items: [{ url }] });
  const { stack, items } = (await preview()).result;
  // The link grants writing, but who isn't signed in gets no more than reading.
  expect(stack?.permission).toEqual({ '.tag': 'read' });
  expect(items).toMatchObject([{ url }]);
  expect(JSON.stringify({ stack, items })).not.toContain(olivers);
  const page = async () => (await fetch(`${cloud.origin}/stacks/${sharing_id}`)).text();
  // The quote in the address has to be escaped on the page, or it would end the attribute early.
  await addLinks(sharing_id, 'https://example.com/?a="b');
  expect(await page()).toContain('href="https://example.com/?a=&#34;b"');

  // With public links switched off, the stack is still there but closed: the route answers 401 and
  // the page doesn't tell its name.
  await cloud.control.setPublicStackLinks(false);
  await expect(preview()).rejects.toMatchObject({ status: 401 });
  expect(await page()).not.toContain('Open to the world');
  // The switch belongs to the cloud that all tests share, so it is turned on again.
  await cloud.control.setPublicStackLinks(true);
  await maya.callRoute('stacksDeleteStacks', { stack_ids: [sharing_id] });
  expect(await page()).toContain('doesn’t exist');
});

async function createStack(name: string) {
  const { result } = await maya.callRoute('stacksCreateStack', { stack_data: { name } });
  const { sharing_id = '', namespace_id = '' } = result.stack ?? {};
  return { sharing_id, namespace_id };
}

async function share(stack_id: string, permission: 'read' | 'write'): Promise<void> {
  await maya.callRoute('stacksAddOrUpdateStackSharingMembers', {
    stack_id,
    members: [
      { subject_ref: { '.tag': 'email', email: olivers }, permission: { '.tag': permission } },
    ],
  });
}

/**
 * Gives the created item, or undefined if the link was refused, so callers that need its id have
 * to allow for that.
 */
async function addLinks(stack_id: string, url: string) {
  const { result } = await maya.callRoute('stacksV2CreateStackItem', {
    stack_id,
    items: [{ url }],
  });
  const [created] = result.results ?? [];
  return created?.['.tag'] === 'created' ? created.item : undefined;
}

/**
 * The literal types are kept with “as const”, because the routes tell the variants apart by their
 * tags.
 */
function commentsOf(stack_sharing_id: string) {
  return {
    identifier: { '.tag': 'stack_sharing_id', stack_sharing_id },
    type: { '.tag': 'stack' },
  } as const;
}

/**
 * Gives the id of the new comment. Comments with the same item id end up in one thread.
 */
async function say(client: RouteClient, content: string, stackId: string, stack_item_id = '') {
  const stack = { stack_item_id };
  const comment = { content, metadata: { formatting: [] as [], mentions: [] as [], stack } };
  const argument = { comment, stream: commentsOf(stackId) };
  return (await client.callRoute('comments2AddComment', argument)).result.id ?? '';
}

async function listChanges(client: RouteClient) {
  const { result } = await client.callRoute('stacksQueryStacks', { fields: { max_hlc: true } });
  return result;
}

/** Resolves when the channel moves. */
async function follow({ zelt_unique_id = '', zelt_token, revision }: StackZeltData = {}) {
  // The revision comes from an earlier listing. It has to be older than the awaited change, for
  // the request is answered once the channel has moved past it.
  const channel_id = { app_id: stackChannelAppId, unique_id: zelt_unique_id };
  const response = await fetch(`${cloud.origin}/2/notify/subscribe`, {
    method: 'POST',
    body: JSON.stringify({
      channel_states: [{ channel_id, token: zelt_token, revision: String(revision) }],
    }),
  });
  // The answer has to name the very channel that was asked about.
  expect(await response.json()).toMatchObject({ channel_states: [{ channel_id }] });
}
