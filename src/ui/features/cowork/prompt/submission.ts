import type { CollaborationMode, CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import { findModel } from './models.ts';

/** What the user asks of an agent, and how it is to work. */
export interface PromptSubmission {
  /** Perhaps with the header that names a file. */
  prompt: string;
  mode: CoworkMode;
  /** One of our list. Without it, the cloud chooses. */
  modelId?: string | undefined;
}

export function toCollaborationMode({
  mode,
  modelId,
}: Omit<PromptSubmission, 'prompt'>): CollaborationMode {
  return { mode, settings: { model: findModel(modelId)?.agentModel ?? null } };
}
