import type { LargePicture } from '#ui/features/answers/entry.ts';
import { stateByConversation } from '#ui/thread/state-by-conversation.ts';

/** The picture of an answer that is shown large beside its conversation. */
export const largePictureAtom = stateByConversation<LargePicture | undefined>(undefined);
