import { type CoworkFileContext, isFilePath } from '#chat-model/cowork/file-context.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('cowork-page');

/** What an address of the page asks for. Anybody may have written it. */
export interface CoworkLink {
  /** Where the agent is to work. Empty for the root. */
  folder?: string;
  /** Lies in the folder, and goes along with the prompt. */
  file?: CoworkFileContext;
  mode?: 'plan';
  /** A text for the field, which isn't sent by itself. */
  prompt?: string;
  /** Names one of our own prompts, which is sent at once. */
  actionKey?: PlainMessageKey;
}

/** Prompts that a link may send. They are ours, so that no link can tell an agent what to do. */
const actions: Readonly<Record<string, PlainMessageKey>> = {
  organize_files: 'assist_kqz_ops_suggestion_organize_files_prompt',
  rename_files: 'assist_kqz_ops_suggestion_rename_files_prompt',
  create_folder: 'assist_kqz_ops_suggestion_create_folder_prompt',
  delete_files: 'assist_kqz_ops_suggestion_delete_files_prompt',
};

export function parseCoworkDeepLink(parameters: URLSearchParams): CoworkLink {
  const filePath = readPath(parameters.get('file_path'));
  const parent = filePath?.slice(0, filePath.lastIndexOf('/'));
  const folder = readPath(parameters.get('root_path')) ?? parent;
  // The user is asked about the folder: the agent must not be led to another one.
  const isInside = filePath && folder !== undefined && filePath.startsWith(`${folder}/`);
  const fileName = filePath?.slice(filePath.lastIndexOf('/') + 1);
  return {
    ...(folder !== undefined && { folder }),
    ...(isInside && fileName && { file: { filePath, fileName } }),
    ...(/^(true|1)$/.test(parameters.get('plan_mode') ?? '') && { mode: 'plan' }),
    ...readPrompt(parameters),
  };
}

function readPrompt(parameters: URLSearchParams): Pick<CoworkLink, 'prompt' | 'actionKey'> {
  const prompt = parameters.get('prompt');
  const action = parameters.get('action');
  if (prompt && action) {
    log.errorRemoteNoPii('Deep link has both prompt and action params; ignoring both.');
    return {};
  }
  if (!action) return prompt ? { prompt } : {};
  const actionKey = Object.hasOwn(actions, action) ? actions[action] : undefined;
  if (actionKey) return { actionKey };
  log.warnLocal(`Unknown deep link action key: ${action}`);
  return {};
}

/** Without a slash at its end, so the root is empty. Undefined for what is no path. */
function readPath(value: string | null): string | undefined {
  if (!value || !isFilePath(value) || /\/\.{1,2}(\/|$)/.test(value)) return undefined;
  return value.replace(/\/{2,}/g, '/').replace(/\/$/, '');
}
