/*
 * Connects the start page's omnibox with the sources and uploads that are kept under one fixed
 * conversation id. StartAttachments draws them and reports each change upward through onChange,
 * while attachFiles and forgetAttachments work on the same id from outside the component. They can
 * therefore be called whether or not the component is mounted.
 */
import { getDefaultStore, useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useImageSimilarityRow } from '#ui/features/image-search/entry.ts';
import type { Omnibox, OmniboxAttachments } from '#ui/features/omnibox/entry.ts';
import { AddSourceButton, AttachedSources, sourcesOf } from '#ui/features/sources/entry.ts';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import * as styles from './start-omnibox.css.ts';

/** In place of a conversation, which there isn't yet. */
const conversationId = 'start-page';

export interface StartAttachmentsProps {
  omnibox: Omnibox;
  isDisabled: boolean;
  onChange: (attachments: OmniboxAttachments) => void;
}

/** What goes along with the question, and the button that adds to it. */
export function StartAttachments({
  omnibox: { inputRef },
  isDisabled,
  onChange,
}: StartAttachmentsProps) {
  const { addedAtom, uploads } = sourcesOf(conversationId);
  const sources = useAtomValue(addedAtom);
  const pendingUploads = useAtomValue(uploads.pendingAtom);
  const createResult = useImageSimilarityRow({ sources, pendingUploads });
  const isReading = pendingUploads.length > 0;
  // The parent holds the result, so it is told in an effect and not during render. onChange has to
  // keep its identity between renders, or this would run after each one.
  useEffect(
    () => onChange({ sources, isReading, createResult }),
    [sources, isReading, createResult, onChange],
  );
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
      <AddSourceButton chat={chat} isDisabled={isDisabled} />
    </ComposeAnalyticsContextProvider>
  );
}

/** Attachments have gone along with a question, or the user has left the page. */
export function forgetAttachments(): void {
  // Pending uploads are cancelled as well as added sources removed, as the two are held
  // separately. The default store is read directly because no hook can be used here.
  const { addedAtom, uploads, remove } = sourcesOf(conversationId);
  uploads.cancelAll();
  for (const source of getDefaultStore().get(addedAtom)) remove(getChatSourceUuid(source) ?? '');
}

/** With the next question. */
export function attachFiles(files: readonly File[]): void {
  void sourcesOf(conversationId).uploads.add(files);
}
