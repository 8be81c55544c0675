import { atom, getDefaultStore } from 'jotai';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import { attachmentsToRepeat } from '#chat-model/repeated-attachments.ts';
import { ComposeFileDropOverlay } from '#ui/features/attachments/entry.ts';
import type { ChatPart } from '#ui/features/chat/entry.ts';
import { AddSourceButton } from './chat/add-source-button.tsx';
import { AttachedSources } from './chat/attached-sources.tsx';
import { sourcesOf } from './chat/conversation-sources.ts';
import { resolveSourceAttachments } from './contents/resolve-attachments.ts';
import { SaveSourcesFooter } from './stack/save-sources-footer.tsx';

const part: ChatPart = {
  attachments: {
    stateAtom(conversationId) {
      const { addedAtom, areLeavingAtom, uploads } = sourcesOf(conversationId);
      return atom((get) => ({
        // Those that hold for the whole chat are nothing to send by themselves.
        count: get(addedAtom).length,
        isReading: get(uploads.pendingAtom).length > 0 || get(areLeavingAtom),
      }));
    },
    List: AttachedSources,
    AddButton: AddSourceButton,
    DropOverlay: ComposeFileDropOverlay,
    addSources: (conversationId, sources, scope) => sourcesOf(conversationId).add(sources, scope),
    addFiles: (conversationId, files) => void sourcesOf(conversationId).uploads.add(files),
    async takeAlong({ conversationId, conversation }) {
      const { addedAtom, scopedAtom, areLeavingAtom, getExpected, remove } =
        sourcesOf(conversationId);
      const store = getDefaultStore();
      const count = store.get(addedAtom).length + store.get(scopedAtom).length;
      // Most messages take nothing along, and each change draws the composer anew.
      if (getExpected() || count > 0) store.set(areLeavingAtom, true);
      try {
        while (getExpected()) await getExpected();
        const added = store.get(addedAtom);
        const sources = [...added, ...store.get(scopedAtom)];
        const attachments = await resolveSourceAttachments(sources);
        return {
          attachments: [...attachments, ...attachmentsToRepeat(conversation?.messages ?? [])],
          onSent() {
            for (const source of added) remove(getChatSourceUuid(source) ?? '');
          },
        };
      } finally {
        store.set(areLeavingAtom, false);
      }
    },
  },
  belowAnswer: [{ id: 'save-sources', order: 10, Component: SaveSourcesFooter }],
};

export default part;
