import { stateByConversation } from '../state-by-conversation.ts';

/** What the user has written and not sent yet. */
export const unsentTextAtom = stateByConversation('');
