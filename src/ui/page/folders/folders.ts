import { getAccountPathContext } from '#api/account-path-context.ts';
import { isApiResponseError } from '#api/api-response-error.ts';
import type { FileEntry } from '#api/records/file.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { CallAuth, ExtraInit } from '#services/hvk-api/contract.ts';

const log = tagged('folder-unfurling');

export interface SharedFolder {
  id: string;
  name: string;
}

/** By its shared link, or by its id where that leads nowhere. */
export interface FolderReference {
  sharedFolderUrl?: string | undefined;
  /** As the file routes take it. */
  fileId?: string | undefined;
}

/** Everything in a folder, and what the folder is called where its link tells. */
export async function openFolder({
  sharedFolderUrl,
  fileId,
}: FolderReference): Promise<{ name?: string; entries: FileEntry[] }> {
  const shared = sharedFolderUrl ? await findSharedFolder(sharedFolderUrl) : undefined;
  const id = shared?.id ?? fileId;
  if (!id) throw new Error('The link leads to no folder');
  const entries = await listFolderEntries(id);
  return shared?.name ? { name: shared.name, entries } : { entries };
}

/** The folder behind a shared link; undefined for other links, and when nobody can tell. */
export async function findSharedFolder(url: string): Promise<SharedFolder | undefined> {
  try {
    const {
      '.tag': tag,
      id,
      name,
    } = await getp('hvk-api').callApiV2('sharingGetSharedLinkMetadata', { url });
    return tag === 'folder' && id ? { id, name: name ?? '' } : undefined;
  } catch (error) {
    const message = 'Error getting shared link metadata';
    log.errorRemoteNoPii(message, error);
    reportLogOnlyError(ensureErrorObject(error), message, { op: 'getSharedLinkMetadata' });
    return undefined;
  }
}

/** Everything in a folder: folders first. Files have an address where there is one. */
export async function listFolderEntries(folderId: string): Promise<FileEntry[]> {
  const entries = await listEntries(folderId, { hasPreviewUrls: true });
  const present = await backfillPreviewUrls(entries.filter((entry) => entry['.tag'] !== 'deleted'));
  const isFolder = (entry: FileEntry) => entry['.tag'] === 'folder';
  return [...present.filter(isFolder), ...present.filter((entry) => !isFolder(entry))];
}

/** What the cloud tells of a folder, by its path or id, in so many pages. */
export async function listEntries(
  path: string,
  { mostPages = Number.POSITIVE_INFINITY, hasPreviewUrls = false } = {},
): Promise<FileEntry[]> {
  const api = getp('hvk-api');
  const where = await callForWholeTeam();
  let page = await api.callApiV2(
    'filesListFolder',
    { path, ...(hasPreviewUrls && { include_preview_url_for_files: true }) },
    ...where,
  );
  const entries = [...(page.entries ?? [])];
  for (let count = 1; page.has_more && page.cursor && count < mostPages; count += 1) {
    page = await api.callApiV2('filesListFolderContinue', { cursor: page.cursor }, ...where);
    entries.push(...(page.entries ?? []));
  }
  return entries;
}

/** Files get the addresses that they lack, as far as there are any. */
export async function backfillPreviewUrls(entries: readonly FileEntry[]): Promise<FileEntry[]> {
  const ids = entries
    .filter((entry) => entry['.tag'] === 'file' && !entry.preview_url)
    .flatMap(({ id }) => id ?? []);
  if (ids.length === 0) return [...entries];
  try {
    const argument = { files: ids, actions: [] };
    const answers = await getp('hvk-api').callApiV2('sharingGetFileMetadataBatch', argument);
    const urls = new Map(answers.map(({ result }) => [result?.id, result?.preview_url]));
    return entries.map((entry) => {
      const url = entry.preview_url || urls.get(entry.id);
      return url ? { ...entry, preview_url: url } : entry;
    });
  } catch (error) {
    log.debugLocal('Files stay without their addresses', error);
    return [...entries];
  }
}

/** The address by which a folder can be shared. It is made when there is none yet. */
export async function resolveFolderSharedLink(path: string): Promise<string | undefined> {
  const api = getp('hvk-api');
  const where = await callForWholeTeam();
  try {
    const argument = { path, direct_only: true };
    const { links = [] } = await api.callApiV2('sharingListSharedLinks', argument, ...where);
    const known = links.find((link) => link['.tag'] === 'folder' && link.url)?.url;
    if (known) return known;
  } catch (error) {
    log.debugLocal('The links of a folder are unknown', error);
  }
  try {
    return (await api.callApiV2('sharingCreateSharedLinkWithSettings', { path }, ...where)).url;
  } catch (error) {
    return linkThatExists(error);
  }
}

/** Somebody else has made one: the refusal names it. */
function linkThatExists(error: unknown): string | undefined {
  if (!isApiResponseError(error) || error.status !== 409) return undefined;
  const reason = isRecord(error.error) ? error.error : {};
  const existing = isRecord(reason.shared_link_already_exists)
    ? reason.shared_link_already_exists
    : {};
  const metadata = isRecord(existing.metadata) ? existing.metadata : {};
  return typeof metadata.url === 'string' ? metadata.url : undefined;
}

/**
 * For all calls that take a path of an entry: it counts from the team's folder, where the user's account has
 * one, and would lead to another place from the user's own.
 */
export async function callForWholeTeam(): Promise<[CallAuth, ExtraInit?]> {
  const { pathRoot } = await getAccountPathContext();
  return pathRoot ? ['user', { pathRoot }] : ['user'];
}
