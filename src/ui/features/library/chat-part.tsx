/*
 * Adds the library button to the input controls of the chat.
 */
import type { ChatPart } from '#ui/features/chat/entry.ts';
import { LibraryButton } from './chat/library-button.tsx';

const part: ChatPart = {
  inputControls: [{ id: 'library', order: 40, Component: LibraryButton }],
};

export default part;
