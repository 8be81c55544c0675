/*
 * Turns what the cloud answers into the types of the service's contract. Records pass through
 * fromTaggedJson first, which never fails and leaves missing or odd fields at their defaults; the
 * functions then drop the empty optional ones and translate enumerations into words. The answer
 * with a building history is the exception: its outer fields are read as they come, and only its
 * messages go through a schema. Nothing here keeps state or calls the cloud.
 */
import type {
  AgenticAppRecord,
  AgenticAppRunRecord,
  AgenticAppVersionRecord,
} from '#api/records/agent.ts';
import type { RouteResult } from '#api/route-table.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { documentInfoToSource } from '#chat-model/document-info-to-source.ts';
import { messageFromProto } from '#chat-model/message-conversion.ts';
import { isRecord } from '#mesh/is-record.ts';
import {
  AgenticAppAccessLevel,
  type AgenticAppAttachment,
  AgenticAppAttachmentSchema,
  AgenticAppRole,
  AgenticAppRunSchema,
  AgenticAppRunStatus,
  AgenticAppSchema,
  AgenticAppVersionSchema,
} from '#schemas/agentic-apps.ts';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import type {
  AgentAttachment,
  AgenticApp,
  AgenticAppRun,
  AgenticAppVersion,
  AgentPermission,
  BuildHistory,
} from './contract.ts';

/** @param known what the answer says beside the record. */
export function toAgenticApp(
  record: AgenticAppRecord,
  known: Pick<AgenticApp, 'conversationId' | 'braintrustProjectName' | 'listScope'> = {},
): AgenticApp {
  const app = fromTaggedJson(AgenticAppSchema, record);
  const { createdBy, sharing } = app;
  // Spreading an empty string or undefined adds nothing, so an optional key is absent rather than
  // empty. Required ones keep their defaults: a record without times gives 0 for both. In sharing,
  // whatever isn't TEAM reads as 'invited' and whatever isn't EDITOR as 'use'; only ownPermission
  // can become 'owner'.
  return {
    appId: app.appId,
    ...(known.conversationId && { conversationId: known.conversationId }),
    ...(known.braintrustProjectName && { braintrustProjectName: known.braintrustProjectName }),
    title: app.title,
    summary: app.summary,
    ...(app.icon && { icon: app.icon }),
    ...(createdBy && {
      createdBy: {
        displayName: createdBy.displayName,
        ...(createdBy.email && { email: createdBy.email }),
        ...(createdBy.profilePhotoUrl && { profilePhotoUrl: createdBy.profilePhotoUrl }),
      },
    }),
    createdAtMs: Number(app.createdAtMs),
    updatedAtMs: Number(app.updatedAtMs),
    ...(app.latestVersionId && { latestVersionId: app.latestVersionId }),
    ...(app.publishedVersionId && { publishedVersionId: app.publishedVersionId }),
    colorIndex: app.colorIndex,
    attachments: (app.attachmentState?.attachments ?? []).flatMap(toAttachment),
    sharing: {
      accessLevel: sharing?.accessLevel === AgenticAppAccessLevel.TEAM ? 'team' : 'invited',
      permission: sharing?.role === AgenticAppRole.EDITOR ? 'edit' : 'use',
    },
    ownPermission: toPermission(app.ownRole) ?? 'use',
    ...(known.listScope && { listScope: known.listScope }),
  };
}

/** Undefined for a role that lets nobody do anything, or that only newer versions know. */
export function toPermission(role: AgenticAppRole): AgentPermission | undefined {
  // An unknown name has already become 0 when the record was read, but an unlisted number such as
  // 99 arrives unchanged. Both end in the default branch, and the caller chooses what to do:
  // toAgenticApp falls back to 'use'.
  switch (role) {
    case AgenticAppRole.OWNER:
      return 'owner';
    case AgenticAppRole.EDITOR:
      return 'edit';
    case AgenticAppRole.VIEWER:
      return 'use';
    default:
      return undefined;
  }
}

