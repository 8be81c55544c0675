/*
 * Plugs the sources into the chat: the list of attached ones, the button that adds more, the
 * overlay for dropped files and a footer below answers. The functions take a conversation's id and
 * look up its sources at each call, so this object holds no state of its own.
 */
import { ComposeFileDropOverlay } from '#ui/features/attachments/entry.ts';
import type { ChatPart } from '#ui/features/chat/entry.ts';
import { AddSourceButton } from './chat/add-source-button.tsx';
import { AttachedSources } from './chat/attached-sources.tsx';
import { sourcesOf } from './chat/conversation-sources.ts';
import { promptSourcesAtom, takeSourcesAlong } from './chat/take-sources-along.ts';
import { SaveSourcesFooter } from './stack/save-sources-footer.tsx';

const part: ChatPart = {
  attachments: {
    stateAtom: promptSourcesAtom,
    List: AttachedSources,
    AddButton: AddSourceButton,
    DropOverlay: ComposeFileDropOverlay,
    addSources: (conversationId, sources, scope) => sourcesOf(conversationId).add(sources, scope),
    takeUnsent: (conversationId) => sourcesOf(conversationId).takeUnsent(),
    // The upload isn't awaited: the caller gets nothing back.
    addFiles: (conversationId, files) => void sourcesOf(conversationId).uploads.add(files),
    takeAlong: ({ conversationId, conversation }) =>
      takeSourcesAlong(conversationId, conversation?.messages ?? []),
  },
  belowAnswer: [{ id: 'save-sources', order: 10, Component: SaveSourcesFooter }],
};

export default part;
