import { type ClipboardEvent, type DragEvent, useState } from 'react';

/** Files that are pasted into an element or dropped on it. Texts go where they would go anyway. */
export function useTakenFiles(take: (files: File[]) => void) {
  const [isOver, setIsOver] = useState(false);
  const takeFrom = (event: ClipboardEvent | DragEvent, { files, types }: DataTransfer) => {
    // Tables, for instance, are copied as a text and as a picture of it.
    if (files.length === 0 || types.includes('text/plain')) return;
    event.preventDefault();
    take([...files]);
  };
  return {
    'data-drop': isOver,
    onPaste: (event: ClipboardEvent) => takeFrom(event, event.clipboardData),
    onDragOver(event: DragEvent) {
      if (!event.dataTransfer.types.includes('Files')) return;
      event.preventDefault();
      setIsOver(true);
    },
    onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
      const isInside = relatedTarget instanceof Node && currentTarget.contains(relatedTarget);
      if (!isInside) setIsOver(false);
    },
    onDrop(event: DragEvent) {
      setIsOver(false);
      takeFrom(event, event.dataTransfer);
    },
  };
}
