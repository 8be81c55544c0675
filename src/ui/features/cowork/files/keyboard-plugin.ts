import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { useLexicalEditable } from '@lexical/react/useLexicalEditable';
import { useEffect } from 'react';

/** The buttons that begin and end the editing go with it: the text takes the keyboard. */
export function KeyboardPlugin({ hasSaveFailed }: { hasSaveFailed: boolean }) {
  const [editor] = useLexicalComposerContext();
  const isEditable = useLexicalEditable();
  // biome-ignore lint/correctness/useExhaustiveDependencies: who couldn't save goes on, too
  useEffect(() => {
    const text = editor.getRootElement();
    if (isEditable) text?.focus();
    else if (document.activeElement === document.body) text?.closest('section')?.focus();
  }, [editor, isEditable, hasSaveFailed]);
  return null;
}
