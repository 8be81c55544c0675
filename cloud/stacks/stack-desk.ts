/*
 * Serves one request's caller: finds stacks, checks what the caller may do, stores changes and
 * shapes the answers that clients get. A stack has one shared record, and beside it a small record
 * per user for pins, visits and the like. Callers take a record from open, spread it into a new
 * one and hand that to change, which gives it a higher hlc, stores it and moves the stack's
 * channel. The users' own channels move separately, through tell and changeOwn, when somebody's
 * list may look different.
 */
import {
  type Hlc,
  type Stack,
  type StackData,
  type StackItem,
  type StackListItem,
  type StackPerson,
  type StackSharedLink,
  type StackSharingMember,
  type StackZeltData,
  stackChannelAppId,
} from '#api/records/stack.ts';
import type { StackReference } from '#api/routes/stacks.ts';
import { CloudError } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';
import type { Records } from '../store/records.ts';
import { groups } from '../workspace/groups.ts';
import { findPersonById, people } from '../workspace/people.ts';
import {
  accessOf,
  allows,
  allowsPublicLinks,
  type Permission,
  type StackAccess,
} from './stack-access.ts';
import { StackItems } from './stack-items.ts';
import {
  type StackMember,
  type StackRecord,
  StackRecords,
  type StackUserRecord,
  sectionsOf,
  stackNotFound,
} from './stack-record.ts';

/** The stacks as the caller of one request has them. */
export class StackDesk {
  readonly #context: RequestContext;
  readonly #records: StackRecords;

  constructor(context: RequestContext) {
    this.#context = context;
    this.#records = new StackRecords(context.store);
  }

  /** The stack with either of its ids, if the caller may do that much with it. */
  open(id: string, needed: Permission): StackRecord {
    const stack = this.#records.find(id);
    // The order decides the error: an unknown id gives 404, a stranger without access 401, and
    // whoever has too little permission 403. A stranger who may read but asks to write gets the
    // 403 too, because they do have access.
    if (!stack) throw stackNotFound();
    const access = this.access(stack);
    if (!access && !this.#context.isSignedIn) throw new CloudError('missing_credentials', 401);
    if (!access || !allows(access.permission, needed)) {
      throw new CloudError('no_permission', 403, { needed });
    }
    return stack;
  }

  access(stack: StackRecord): StackAccess | undefined {
    // Links that were public before the team forbade them work for the team alone.
    if (!this.#context.isSignedIn && !allowsPublicLinks(this.#context)) return undefined;
    // Without an account id, accessOf leaves only the public link, and that grants no more than
    // reading.
    return accessOf(stack, this.#accountId);
  }

  /** The stacks that the user was invited to, and those that they found and kept. */
  list(): StackRecord[] {
    const { user, store } = this.#context;
    const own = store.records<StackUserRecord>('stack-user', user.accountId).list();
    const ownById = new Map(own.map(({ id, value }) => [id, value]));
    // Access is judged anew each time, so a kept stack drops out once its link is closed. An
    // invited member needs no visit, others need a visitedMs, and hasLeft hides the stack from
    // both.
    return this.#records.list().filter((stack) => {
      const access = this.access(stack);
      const { visitedMs, hasLeft } = ownById.get(stack.id) ?? {};
      return access && !hasLeft && (access.isMember || visitedMs !== undefined);
    });
  }

  /**
   * Needs no check of access per stack, as accessOf lets each account read what is published.
   * Stacks that the user has left are listed here too.
   */
  published(): StackRecord[] {
    return this.#records
      .list()
      .filter(({ published }) => published)
      .sort((one, other) => (other.published?.atMs ?? 0) - (one.published?.atMs ?? 0));
  }

  /**
   * Items take their hlc from the record given here. Work inside change must therefore use the
   * record that it is passed, not the one from before.
   */
  items(stack: StackRecord): StackItems {
    return new StackItems(this.#context.store, stack);
  }

  /** Stores a change that everybody sees, and tells those who look. */
  change(
    stack: StackRecord,
    { touches = true, work }: { touches?: boolean; work?: (stack: StackRecord) => void } = {},
  ): StackRecord {
    const now = Date.now();
    // The hlc must rise even if the clock stands still or runs back. At 5000 ms a first change
    // gets 5000000, and a second within the same millisecond gets 5000001. With touches false the
    // hlc rises all the same, and only the time of modification stays.
    const changed = {
      ...stack,
      hlc: Math.max(now * 1000, stack.hlc + 1),
      ...(touches && { modifiedMs: now }),
    };
    // One transaction, so that what work writes and the stack's new hlc are stored together.
    this.#context.store.transaction(() => {
      work?.(changed);
      this.#records.put(changed);
    });
    // Comes after the transaction, so that whoever is woken by it reads the new state.
    this.#context.channels.advance(stackChannel(stack));
    return changed;
  }

