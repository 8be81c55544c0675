import { atom, useAtomValue } from 'jotai';
import { memo, useMemo } from 'react';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import type { AttachmentsState, Chat, ChatAttachments, ChatPart, ChatSlot } from '../chat-part.ts';

const modules = import.meta.glob<{ default: ChatPart }>(
  ['../../*/chat-part.tsx', '../*/chat-part.tsx'],
  { eager: true },
);

/** What other features, and folders of this one, bring into every chat. */
const parts: readonly ChatPart[] = Object.values(modules).map((module) => module.default);

export const chatAttachments = drawnOnChange(
  parts.find(({ attachments }) => attachments)?.attachments,
);

const nothingAttached = atom<AttachmentsState>({ count: 0, isReading: false, failureCount: 0 });

/** What the next message takes along. */
export function useAttachmentsState(conversationId: string): AttachmentsState {
  const state = useMemo(
    () => chatAttachments?.stateAtom(conversationId) ?? nothingAttached,
    [conversationId],
  );
  return useAtomValue(state);
}

export const inputControls = sortSlots(parts.flatMap((part) => part.inputControls ?? []));
export const paneNeighbours = sortSlots(parts.flatMap((part) => part.besidePane ?? []));
export const answerEnds = sortSlots(parts.flatMap((part) => part.belowAnswer ?? []));

/** The message with what the parts add to it. */
export async function completeMessage(
  chat: Chat,
  request: PostMessageRequest,
): Promise<PostMessageRequest> {
  let completed = request;
  for (const part of parts)
    completed = (await part.completeMessage?.(chat, completed)) ?? completed;
  return completed;
}

/** Lets the parts begin with what the entry point has asked of them. */
export async function openParts(chat: Chat, launch: ChatNavigationState): Promise<void> {
  await Promise.all(parts.map((part) => part.open?.(chat, launch)));
}

function sortSlots<Properties>(
  slots: readonly ChatSlot<Properties>[],
): readonly ChatSlot<Properties>[] {
  return slots
    .toSorted((a, b) => a.order - b.order)
    .map((slot) => ({ ...slot, Component: memo(slot.Component) as typeof slot.Component }));
}

/** Attachments stand beside the text, of which each letter draws the composer anew. */
function drawnOnChange(attachments: ChatAttachments | undefined): ChatAttachments | undefined {
  if (!attachments) return undefined;
  const { List, AddButton } = attachments;
  return { ...attachments, List: memo(List), AddButton: memo(AddButton) };
}
