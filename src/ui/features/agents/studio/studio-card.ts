import { t } from '#i18n/i18n.ts';
import type { AgenticApp } from '#services/agentic-apps/contract.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';

/** An agent as the studio shows it, however it was made. */
export interface AgentStudioCard {
  id: string;
  name: string;
  description: string;
  /** One emoji; empty for none. */
  icon: string;
  ownerEmail?: string | undefined;
  ownerDisplayName?: string | undefined;
  /** The place of the agent's colour in the palette. */
  theme: number;
  /** The agent itself when it was made in a form; else `v3App` has it. */
  legacyAgent?: WorkflowAgent;
  v3App?: AgenticApp;
}

export function legacyAgentToCard(agent: WorkflowAgent): AgentStudioCard {
  return {
    id: agent.id,
    name: agent.name,
    description: agent.description,
    icon: agent.icon ?? '',
    ownerEmail: agent.createdBy?.email,
    ownerDisplayName: agent.createdBy?.display_name,
    theme: Number.parseInt(agent.theme, 10) || 0,
    legacyAgent: agent,
  };
}

export function agenticAppToCard(app: AgenticApp): AgentStudioCard {
  return {
    id: app.appId,
    // The builder hasn't named it yet.
    name: app.title || t('apps_v3_preview_empty_title'),
    description: app.summary,
    icon: app.icon ?? '',
    ownerEmail: app.createdBy?.email,
    ownerDisplayName: app.createdBy?.displayName,
    theme: app.colorIndex,
    v3App: app,
  };
}

/** The version that a card opens: the published one, unless there is none or the draft is wanted. */
export function versionIdToOpen(
  { publishedVersionId, latestVersionId }: AgenticApp,
  { shouldOpenDraft = false } = {},
): string | undefined {
  return shouldOpenDraft || !publishedVersionId ? latestVersionId : publishedVersionId;
}

/** Workflow agents have no drafts. */
export function isDraft({ v3App }: AgentStudioCard): boolean {
  return v3App !== undefined && !v3App.publishedVersionId;
}
