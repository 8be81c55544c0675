/*
 * Turns a building turn into the protobuf message that the gRPC call sends. Documents go through
 * the same `isAttachable` and `withNeededText` as in the JSON API, but are then converted by
 * `sourceToDocumentInfo`, with roles as enum numbers instead of tags.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import {
  AgenticAppAttachmentRole,
  type BuildAppAttachmentsChangeSchema,
  BuildAppInputType,
  type BuildAppRequest,
  BuildAppRequestSchema,
} from '#schemas/agentic-apps.ts';
import { sourceToDocumentInfo } from '#services/hvk-api/answers/source-to-document-info.ts';
import { isAttachable, withNeededText } from './attachments.ts';
import type { AttachmentChanges, BuildTurn } from './contract.ts';

/** The cards that every page with a builder chat can draw. */
const defaultFlairCapabilities = ['flair.component.refinement_cards.v1'];

const roles = { knowledge: AgenticAppAttachmentRole.KNOWLEDGE };

export function toBuildAppRequest(turn: BuildTurn): BuildAppRequest {
  const { appId, input, baseVersionId, flairCapabilities, cardActions, inputType } = turn;
  // `??` replaces only an absent list of capabilities: a page that passes an empty one announces
  // no cards. An input type without an entry in the enum becomes 0.
  return create(BuildAppRequestSchema, {
    appId,
    input,
    baseVersionId,
    flairCapabilities: flairCapabilities ?? defaultFlairCapabilities,
    attachmentsChange: toAttachmentsChange(turn),
    cardActions,
    // A page of another version may name a type that this one doesn't know.
    inputType: (inputType && BuildAppInputType[inputType]) ?? 0,
  });
}

/** Undefined when nothing is to change. */
function toAttachmentsChange({
  attachmentsToAdd = [],
  attachmentsToRemove = [],
  attachmentsToUpdate = [],
}: AttachmentChanges): MessageInitShape<typeof BuildAppAttachmentsChangeSchema> | undefined {
  const added = attachmentsToAdd.filter(isAttachable).map(({ document, role }) => ({
    document: sourceToDocumentInfo(withNeededText(document)),
    role: roles[role],
  }));
  const updated = attachmentsToUpdate.map(({ attachmentId, role }) => ({
    attachmentId,
    role: roles[role],
  }));
  // Additions are counted after filtering. One new document without uuid and url, and nothing
  // else, gives 0 and so no change at all.
  if (added.length + updated.length + attachmentsToRemove.length === 0) return undefined;
  // Each kind of change has its own wrapper message, which is left out when its list is empty.
  return {
    ...(added.length > 0 && { attachmentsToAdd: { attachments: added } }),
    ...(attachmentsToRemove.length > 0 && {
      attachmentsToRemove: { attachmentIds: attachmentsToRemove },
    }),
    ...(updated.length > 0 && { attachmentsToUpdate: { attachments: updated } }),
  };
}
