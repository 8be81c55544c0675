import {
  type ChatEntryPoint,
  type ChatLaunchFields,
  createChatLaunchRequest,
} from '#chat-model/launch-request.ts';
import { noteFirstStep } from '#ui/page/onboarding/first-steps.ts';
import type { LaunchContext } from './launch-context.ts';

export function openChat(
  entryPoint: ChatEntryPoint,
  fields: ChatLaunchFields,
  { navigate, isChatInPlace }: LaunchContext,
): void {
  const request = createChatLaunchRequest(entryPoint, fields);
  const state = isChatInPlace ? { ...request, doNotIntercept: true, reset: true } : request;
  // What is typed from now on is meant for the chat, which takes a moment to come.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  void navigate('/chat', { state });
}

/** Starts a chat with what is typed. */
export function askInChat(message: string, context: LaunchContext): void {
  const { attachedSources, searchIds } = context;
  const fields = {
    message,
    ...searchIds,
    ...(attachedSources.length > 0 && { chatSources: [...attachedSources] }),
  };
  noteFirstStep('ask_question');
  openChat('omnibox_ask_query', fields, context);
}
