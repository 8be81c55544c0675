import type { CollaborationMode, CoworkMode } from '#api/cowork-protocol/client-requests.ts';

/** What the user asks of an agent, and how it is to work. */
export interface PromptSubmission {
  /** May begin with the header that names a file. */
  prompt: string;
  mode: CoworkMode;
}

/**
 * Resolves to whether the prompt has arrived. The user hears of a failure.
 *
 * @param latest gives the prompt as it has to leave, where that takes a look at the cloud. It never fails.
 */
export type SendPrompt = (
  submission: PromptSubmission,
  latest?: () => Promise<string>,
) => Promise<boolean>;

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
