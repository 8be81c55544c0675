import { type ReactNode, useRef } from 'react';
import { acceptedAttachmentTypes } from '#chat-model/attachment-rules.ts';
import { useAttachmentSwitches } from '../switches.ts';

/** Opens the system's file chooser with the kinds that can be attached. The element has to be drawn. */
export function useFileChooser(onFiles: (files: File[]) => void): {
  chooseFiles: () => void;
  fileInput: ReactNode;
} {
  const inputRef = useRef<HTMLInputElement>(null);
  const switches = useAttachmentSwitches();
  return {
    chooseFiles: () => inputRef.current?.click(),
    fileInput: (
      // biome-ignore lint/correctness/noRestrictedElements: it is never seen, only opens the file chooser.
      <input
        ref={inputRef}
        hidden
        multiple
        type="file"
        accept={acceptedAttachmentTypes(switches).join(',')}
        onChange={({ target }) => {
          const files = [...(target.files ?? [])];
          // The same file can be chosen again.
          target.value = '';
          if (files.length > 0) onFiles(files);
        }}
      />
    ),
  };
}
