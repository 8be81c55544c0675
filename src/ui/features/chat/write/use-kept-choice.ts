/*
 * Keeps the chosen template and voice under the conversation's id until the chat has begun, and
 * brings them back when it is opened again. The first effect opens the store and restores what was
 * left; the second keeps each new choice. Their order matters, as effects run from top to bottom
 * and `keep` needs `work.current`.
 */
import { useEffect, useRef } from 'react';
import { record, text } from '#api/readers/fields.ts';
import { rememberUsed } from '#ui/features/compose/entry.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import type { Chat } from '../chat-part.ts';
import { readChoice } from './read-written-by.ts';
import type { WriteDraft } from './use-write-draft.ts';

/**
 * By what a draft is to be written outlasts a crash, as the text in the field does.
 *
 * @param isWaiting nothing has been said yet. Later, the chat itself tells.
 */
export function useKeptChoice(chat: Chat, write: WriteDraft, isWaiting: boolean): void {
  const { conversationId, setMessageOptions } = chat;
  const { selection, select, getAgentPayload } = write;
  const { templateId, voiceId } = selection;
  const hasChoice = templateId !== undefined || voiceId !== undefined;
  const work = useRef<KeptWork>(undefined);
  const restore = useStableCallback((left: unknown) => {
    const writtenBy = readChoice(text(record(left)?.agentPayload));
    // A choice made while the old one was still loading wins.
    if (!writtenBy || hasChoice) return;
    rememberUsed(writtenBy);
    select(writtenBy.selection);
    setMessageOptions((options) => ({ ...options, agentIds: ['write'], persistAgentIds: true }));
  });
  const keep = useStableCallback(() => work.current?.keep({ agentPayload: getAgentPayload() }));
  useEffect(() => {
    if (!isWaiting) {
      // From here on the messages carry the choice, so the kept copy is dropped.
      work.current?.forget();
      work.current = undefined;
      return undefined;
    }
    const kept = new KeptWork(`write-choice-${conversationId}`);
    work.current = kept;
    // The promise may resolve after the conversation has changed or the component is gone; the
    // flag keeps an old choice from landing in another chat.
    let isLeft = false;
    void kept.left.then((left) => {
      if (left && !isLeft) restore(left);
    });
    return () => {
      isLeft = true;
    };
  }, [conversationId, isWaiting, restore]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each choice is kept
  useEffect(() => {
    if (isWaiting && hasChoice) keep();
  }, [isWaiting, hasChoice, templateId, voiceId, keep]);
}
