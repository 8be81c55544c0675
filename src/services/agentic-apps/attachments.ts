/*
 * Sends changes to an agent's documents in one API call and turns the answer back into the app's
 * own types. Additions pass through `isAttachable`, then `withNeededText`, then the JSON
 * conversion; removals go out as plain ids. The two exported helpers also serve the building
 * request in `build-app-request.ts`, so a change to either affects both ways of attaching
 * documents.
 */
import { documentInfoFromApiJson, documentInfoToApiJson } from '#chat-model/document-json.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { readAttachment } from './app-records.ts';
import type {
  AttachmentChanges,
  AttachmentResult,
  AttachmentRole,
  NewAttachment,
} from './contract.ts';

const log = tagged('service-agentic-apps');

export async function updateAppAttachment(
  appId: string,
  { attachmentsToAdd = [], attachmentsToRemove = [], attachmentsToUpdate = [] }: AttachmentChanges,
): Promise<AttachmentResult> {
  log.infoLocal('Updating app attachments via AgenticApps API', { appId });
  const toAdd = attachmentsToAdd.filter(isAttachable).map(({ document, role }) => ({
    document: documentInfoToApiJson(withNeededText(document)),
    role: toRoleJson(role),
  }));
  const toUpdate = attachmentsToUpdate.map(({ attachmentId, role }) => ({
    attachment_id: attachmentId,
    role: toRoleJson(role),
  }));
  // Counted after the filter: a single addition with neither uuid nor url leaves 0 + 0 + 0, so
  // nothing is sent and the document isn't listed under `erroredDocuments` either.
  if (toAdd.length + toUpdate.length + attachmentsToRemove.length === 0) {
    return { added: [], removedAttachmentIds: [], updated: [], erroredDocuments: [] };
  }
  // Spreading `false` adds no key, so a kind of change with an empty list is left out of the
  // request altogether.
  const answer = await getp('hvk-api').callApiV2('contextEngineAgenticAppsUpdateAppAttachment', {
    app_id: appId,
    attachments_change: {
      ...(toAdd.length > 0 && { attachments_to_add: { attachments: toAdd } }),
      ...(attachmentsToRemove.length > 0 && {
        attachments_to_remove: { attachment_ids: attachmentsToRemove },
      }),
      ...(toUpdate.length > 0 && { attachments_to_update: { attachments: toUpdate } }),
    },
  });
  return {
    added: (answer.added ?? []).flatMap(readAttachment),
    removedAttachmentIds: answer.removed_attachment_ids ?? [],
    updated: (answer.updated ?? []).flatMap(readAttachment),
    erroredDocuments: (answer.errored_documents ?? []).map((document) =>
      documentInfoFromApiJson(document, document.url || document.title || ''),
    ),
    attachments: (answer.attachment_state?.attachments ?? []).flatMap(readAttachment),
  };
}

/** The cloud has to find it again in each run. */
export function isAttachable({ document }: NewAttachment): boolean {
  return Boolean(document.uuid || document.url);
}

/**
 * What the search finds, the cloud reads by itself: the client has only a passage of it. Files and pages
 * that were read here bring their text along.
 */
export function withNeededText(document: SourceDocument): SourceDocument {
  // A document with `connectorInfo` and no `kqzRetrieverInfo` counts as found by search and loses
  // its text; one with both keeps it.
  const wasReadHere = Boolean(document.kqzRetrieverInfo) || !document.connectorInfo;
  if (wasReadHere) return document;
  // The rest pattern makes a copy, so the caller's document keeps its `documentContent`.
  const { documentContent: _, ...found } = document;
  return { ...found, body: '' };
}

function toRoleJson(role: AttachmentRole) {
  return { '.tag': role };
}
