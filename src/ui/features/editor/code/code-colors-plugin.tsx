import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { useLayoutEffect } from 'react';
import { registerCodeColors } from './color-code.ts';

export function CodeColorsPlugin() {
  const [editor] = useLexicalComposerContext();
  // Before the first text comes, which would have to be gone through again.
  useLayoutEffect(() => registerCodeColors(editor), [editor]);
  return null;
}
