/*
 * Works out which API paths a session's agent may call, by laying the session's own decisions over
 * a table of defaults. Reading merges the two afresh each time, so defaults never enter the
 * session's rows by being read. Changing builds a new list from the stored rows and the given
 * ones, and leaves it to the caller to keep it.
 */
import type { RestrictedApi, RestrictedApiProvider } from '#api/records/cowork.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { checkArgument } from '../cloud-error.ts';
import type { CoworkSession } from './sessions.ts';

/** What agents may call unless the user decides otherwise, by provider; and what they may not. */
const usual: Readonly<
  Record<string, { approved?: readonly string[]; refused?: readonly string[] }>
> = {
  api_provider_havlund: {
    approved: [
      '/2/sharing/get_shared_link_file',
      '/2/sharing/get_shared_link_metadata',
      '/2/files/export',
      '/2/nzq/browse',
      '/2/nzq/search',
      '/2/nzq/select_context',
      '/2/nzq/resolve_link',
      '/2/nzq/get_entity_metadata',
      '/2/nzq/get_link_metadata',
      '/2/nzq/get_metadata_by_id',
      '/2/nzq/get_transcript',
      '/2/nzq/get_video_summary',
      '/2/nzq/get_calendar_events',
      '/2/comments2/list_comments',
    ],
  },
  api_provider_trovask: { refused: ['/api/v2/workstreams'] },
  api_provider_vesk_mcp: { refused: ['/mcp'] },
};

/**
 * Goes by the providers of the table: a stored one that isn't there is left out.
 */
export function permissionsOf({ restrictedApis }: CoworkSession): RestrictedApiProvider[] {
  return Object.entries(usual).map(([provider, { approved = [], refused = [] }]) => {
    const decided = restrictedApis.find((known) => known.provider['.tag'] === provider);
    const decisions = new Map(decided?.restricted_apis.map((api) => [api.api_path, api]));
    // Defaults only fill gaps. If the user has refused '/2/files/export', that row stays and the
    // other 13 approved paths are added after it.
    for (const path of approved) if (!decisions.has(path)) decisions.set(path, toRow(path, true));
    for (const path of refused) if (!decisions.has(path)) decisions.set(path, toRow(path, false));
    return { provider: { '.tag': provider }, restricted_apis: [...decisions.values()] };
  });
}

/**
 * The path must match exactly, under whichever provider; one without a row may not be called.
 */
export function mayCall(session: CoworkSession, apiPath: string): boolean {
  return permissionsOf(session).some(({ restricted_apis }) =>
    restricted_apis.some(
      ({ api_path, approval_status }) =>
        api_path === apiPath && approval_status['.tag'] === 'session',
    ),
  );
}

/** Rows that aren't named stay as they are. */
export function changePermissions(
  session: CoworkSession,
  providers: readonly RestrictedApiProvider[],
): RestrictedApiProvider[] {
  const changed = new Map(session.restrictedApis.map((known) => [known.provider['.tag'], known]));
  for (const { provider, restricted_apis } of providers) {
    checkArgument(usual[provider?.['.tag'] ?? ''], 'provider is unknown');
    checkArgument(Array.isArray(restricted_apis), 'restricted_apis must be a list');
    // Read from `changed`, not from the session, so a provider given twice builds on its earlier
    // rows.
    const before = changed.get(provider['.tag'])?.restricted_apis ?? [];
    const rows = new Map(before.map((api) => [api.api_path, api]));
    for (const { api_path, approval_status } of restricted_apis) {
      // Whatever isn't 'session' is kept as 'not_approved'. A known path keeps its place in the
      // list.
      rows.set(api_path, toRow(api_path, approval_status['.tag'] === 'session'));
    }
    changed.set(provider['.tag'], { provider, restricted_apis: [...rows.values()] });
  }
  return [...changed.values()];
}

function toRow(api_path: string, isApproved: boolean): RestrictedApi {
  const approval_status: Tagged<'session' | 'not_approved'> = {
    '.tag': isApproved ? 'session' : 'not_approved',
  };
  return { api_path, approval_status };
}
