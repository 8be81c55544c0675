import type { ChatPart } from '#ui/features/chat/entry.ts';
import { LibraryButton } from './chat/library-button.tsx';
import { addChoice } from './chat/library-choice.ts';

const part: ChatPart = {
  inputControls: [{ id: 'library', order: 40, Component: LibraryButton }],
  completeMessage: (_chat, request) => addChoice(request),
};

export default part;
