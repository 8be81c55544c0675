import { type DragEvent, useEffect, useRef } from 'react';
import { isTextField } from '#ui/design/element/is-text-field.ts';
import { addressesToItems } from '../content/content-item.ts';
import { expandDroppedFolders, looseFiles } from '../files/dropped-files.ts';
import { usePastedPictures } from '../files/pasted-pictures.ts';
import type { AddDialogs } from './use-add-dialogs.tsx';

/** Milliseconds in which only one paste counts. */
const pasteGapMs = 2000;

export interface PageFileHandlers {
  onDragOver?: (event: DragEvent) => void;
  onDrop?: (event: DragEvent) => void;
}

/** For the element of a stack's page: files and links that are dropped anywhere on it go into the stack. */
export function useStackPageFileDrop(
  { addContent, addLink }: AddDialogs,
  mayEdit: boolean,
): PageFileHandlers {
  if (!mayEdit) return {};
  const hasFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files');
  return {
    onDragOver(event) {
      if (!(hasFiles(event) || hasLinks(event)) || event.defaultPrevented) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = 'copy';
    },
    onDrop(event) {
      // Somebody further inside may have taken them, such as the chat.
      if (!(hasFiles(event) || hasLinks(event)) || event.defaultPrevented) return;
      // Or the link would be opened here.
      event.preventDefault();
      if (hasFiles(event)) {
        addContent({ files: expandDroppedFolders(event.dataTransfer) });
        return;
      }
      const lines = event.dataTransfer.getData('text/uri-list').split(/\r?\n/);
      const links = addressesToItems(lines.filter((line) => !line.startsWith('#')).join(' '));
      if (links.length > 0) addLink({ initialUrl: links.map(({ url }) => url).join(' ') });
    },
  };
}

/**
 * What the pages themselves let people drag, such as the links of the stack, has its own places. In a field a
 * link is a text.
 */
function hasLinks({ dataTransfer: { types }, target }: DragEvent): boolean {
  const isOurs = types.includes('application/vnd.pdnd');
  return types.includes('text/uri-list') && !isOurs && !isTextField(target);
}

/** Pictures and links that are pasted while a stack's page is open go into the stack. */
export function useStackPagePaste({ addContent, addLink }: AddDialogs, mayEdit: boolean): void {
  const readPictures = usePastedPictures();
  const lastPaste = useRef(Number.NEGATIVE_INFINITY);
  useEffect(() => {
    if (!mayEdit) return;
    const paste = (event: ClipboardEvent) => {
      const { clipboardData: data, target, timeStamp } = event;
      // An open dialog has the keyboard for itself.
      if (!data || event.defaultPrevented || document.querySelector('[aria-modal=true]')) return;
      const pictures = readPictures(data);
      const isTyping = target !== null && isTextField(target);
      const links = isTyping ? [] : addressesToItems(data.getData('text/plain'));
      if (pictures.length === 0 && links.length === 0) return;
      // Or the link would be pasted once more, into the field of the dialog.
      event.preventDefault();
      if (timeStamp - lastPaste.current < pasteGapMs) return;
      lastPaste.current = timeStamp;
      if (pictures.length > 0) addContent({ files: looseFiles(pictures) });
      else addLink({ initialUrl: links.map(({ url }) => url).join(' ') });
    };
    document.addEventListener('paste', paste);
    return () => document.removeEventListener('paste', paste);
  }, [addContent, addLink, mayEdit, readPictures]);
}
