import { BehaviorSubject } from 'rxjs';
import type { Stack } from '#api/records/stack.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  type CreationStep,
  createStackFromPrompt,
  type StackPrompt,
} from './create-stack-from-prompt.ts';

const log = tagged('useStackCreationFromPrompt');

export type PromptCreation =
  | { status: 'in-progress'; step?: CreationStep }
  | { status: 'completed'; stack: Stack }
  | ({ status: 'failed' } & Partial<StackPrompt>);

/** Prompts last as long as the window's page: a request is never carried out twice. */
const prompts = new Map<string, StackPrompt>();
const creations = new Map<string, BehaviorSubject<PromptCreation>>();

/** Keeps what the user wants until its page carries it out. Answers the id of the request. */
export function storePrompt(prompt: StackPrompt): string {
  const requestId = crypto.randomUUID();
  prompts.set(requestId, prompt);
  return requestId;
}

/** Carries out a request, or follows it when that has begun. */
export function followPromptCreation(
  requestId: string,
  useV2: boolean,
): BehaviorSubject<PromptCreation> {
  const known = creations.get(requestId);
  if (known) return known;
  const creation = new BehaviorSubject<PromptCreation>({ status: 'in-progress' });
  creations.set(requestId, creation);
  void carryOut(requestId, useV2, creation);
  return creation;
}

async function carryOut(
  requestId: string,
  useV2: boolean,
  creation: BehaviorSubject<PromptCreation>,
): Promise<void> {
  const wanted = prompts.get(requestId);
  prompts.delete(requestId);
  log.infoRemoteNoPii('Starting stack creation from prompt', { requestId });
  try {
    if (!wanted) throw new Error('Prompt not found');
    const onStep = (step: CreationStep) => creation.next({ status: 'in-progress', step });
    const stack = await createStackFromPrompt({ ...wanted, requestId, useV2, onStep });
    log.infoRemoteNoPii('Stack creation from prompt completed successfully', { requestId });
    creation.next({ status: 'completed', stack });
  } catch (error) {
    const { message } = ensureErrorObject(error);
    log.errorRemoteNoPii(`Stack creation failed: ${message}`, { requestId });
    creation.next({ status: 'failed', ...wanted });
  }
}