  /**
   * Stores the record as it is, with the hlc it was made with. Nobody can have the new stack open
   * yet, so only the lists of stacks need to hear of it.
   */
  create(stack: StackRecord): void {
    this.#records.put(stack);
    this.tell(stack);
  }

  delete(stack: StackRecord): void {
    const { store } = this.#context;
    // The users' own records of the stack stay behind. They don't show, because list starts from
    // the stacks that exist.
    store.transaction(() => {
      this.#records.delete(stack);
      store.records('stack-item', stack.id).deleteAll();
      store.records('stack-comment', stack.id).deleteAll();
    });
    this.#context.channels.advance(stackChannel(stack));
    // Works although the stack is gone, since tell judges by the record it is given and not by the
    // store.
    this.tell(stack);
  }

  /** Lets all who have the stack, or just had it, look at their list of stacks. */
  tell(...states: readonly StackRecord[]): void {
    const { accounts, channels } = this.#context;
    // Asks accessOf directly, as this is about other accounts and not about the caller. When a
    // change takes access away, the state from before must be among those passed, or those who
    // lost the stack would not hear of it.
    for (const { accountId } of accounts.users) {
      if (states.some((stack) => accessOf(stack, accountId))) {
        channels.advance(userChannel(accountId));
      }
    }
  }

  /**
   * Empty for strangers and for users who have stored nothing yet, so callers can read its fields
   * without a check.
   */
  ownOf(stack: StackRecord): StackUserRecord {
    return this.#own?.get(stack.id)?.value ?? {};
  }

  /** Stores what only the user sees. */
  changeOwn(stack: StackRecord, changes: StackUserRecord): number {
    const before = this.ownOf(stack);
    // Must exceed both the stack's hlc and the user's last one, because hlcOf reports the larger
    // of the two. With the stack at 5000001 and the user's own at 5000002, the next is at least
    // 5000003, whatever the clock says.
    const hlc = Math.max(Date.now() * 1000, stack.hlc + 1, (before.hlc ?? 0) + 1);
    // Fields not named in the changes stay, but a field passed as undefined overwrites the old
    // value. For strangers nothing is stored.
    this.#own?.put(stack.id, { ...before, ...changes, hlc });
    this.#context.channels.advance(userChannel(this.#context.user.accountId));
    return hlc;
  }

  /** Whoever had left the stack has it again, now that somebody invites them. */
  welcomeBack(stack: StackRecord, email: string): void {
    // Touches only a record that says hasLeft, and passes over addresses without an account. It
    // moves no channel itself.
    const { accounts, store } = this.#context;
    const invited = accounts.findByEmail(email);
    if (!invited) return;
    const records = store.records<StackUserRecord>('stack-user', invited.accountId);
    const own = records.get(stack.id)?.value;
    if (own?.hasLeft) records.put(stack.id, { ...own, hasLeft: false });
  }

  /**
   * The larger of the shared and the own hlc, so that a pin counts as a change for this user and
   * for nobody else.
   */
  hlcOf(stack: StackRecord): Hlc {
    return { unix_micros: Math.max(stack.hlc, this.ownOf(stack).hlc ?? 0) };
  }

