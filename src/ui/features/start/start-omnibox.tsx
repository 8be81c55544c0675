import { getDefaultStore, useAtomValue } from 'jotai';
import { useEffect, useMemo, useState } from 'react';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import { StartChips } from '#ui/features/chips/entry.ts';
import { OmniboxDictation } from '#ui/features/dictation/entry.ts';
import { useAttachedImage } from '#ui/features/image-search/entry.ts';
import { type Omnibox, PageOmnibox } from '#ui/features/omnibox/entry.ts';
import { ChatControls } from '#ui/features/pickers/entry.ts';
import { AddSourceButton, AttachedSources, sourcesOf } from '#ui/features/sources/entry.ts';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import * as styles from './start-omnibox.css.ts';

/** In place of a conversation, which there isn't yet. */
const conversationId = 'start-page';

/** The omnibox with all that a question can begin with. */
export function StartOmnibox() {
  const [isDictating, setIsDictating] = useState(false);
  const [isTypeaheadOpen, setIsTypeaheadOpen] = useState(false);
  const { addedAtom, uploads } = sourcesOf(conversationId);
  const sources = useAtomValue(addedAtom);
  const pendingUploads = useAtomValue(uploads.pendingAtom);
  const createResult = useAttachedImage({ sources, pendingUploads });
  const isReading = pendingUploads.length > 0;
  const attachments = useMemo(
    () => ({ sources, isReading, createResult }),
    [sources, isReading, createResult],
  );
  // They have gone along with the question, or it was given up.
  useEffect(() => forgetSources, []);
  return (
    <>
      <PageOmnibox
        attachments={attachments}
        isDictating={isDictating}
        onOpenChange={setIsTypeaheadOpen}
        controls={(omnibox) => !isDictating && <Controls omnibox={omnibox} />}
        microphone={(omnibox) => (
          <OmniboxDictation omnibox={omnibox} onActiveChange={setIsDictating} />
        )}
      />
      <StartChips isTypeaheadOpen={isTypeaheadOpen} />
    </>
  );
}

function Controls({ omnibox }: { omnibox: Omnibox }) {
  const { inputRef } = omnibox;
  const chat = {
    conversationId,
    conversation: undefined,
    focusInput: () => inputRef.current?.focus(),
  };
  return (
    <ComposeAnalyticsContextProvider>
      <div className={styles.attached}>
        <AttachedSources chat={chat} />
      </div>
      <AddSourceButton chat={chat} isDisabled={false} />
      <ChatControls actionSurfaceComponent="omnibox" />
    </ComposeAnalyticsContextProvider>
  );
}

function forgetSources(): void {
  const { addedAtom, uploads, remove } = sourcesOf(conversationId);
  uploads.cancelAll();
  for (const source of getDefaultStore().get(addedAtom)) remove(getChatSourceUuid(source) ?? '');
}
