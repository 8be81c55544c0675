import { randomUUID } from 'node:crypto';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { pageOf } from '../server/page-of.ts';

interface UserData {
  type: string;
  /** The client's own id. */
  key: string;
  /** JSON. */
  data: string;
  /** An account id. */
  owner: string;
}

const itemsPerPage = 50;

/** Drafts, tones, templates and agents that clients keep here as JSON. */
export const userDataRoutes: RouteHandlers = {
  contextEngineAssistApiListUserData({ user_data_type, cursor, access_type }, context) {
    const all = shelfOf(isForTeam(access_type), context)
      .list()
      .filter(({ value }) => value.type === user_data_type);
    const { page, next } = pageOf(all, cursor, itemsPerPage);
    const items = page.map(({ id, value, revision }) => [
      id,
      {
        user_data: value.data,
        rev: Number(revision),
        is_owned: value.owner === context.user.accountId,
      },
    ]);
    return { items: Object.fromEntries(items), cursor: next };
  },

  contextEngineAssistApiSaveUserData({ data_item, data_id, access_type }, context) {
    checkArgument(typeof data_item?.user_data === 'string', 'data_item.user_data is missing');
    const { user_data_type: type, user_data_key: key, user_data: data } = data_item;
    const { accountId: owner } = context.user;
    const shelf = shelfOf(isForTeam(access_type), context);
    const otherShelf = shelfOf(!isForTeam(access_type), context);
    // A first save that is repeated, because its answer was lost, must not leave two. It may be shared by now.
    const known = data_id
      ? find(data_id, context)?.record
      : [...shelf.list(), ...otherShelf.list()].find(
          ({ value }) => value.type === type && value.key === key && value.owner === owner,
        );
    const isOfOther = known
      ? known.value.owner !== owner
      : data_id && isOfColleague(data_id, context);
    if (isOfOther) throw new CloudError('not_owned', 403);
    const id = known?.id ?? data_id ?? randomUUID();
    context.store.transaction(() => {
      // Who shares a template moves it.
      otherShelf.delete(id);
      shelf.put(id, { type, key, data, owner });
    });
    return { data_id: id };
  },

  contextEngineAssistApiDeleteUserData({ data_id }, context) {
    const found = find(data_id, context);
    if (found && found.record.value.owner !== context.user.accountId) {
      throw new CloudError('not_owned', 403);
    }
    found?.shelf.delete(data_id);
    return {};
  },
};

/** What the user has called a template or a tone, by the client's own id. */
export function findSavedName(
  key: string | undefined,
  context: RequestContext,
): { name: string; description: string } | undefined {
  const saved = listSaved(context).find((one) => one.key === key && one.isOwned);
  return saved?.name ? { name: saved.name, description: saved.description ?? '' } : undefined;
}

/** The texts of all templates that the user can write by. */
export function savedTemplates(context: RequestContext): string[] {
  return listSaved(context).flatMap(({ templateContent }) => templateContent ?? []);
}

interface SavedTool {
  name?: string;
  description?: string;
  templateContent?: string;
}

function listSaved(context: RequestContext) {
  const records = [true, false].flatMap((isTeam) => shelfOf(isTeam, context).list());
  return records.flatMap(({ value: { key, owner, data } }) => {
    try {
      const saved: SavedTool = JSON.parse(data) ?? {};
      return { ...saved, key, isOwned: owner === context.user.accountId };
    } catch {
      // Clients keep here what they like.
      return [];
    }
  });
}

function isForTeam(access: { '.tag': string } | undefined): boolean {
  return access?.['.tag'] === 'team';
}

function shelfOf(isTeam: boolean, { store, user, team }: RequestContext) {
  return store.records<UserData>('assist-data', isTeam ? team.id : user.accountId);
}

/** Colleagues know the id of what somebody has shared once and taken back. */
function isOfColleague(id: string, { store, accounts, user }: RequestContext): boolean {
  return accounts.users.some(
    ({ accountId }) =>
      accountId !== user.accountId && store.records('assist-data', accountId).get(id),
  );
}

function find(id: string, context: RequestContext) {
  for (const isTeam of [false, true]) {
    const shelf = shelfOf(isTeam, context);
    const record = shelf.get(id);
    if (record) return { shelf, record };
  }
  return undefined;
}
