/*
 * Holds the table of API routes that are allowed or refused as a group, and translates between
 * those groups and the cloud's records for single routes. `isGranted` folds the records into one
 * answer for a group, and `permissionsToSave` unfolds the switched groups into one record for each
 * route.
 */
import type { RestrictedApi } from '#api/records/cowork.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';

/** Routes that the user allows together. */
export interface ApiGroup {
  /**
   * Key of the user's choices in the `switched` map, so it has to be unique among the groups.
   */
  id: string;
  /**
   * Several groups can share one, and their routes are then saved in a single entry.
   */
  provider: string;
  paths: readonly string[];
  labelKey: PlainMessageKey;
  descriptionKey: PlainMessageKey;
  /** Offered only to the maker's own people. */
  isInternal?: boolean;
}

export const apiGroups: readonly ApiGroup[] = [
  {
    id: 'files',
    provider: 'havlund',
    paths: [
      '/2/sharing/get_shared_link_file',
      '/2/sharing/get_shared_link_metadata',
      '/2/files/export',
    ],
    labelKey: 'cowork_api_permissions_group_files_label',
    descriptionKey: 'cowork_api_permissions_group_files_description',
  },
  {
    id: 'documents',
    provider: 'havlund',
    paths: ['/2/nzq/browse', '/2/nzq/search', '/2/nzq/select_context', '/2/nzq/resolve_link'],
    labelKey: 'cowork_api_permissions_group_documents_label',
    descriptionKey: 'cowork_api_permissions_group_documents_description',
  },
  {
    id: 'media',
    provider: 'havlund',
    paths: [
      '/2/nzq/get_entity_metadata',
      '/2/nzq/get_link_metadata',
      '/2/nzq/get_metadata_by_id',
      '/2/nzq/get_transcript',
      '/2/nzq/get_video_summary',
      '/2/nzq/get_calendar_events',
    ],
    labelKey: 'cowork_api_permissions_group_media_label',
    descriptionKey: 'cowork_api_permissions_group_media_description',
  },
  {
    id: 'comments',
    provider: 'havlund',
    paths: ['/2/comments2/list_comments'],
    labelKey: 'cowork_api_permissions_group_comments_label',
    descriptionKey: 'cowork_api_permissions_group_comments_description',
  },
  {
    id: 'trovask',
    provider: 'trovask',
    paths: ['/api/v2/workstreams'],
    labelKey: 'cowork_api_permissions_group_trovask_label',
    descriptionKey: 'cowork_api_permissions_group_trovask_description',
    isInternal: true,
  },
  {
    id: 'scrivo',
    provider: 'vesk_mcp',
    paths: ['/mcp'],
    labelKey: 'cowork_api_permissions_group_scrivo_label',
    descriptionKey: 'cowork_api_permissions_group_scrivo_description',
    isInternal: true,
  },
];

/** Whether the agent may call all of a group. What the cloud doesn't name isn't restricted. */
export function isGranted({ paths }: ApiGroup, restricted: readonly RestrictedApi[]): boolean {
  // One refused route turns the whole group off: with '/2/nzq/search' at 'not_approved',
  // "documents" counts as refused even if its other three routes are at 'session'. An empty list
  // grants everything. Only paths are compared, not providers.
  return !restricted.some(
    ({ api_path, approval_status }) =>
      paths.includes(api_path) && approval_status['.tag'] !== 'session',
  );
}

/** What the cloud has to hear of the groups that the user has switched, by provider. */
export function permissionsToSave(
  groups: readonly ApiGroup[],
  switched: ReadonlyMap<string, boolean>,
): { provider: string; apis: RestrictedApi[] }[] {
  // Asks `has` and not `get`, because false is a choice too: the user has switched the group off.
  const changed = groups.filter(({ id }) => switched.has(id));
  // With "files" off and "comments" on, the result is one 'havlund' entry with four records: three
  // 'not_approved' and one 'session'.
  return [...Map.groupBy(changed, ({ provider }) => provider)].map(([provider, itsGroups]) => ({
    provider,
    apis: itsGroups.flatMap(({ id, paths }) =>
      paths.map((api_path) => ({
        api_path,
        approval_status: { '.tag': switched.get(id) ? 'session' : 'not_approved' },
      })),
    ),
  }));
}
