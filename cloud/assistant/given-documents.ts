import { create } from '@bufbuild/protobuf';
import { type DocumentInfo, DocumentInfoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { CloudFiles, type StoredEntry } from '../files/cloud-files.ts';
import { sharedLinkTo } from '../files/shared-links.ts';
import type { RequestContext } from '../request-context.ts';
import { toHit } from '../search/search-hit.ts';
import { StackDesk } from '../stacks/stack-desk.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { Question } from './answer.ts';

/** How many files of each folder are read. */
const mostFiles = 40;

/** Undefined when the user has chosen none. */
export function givenDocuments(
  { message }: Pick<Question, 'message'>,
  context: RequestContext,
): readonly DocumentInfo[] | undefined {
  if (message.attachments.length > 0) {
    return eachOnce(
      message.attachments.flatMap((attachment) => completeDocument(attachment, context)),
    );
  }
  if (!message.stackIdScope) return undefined;
  const desk = new StackDesk(context);
  const items = desk.items(desk.open(message.stackIdScope, 'read')).list();
  return eachOnce(
    items.flatMap(({ url = '', metadata_title: title }) =>
      completeDocument(create(DocumentInfoSchema, { url, title }), context),
    ),
  );
}

/** A folder is often given together with files that are in it. */
function eachOnce(documents: readonly DocumentInfo[]): DocumentInfo[] {
  return [...new Map(documents.map((one) => [one.uuid || one.url || one, one])).values()];
}

/**
 * Of some, the client knows no more than the id or the address. A folder stands for what is in it. What nobody knows
 * comes back as it is.
 */
export function completeDocument(given: DocumentInfo, context: RequestContext): DocumentInfo[] {
  if (given.body || given.documentContent) return [given];
  const { store } = context;
  const workspace = new Workspace(store);
  const files = new CloudFiles(store);
  const isFile = given.uuid.startsWith('id:');
  const entry = isFile ? files.find(given.uuid) : files.findShared(given.url);
  if (entry?.['.tag'] === 'folder') return documentsIn(entry, context);
  const item =
    workspace.find(given.uuid) ??
    workspace.findByUrl(given.url) ??
    workspace.findByPath(entry?.path_display ?? '');
  if (item) return [{ ...toDocumentInfo(item, context), inclusionType: given.inclusionType }];
  return entry ? [toDocument(entry, context)] : [given];
}

function documentsIn(folder: StoredEntry, context: RequestContext): DocumentInfo[] {
  const entries = new CloudFiles(context.store).list(folder.id) ?? [];
  return entries.slice(0, mostFiles).flatMap((entry) => {
    if (entry['.tag'] === 'folder') return documentsIn(entry, context);
    const item = new Workspace(context.store).findByPath(entry.path_display);
    return item ? toDocumentInfo(item, context) : toDocument(entry, context);
  });
}

/** A file that somebody has put there. Other forms than plain text are read only when attached. */
function toDocument(entry: StoredEntry, { store }: RequestContext): DocumentInfo {
  const { id: uuid, name: title, path_display: path } = entry;
  const body = isPlainText(entry)
    ? new TextDecoder().decode(new CloudFiles(store).read(entry))
    : '';
  const url = sharedLinkTo({ kind: 'file', path });
  return create(DocumentInfoSchema, { uuid, title, url, body });
}

function isPlainText({ name }: Pick<StoredEntry, 'name'>): boolean {
  return /\.(?:csv|md|txt)$/i.test(name);
}

export function toDocumentInfo(item: WorkspaceItem, context: RequestContext): DocumentInfo {
  const hit = toHit(item, context);
  const { connector_info: app } = hit;
  return fromTaggedJson(DocumentInfoSchema, {
    ...hit,
    last_updated_ms: item.updatedAt,
    third_party_id: item.id,
    is_summarizable: true,
    is_answerable: true,
    retrieval_source: 'search',
    connector_info: app,
  });
}
