import type { AgentAttachmentRecord, AgenticAppRecord } from '#api/records/agent.ts';
import type { ConversationMessageRecord } from '#api/records/conversation.ts';
import { DocumentInfoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import { toName } from '../assistant/shared-messages.ts';

export type AgentRoleName = 'viewer' | 'editor' | 'owner';

/** An agent that somebody has built. */
export interface StoredAgent {
  id: string;
  /** An account. */
  owner: string;
  /** Empty until its first turn of building has found one, unless its maker gave one. */
  title: string;
  summary: string;
  icon: string;
  colorIndex: number;
  createdMs: number;
  updatedMs: number;
  latestVersion?: string;
  publishedVersion?: string;
  attachments: AgentAttachmentRecord[];
  access: 'invited' | 'team';
  /** What the access level grants. */
  accessRole: 'viewer' | 'editor';
  members: { email: string; role: 'viewer' | 'editor' }[];
}

export interface StoredVersion {
  id: string;
  agentId: string;
  number: number;
  createdMs: number;
  instructions: string;
  /** What a run looks for when its user asks nothing. */
  wish: string;
}

export interface StoredRun {
  id: string;
  agentId: string;
  versionId: string;
  scheduleId?: string;
  startedMs: number;
  conversationId: string;
  /** No list shows it. */
  isPreview: boolean;
  status: 'running' | 'completed' | 'failed';
}

/** Tells clients which run of which agent a conversation is. */
export function contextOfRun(run: Pick<StoredRun, 'id' | 'agentId' | 'versionId'>) {
  const reference = { app_id: run.agentId, version_id: run.versionId, run_id: run.id };
  return { client_scenario: 'agentic_app', client_scenario_id: JSON.stringify(reference) };
}

export type BuildMessages = ConversationMessageRecord[];

export function toAgentRecord(
  agent: StoredAgent,
  role: AgentRoleName,
  creator: AgenticAppRecord['created_by'],
): AgenticAppRecord {
  return {
    app_id: agent.id,
    title: agent.title,
    summary: agent.summary,
    icon: agent.icon,
    color_index: agent.colorIndex,
    created_by: creator,
    created_at_ms: agent.createdMs,
    updated_at_ms: agent.updatedMs,
    // Who only runs it knows of no version but the published one.
    latest_version_id: (role === 'viewer' ? agent.publishedVersion : agent.latestVersion) ?? '',
    published_version_id: agent.publishedVersion ?? '',
    attachment_state: {
      attachments: role === 'viewer' ? agent.attachments.map(withoutText) : agent.attachments,
    },
    sharing: { access_level: { '.tag': agent.access }, role: { '.tag': agent.accessRole } },
    own_role: { '.tag': role },
  };
}

function withoutText({ document, ...attachment }: AgentAttachmentRecord): AgentAttachmentRecord {
  const name = toName(fromTaggedJson(DocumentInfoSchema, document));
  return { ...attachment, document: toTaggedJson(DocumentInfoSchema, name) };
}
