import type { CollaborationMode, CoworkMode } from '#api/cowork-protocol/client-requests.ts';

/** What the user asks of an agent, and how it is to work. */
export interface PromptSubmission {
  /** May begin with the header that names a file. */
  prompt: string;
  mode: CoworkMode;
}

/** The same for a session that is yet to be made. */
export interface FirstSubmission extends PromptSubmission {
  /** The id of one of our models. Without it, the cloud chooses. */
  modelId?: string | undefined;
}

export function toCollaborationMode(
  mode: CoworkMode,
  model: string | undefined,
): CollaborationMode {
  return { mode, settings: { model: model ?? null } };
}
