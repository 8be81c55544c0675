import { atom, getDefaultStore } from 'jotai';
import { chatSourceToDocument, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { FileDropOverlay } from '#ui/features/attachments/entry.ts';
import type { ChatPart } from '#ui/features/chat/entry.ts';
import { AddSourceButton } from './chat/add-source-button.tsx';
import { AttachedSources } from './chat/attached-sources.tsx';
import { sourcesOf } from './chat/conversation-sources.ts';

const part: ChatPart = {
  attachments: {
    stateAtom(conversationId) {
      const { addedAtom, scopedAtom, uploads } = sourcesOf(conversationId);
      return atom((get) => ({
        count: get(addedAtom).length + get(scopedAtom).length,
        isReading: get(uploads.pendingAtom).length > 0,
      }));
    },
    List: AttachedSources,
    AddButton: AddSourceButton,
    DropOverlay: FileDropOverlay,
    addSources: (conversationId, sources, scope) => sourcesOf(conversationId).add(sources, scope),
    addFiles: (conversationId, files) => void sourcesOf(conversationId).uploads.add(files),
    async takeAlong({ conversationId }) {
      const { addedAtom, scopedAtom, remove } = sourcesOf(conversationId);
      const store = getDefaultStore();
      const added = store.get(addedAtom);
      return {
        attachments: [...store.get(scopedAtom), ...added].map(chatSourceToDocument),
        onSent() {
          for (const source of added) remove(getChatSourceUuid(source) ?? '');
        },
      };
    },
  },
};

export default part;
