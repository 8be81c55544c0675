import { type ClipboardEvent, type DragEvent, type ReactNode, useState } from 'react';
import { chatAttachments } from '../assistant/chat-parts.ts';
import type { Chat } from '../chat-part.ts';

interface FileDrop {
  /** For the element that takes the files. */
  handlers: {
    onDragOver?: (event: DragEvent<HTMLElement>) => void;
    onDragLeave?: (event: DragEvent<HTMLElement>) => void;
    onDrop?: (event: DragEvent<HTMLElement>) => void;
    onPaste?: (event: ClipboardEvent<HTMLElement>) => void;
  };
  /** Says what will happen while files are above the chat. */
  overlay: ReactNode;
}

/** Files that are dropped on a chat or pasted into it go with the next message. */
export function useFileDrop(chat: Chat): FileDrop {
  const [isOver, setIsOver] = useState(false);
  if (!chatAttachments) return { handlers: {}, overlay: undefined };
  const { DropOverlay, addFiles } = chatAttachments;

  const take = (event: DragEvent | ClipboardEvent, { files }: DataTransfer) => {
    if (files.length === 0) return;
    event.preventDefault();
    addFiles(chat.conversationId, [...files]);
    chat.focusInput();
  };
  return {
    handlers: {
      onDragOver(event) {
        // Text that is dragged belongs to the field.
        if (!event.dataTransfer.types.includes('Files')) return;
        event.preventDefault();
        setIsOver(true);
      },
      onDragLeave({ currentTarget, relatedTarget }) {
        if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) {
          setIsOver(false);
        }
      },
      onDrop(event) {
        setIsOver(false);
        take(event, event.dataTransfer);
      },
      onPaste(event) {
        if (!isTextWithPicture(event.clipboardData)) take(event, event.clipboardData);
      },
    },
    overlay: isOver && DropOverlay && <DropOverlay chat={chat} />,
  };
}

/** Office programs copy a picture of the text or the table along, which nobody means. */
function isTextWithPicture({ types }: DataTransfer): boolean {
  return types.includes('text/plain') && types.includes('text/html');
}