/**
 * Gives a list of one or none, so that a caller can spread it without a check of its own.
 */
export function readAttachment(record: unknown): AgentAttachment[] {
  return toAttachment(fromTaggedJson(AgenticAppAttachmentSchema, record));
}

function toAttachment({ attachmentId, document }: AgenticAppAttachment): AgentAttachment[] {
  // A missing id reads as an empty string and a missing document as undefined. The empty list
  // makes flatMap in toAgenticApp skip such an attachment.
  if (!attachmentId || !document) return [];
  return [{ attachmentId, document: documentInfoToSource(document), role: 'knowledge' }];
}

/** @param systemPrompt JSON that holds the instructions, when they were asked for. */
export function toAgenticAppVersion(
  record: AgenticAppVersionRecord,
  systemPrompt?: string,
): AgenticAppVersion {
  const version = fromTaggedJson(AgenticAppVersionSchema, record);
  // Without a text nothing is parsed. Instructions that turn out empty are treated like missing
  // ones: '{"enriched_prompt": ""}' gives a version without the key.
  const enrichedPrompt = systemPrompt && readEnrichedPrompt(systemPrompt);
  return {
    versionId: version.versionId,
    appId: version.appId,
    versionNumber: version.versionNumber,
    createdAtMs: Number(version.createdAtMs),
    ...(enrichedPrompt && { enrichedPrompt }),
  };
}

function readEnrichedPrompt(text: string): string | undefined {
  try {
    const prompt: unknown = JSON.parse(text);
    // JSON.parse may return any value, and reading a property of null would throw, hence the check
    // for an object first.
    const enriched = isRecord(prompt) ? prompt.enriched_prompt : undefined;
    return typeof enriched === 'string' ? enriched : undefined;
  } catch {
    // Only this text is missing then.
    return undefined;
  }
}

export function toAgenticAppRun(record: AgenticAppRunRecord): AgenticAppRun {
  const run = fromTaggedJson(AgenticAppRunSchema, record);
  // The app, the run, the start and the status are there in every case, even if only as defaults.
  // followRun relies on the status to decide whether to look again.
  return {
    appId: run.appId,
    runId: run.runId,
    ...(run.versionId && { versionId: run.versionId }),
    ...(run.scheduleId && { scheduleId: run.scheduleId }),
    startedAtMs: Number(run.startedAtMs),
    ...(run.conversationPreview && { conversationPreview: run.conversationPreview }),
    ...(run.conversationId && { conversationId: run.conversationId }),
    status: toRunStatus(run.status),
  };
}

function toRunStatus(status: AgenticAppRunStatus): AgenticAppRun['status'] {
  if (status === AgenticAppRunStatus.RUNNING) return 'running';
  // Any status besides RUNNING and FAILED counts as completed, including the 0 that an unknown
  // name reads as. For followRun this means one last look at the messages and then the end, not
  // endless asking.
  return status === AgenticAppRunStatus.FAILED ? 'failed' : 'completed';
}

export function toBuildHistory(
  answer: RouteResult<'contextEngineAgenticAppsGetBuildAppConversationHistory'>,
): BuildHistory {
  const { braintrust_project_name: braintrustProjectName } = answer;
  // An answer that doesn't say whether the cloud is building counts as not building, which ends
  // the loop of followBuild. The conversation id is always present, if need be as an empty string.
  return {
    conversationId: answer.conversation_id ?? '',
    messages: (answer.messages ?? []).map(apiMessageToConversationMessage),
    isBuilding: answer.is_building ?? false,
    ...(braintrustProjectName && { braintrustProjectName }),
  };
}

/** A message that the cloud keeps. One of an unknown kind stays, without a content. */
export function apiMessageToConversationMessage(record: unknown): ConversationMessage {
  // 'success' is handed over for every kept message, also for an answer that still grows;
  // isBuilding in the history tells whether more will come. A record that is no object gives an
  // empty message instead of failing the whole list.
  return messageFromProto(fromTaggedJson(ConversationMessageProtoSchema, record), 'success');
}
