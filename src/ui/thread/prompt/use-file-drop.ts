import { type ClipboardEvent, type DragEvent, useState } from 'react';
import type { PromptAttachments } from './prompt-attachments.ts';

interface FileDrop {
  /** For the element that takes the files. */
  handlers: {
    onDragOver?: (event: DragEvent<HTMLElement>) => void;
    onDragLeave?: (event: DragEvent<HTMLElement>) => void;
    onDrop?: (event: DragEvent<HTMLElement>) => void;
    onPaste?: (event: ClipboardEvent<HTMLElement>) => void;
  };
  /** Files are above the element. */
  isOver: boolean;
}

/** Files that are dropped on a conversation or pasted into it go with the next message. */
export function useFileDrop(
  attachments: Pick<PromptAttachments, 'addFiles'> | undefined,
  onTaken: () => void,
): FileDrop {
  const [isOver, setIsOver] = useState(false);
  const addFiles = attachments?.addFiles;
  if (!addFiles) return { handlers: {}, isOver: false };

  const take = (event: DragEvent | ClipboardEvent, { files }: DataTransfer) => {
    if (files.length === 0) return;
    event.preventDefault();
    addFiles([...files]);
    onTaken();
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
    isOver,
  };
}

/** Office programs copy a picture of the text or the table along, which nobody means. */
function isTextWithPicture({ types }: DataTransfer): boolean {
  return types.includes('text/plain') && types.includes('text/html');
}
