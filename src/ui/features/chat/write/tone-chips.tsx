/*
 * Marks the voice of the current selection among the tones and passes a newly picked one to
 * rewriteInTone, which works on this chat and draft.
 */
import { ToneChips as Tones } from '#ui/features/compose/entry.ts';
import type { Chat } from '../chat-part.ts';
import { useRewriting } from './use-rewriting.ts';
import type { WriteDraft } from './use-write-draft.ts';

/** Has the draft written anew in another tone. */
export function ToneChips({ chat, write }: { chat: Chat; write: WriteDraft }) {
  const { rewriteInTone } = useRewriting(chat, write);
  return <Tones selectedId={write.selection.voiceId} onSelect={rewriteInTone} />;
}
