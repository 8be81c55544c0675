/*
 * Lists the documents attached to an agent and lets the user remove one or pick more in a dialog.
 * Removing and adding both go through the one `change` function of `useChangeKnowledge`, so they
 * share a pending flag that disables the buttons while a request is out. The rows are drawn from
 * props and not from local state: after a success the agent's query is invalidated, and the new
 * list has to come in from the parent.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useSetAtom } from 'jotai';
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AgentAttachment, AttachmentChanges } from '#services/agentic-apps/contract.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { DocumentIcon } from '#ui/features/answers/entry.ts';
import { ChatSourcesModal, usePromptSources } from '#ui/features/sources/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import {
  keepFilesInCloud,
  takeKnowledge,
  unreadableKnowledgeAtom,
} from '../model/agent-knowledge.ts';
import { agenticAppKey } from '../model/agent-queries.ts';
import * as styles from './builder-details.css.ts';

const log = tagged('agent-builder');

export interface KnowledgeSectionProps {
  appId: string;
  attachments: readonly AgentAttachment[];
}

/** The documents that an agent knows. */
export function KnowledgeSection({ appId, attachments }: KnowledgeSectionProps) {
  const { t } = useTranslation();
  const { change, isPending } = useChangeKnowledge(appId);
  const addSources = useAddSources(appId, change);
  return (
    <section className={styles.section} aria-label={t('apps_v3_instructions_sources_header')}>
      <header className={styles.label}>
        <h3 className={styles.name}>
          {t('apps_v3_instructions_sources_header')}
          {attachments.length > 0 && <span className={styles.count}>{attachments.length}</span>}
        </h3>
      </header>
      <div className={styles.sheet}>
        {attachments.map(({ attachmentId, document }) => {
          // `||` also passes over empty strings, so a document with an empty title shows its URL,
          // and one without either shows the generic label.
          const title = document.title || document.url || t('apps_v3_source');
          return (
            <div key={attachmentId} className={styles.source}>
              <DocumentIcon document={document} size={18} />
              <span className={styles.sourceTitle}>{title}</span>
              <span className={styles.sourcePlace}>{document.connectorInfo?.displayName}</span>
              <IconButton
                variant="borderless"
                size="small"
                disabled={isPending}
                aria-label={`${t('compose_source_row_remove_button_label')}: ${title}`}
                onClick={() => void change({ attachmentsToRemove: [attachmentId] })}
              >
                <UIIcon src={Close} />
              </IconButton>
            </div>
          );
        })}
        <StylelessButton className={styles.addSource} disabled={isPending} onClick={addSources}>
          <UIIcon src={Plus} width={18} height={18} />
          {t('apps_v3_instructions_sources_button_label')}
        </StylelessButton>
      </div>
    </section>
  );
}

/**
 * Resolves to whether the request went through. It doesn't reject when the request fails, so
 * callers may drop the promise with `void`.
 */
type ChangeKnowledge = (changes: AttachmentChanges) => Promise<boolean>;

/** Opens the dialog in which documents are chosen; they are added when it closes. */
function useAddSources(appId: string, change: ChangeKnowledge): () => void {
  // For the agent `radar` this gives `knowledge-radar`. The prefix keeps what is chosen here apart
  // from the sources of the preview, which uses `preview-radar`.
  const conversationId = `knowledge-${appId}`;
  // The arrow hands on the call's result, so a function returned by it is run by React as the
  // cleanup when the agent changes or the section goes away.
  useEffect(() => keepFilesInCloud(conversationId, appId), [conversationId, appId]);
  const { takeAlong } = usePromptSources(conversationId);
  const { logComposeEvent } = useComposeAnalyticsContext({ appId });
  const setUnreadable = useSetAtom(unreadableKnowledgeAtom(appId));
  const add = async () => {
    // `onSent` waits for the outcome: after a failed change it isn't called. The unreadable files
    // are set before the request, so they are shown whether or not it succeeds.
    const { attachments, unreadable, onSent } = await takeKnowledge(conversationId, takeAlong);
    setUnreadable(unreadable);
    if (await change({ attachmentsToAdd: attachments })) onSent();
  };
  return () =>
    showModal(
      <ChatSourcesModal
        conversationId={conversationId}
        logComposeEvent={logComposeEvent}
        onClose={() => void add()}
      />,
    );
}

/** A failure is told, and everything stays as it was. */
function useChangeKnowledge(appId: string): { change: ChangeKnowledge; isPending: boolean } {
  const { t } = useTranslation();
  const client = useQueryClient();
  const { mutateAsync, isPending } = useMutation({
    mutationFn: (changes: AttachmentChanges) =>
      getp('agentic-apps').updateAppAttachment(appId, changes),
    // Returning the promise makes `mutateAsync` wait for the refetch of active queries, so
    // `isPending` stays true until then and the buttons don't come back over an old list.
    onSuccess: () => client.invalidateQueries({ queryKey: agenticAppKey(appId) }),
  });
  return {
    isPending,
    async change(changes) {
      try {
        // Single documents can be refused although the request succeeds. They are named in the
        // snackbar, as in `Plan, Budget`, and the result is still true; with none refused the
        // joined string is empty and nothing is shown.
        const { erroredDocuments } = await mutateAsync(changes);
        const names = erroredDocuments.map(({ title, url }) => title || url).join(', ');
        if (names) showSnackbar({ title: `${t('apps_v3_add_sources_error')} ${names}` });
        return true;
      } catch (error) {
        log.errorLocal("An agent's documents could not be changed", error);
        showSnackbar({ title: t('apps_v3_add_sources_error') });
        return false;
      }
    },
  };
}