  describe(stack: StackRecord): Stack {
    const { id, sharingId, sharingType, data, published } = stack;
    const permission = this.access(stack)?.permission ?? 'read';
    const { isPinned = false, pinnedSortKey, pinnedMs, isSubscribed = true } = this.ownOf(stack);
    // Later spreads win: the banner with its full address and the sections with the default one
    // among them replace those from the data. Only the owner gets the data with the sharing plans
    // in it.
    return {
      namespace_id: id,
      sharing_id: sharingId,
      ...(sharingType && { sharing_type: { '.tag': sharingType } }),
      permission: { '.tag': permission },
      stack_data: {
        ...(permission === 'owner' ? data : withoutPlans(data)),
        ...(data.banner && { banner: this.#locate(data.banner) }),
        section_data: { sections: sectionsOf(stack) },
      },
      user_data: {
        is_pinned: isPinned,
        pinned_sort_key: pinnedSortKey,
        pinned_ms: pinnedMs,
        is_subscribed: isSubscribed,
      },
      sharing_data: {
        members: this.visibleMembers(stack),
        shared_link: this.link(stack),
        owner: personOf(stack.owner),
      },
      ...(published && {
        publish_data: {
          is_published: true,
          ts_ms: published.atMs,
          actor: personOf(published.accountId),
        },
      }),
      item_count: { count: this.items(stack).count },
      max_hlc_micros: this.hlcOf(stack).unix_micros,
      last_modified_time_utc_sec: Math.floor(stack.modifiedMs / 1000),
      created_time_utc_ms: stack.createdMs,
      zelt_data: this.channel(stack),
    };
  }

  /** No more than shows whether the stack has changed. */
  describeChange(stack: StackRecord): Stack {
    // The hlc covers the user's own changes as well, while the stack's channel stands for what
    // everybody sees.
    return {
      namespace_id: stack.id,
      sharing_id: stack.sharingId,
      max_hlc_micros: this.hlcOf(stack).unix_micros,
      user_data: { is_pinned: this.ownOf(stack).isPinned ?? false },
      zelt_data: this.channel(stack),
    };
  }

  /**
   * Built from the full description, so permission, plans and the banner's address follow the same
   * rules there and here.
   */
  describeRow(stack: StackRecord): StackListItem {
    const { stack_data, sharing_type, permission, user_data, sharing_data } = this.describe(stack);
    const { name, emoji, logo, banner, color_index } = stack_data ?? {};
    // A color index of 0 counts as a color, as the test is for undefined. For 17 no color is sent.
    return {
      stack_id: stack.sharingId,
      title: name,
      emoji,
      logo_url: logo?.url,
      header_appearance: {
        ...(color_index !== undefined && color_index !== 17 && { color: { '.tag': 'solid' } }),
        ...(banner?.url && { background_url: banner.url }),
      },
      sharing_type,
      link_access_level: sharing_data?.shared_link?.access_level,
      permission,
      user_data,
      item_count: this.items(stack).count,
      last_modified_time_utc_ms: stack.modifiedMs,
    };
  }

  /** The owner first. */
  members(stack: StackRecord): StackSharingMember[] {
    // An owner who isn't among the known people is left out, and the list then begins with the
    // members. The owner counts as added when the stack was created.
    const owner = findPersonById(stack.owner);
    return [
      ...(owner ? [describePerson(owner.email, 'owner', stack.createdMs)] : []),
      ...stack.members.map(describeMember),
    ];
  }

  /** Who came by a link sees whose stack it is, but not who else is there. */
  visibleMembers(stack: StackRecord): StackSharingMember[] {
    // Without any access isMember is undefined, which also leaves just the owner.
    const members = this.members(stack);
    return this.access(stack)?.isMember
      ? members
      : members.filter(({ permission }) => permission?.['.tag'] === 'owner');
  }

  link({ sharingId, link }: StackRecord): StackSharedLink {
    return {
      url: `${this.#context.origin}/stacks/${sharingId}`,
      access_level: { '.tag': link.access },
      permission: { '.tag': link.permission },
    };
  }

  channel(stack: StackRecord): StackZeltData {
    return this.#describeChannel(stackChannel(stack));
  }

  /** Moves when the user gets or loses a stack, and when they pin one. */
  userChannel(): StackZeltData {
    return this.#describeChannel(userChannel(this.#context.user.accountId));
  }

  /** How the user's name stands at what they add. */
  get userAsPerson(): NonNullable<StackItem['creator']> {
    return personOf(this.#context.user.accountId);
  }

  /** Addresses of the sample's own pictures count from the cloud, which may be anywhere. */
  #locate(image: NonNullable<StackData['banner']>): StackData['banner'] {
    // A path such as /a.png gets the origin in front, while a full address keeps its own, since
    // new URL then ignores the base.
    return image.url ? { ...image, url: new URL(image.url, this.#context.origin).href } : image;
  }

  #describeChannel(id: { app_id: string; unique_id: string }): StackZeltData {
    const { token, revision } = this.#context.channels.state(id);
    return { zelt_token: token, zelt_unique_id: id.unique_id, revision };
  }

  /**
   * The check for a sign-in matters: an id returned here makes accessOf treat the caller as one of
   * the team.
   */
  get #accountId(): string | undefined {
    return this.#context.isSignedIn ? this.#context.user.accountId : undefined;
  }

  get #own(): Records<StackUserRecord> | undefined {
    return this.#accountId
      ? this.#context.store.records<StackUserRecord>('stack-user', this.#accountId)
      : undefined;
  }
}

/** With whom the owner is going to share it, and what they will write, is nobody else's business yet. */
function withoutPlans({
  pending_recipients: _,
  super_share_config,
  ...data
}: StackData): StackData {
  // Of the sharing plans only the job's id remains, and without one the whole config is left out.
  const { job_gid } = super_share_config ?? {};
  return { ...data, ...(job_gid && { super_share_config: { job_gid } }) };
}

/**
 * Either kind of id will do, as StackRecords.find looks under both. If stack_id is present it
 * decides, even when it isn't a text.
 */
export function referencedStackId(reference: StackReference): string {
  const id = 'stack_id' in reference ? reference.stack_id : reference.namespace_id;
  if (typeof id !== 'string') throw new CloudError('missing_field', 400, { field: 'stack_id' });
  return id;
}

/**
 * Uses the id and not the sharing id. The prefixes keep stacks and users apart, as both kinds of
 * channel share one app id.
 */
function stackChannel({ id }: StackRecord) {
  return { app_id: stackChannelAppId, unique_id: `stack-${id}` };
}

function userChannel(accountId: string) {
  return { app_id: stackChannelAppId, unique_id: `user-${accountId}` };
}

export function personOf(accountId: string): StackPerson {
  const person = findPersonById(accountId);
  return { email: person?.email, display_name: person?.name };
}

function describeMember({ subject, permission, addedMs }: StackMember): StackSharingMember {
  if (subject.kind === 'person') return describePerson(subject.email, permission, addedMs);
  // A group that can't be found keeps its entry, without name and count.
  const group = groups.find(({ id }) => id === subject.id);
  return {
    subject: {
      '.tag': 'group',
      group_id: subject.id,
      display_name: group?.name,
      member_count: group?.members.length,
    },
    permission: { '.tag': permission },
  };
}

function describePerson(
  email: string,
  permission: Permission,
  addedMs: number,
): StackSharingMember {
  // An address that belongs to none of the people appears as unclaimed, with neither a name nor
  // the time it was added.
  const person = people.find((candidate) => candidate.email === email);
  return {
    subject: person
      ? {
          '.tag': 'user',
          email,
          display_name: person.name,
          account_id: person.accountId,
          same_team_as_owner: true,
          added_time_ms: addedMs,
        }
      : { '.tag': 'unclaimed_email', unclaimed_email: email },
    permission: { '.tag': permission },
  };
}
