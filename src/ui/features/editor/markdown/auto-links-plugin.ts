import { registerAutoLink } from '@lexical/link';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { useEffect } from 'react';
import { linkMatchers } from './auto-links.ts';

/** What may stand beside an address in a sentence. The library knows only commas and full stops. */
const separatorRegex = /[\s.,;:!?()[\]{}"'“”„‘’«»…–—]/;

/** Makes links of addresses, as they are written or read. */
export function AutoLinksPlugin() {
  const [editor] = useLexicalComposerContext();
  useEffect(
    () =>
      registerAutoLink(editor, {
        matchers: linkMatchers,
        changeHandlers: [],
        excludeParents: [],
        separatorRegex,
      }),
    [editor],
  );
  return null;
}
