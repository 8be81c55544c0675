import { LinkNode, registerAutoLink } from '@lexical/link';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { mergeRegister } from '@lexical/utils';
import { useEffect } from 'react';
import { linkMatchers } from './auto-links.ts';

/** What may stand beside an address in a sentence. The library knows only commas and full stops. */
const separatorRegex = /[\s.,;:!?()[\]{}"'“”„‘’«»…–—]/;

/** Makes links of addresses, as they are written or read. */
export function AutoLinksPlugin() {
  const [editor] = useLexicalComposerContext();
  useEffect(
    () =>
      mergeRegister(
        registerAutoLink(editor, {
          matchers: linkMatchers,
          changeHandlers: [],
          excludeParents: [],
          separatorRegex,
        }),
        // Without it, the address would be one of our own pages.
        editor.registerNodeTransform(LinkNode, (link) => {
          if (/^www\./i.test(link.getURL())) link.setURL(`https://${link.getURL()}`);
        }),
      ),
    [editor],
  );
  return null;
}
