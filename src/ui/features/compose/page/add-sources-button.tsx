/*
 * Shows a button beside the prompt that opens the dialog for a session's sources. The list itself
 * belongs to the parent: the dialog and the uploads both report new sources through `onAdd`, and
 * removals go back through `onRemove`. The only state kept here is whether the dialog is open.
 */
import { useState } from 'react';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useAttachmentUploads } from '#ui/features/attachments/entry.ts';
import { AddSourcesModal } from '#ui/features/sources/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useFocusPrompt } from '#ui/thread/thread-handle.ts';

interface AddSourcesButtonProps {
  sessionId: string;
  sources: readonly ChatSource[];
  onAdd: (source: ChatSource) => void;
  onRemove: (uuid: string) => void;
}

/** What the assistant is to read for the draft. */
export function AddSourcesButton({ sessionId, sources, onAdd, onRemove }: AddSourcesButtonProps) {
  const { t } = useTranslation();
  // The dialog is mounted only while this is true, so whatever state it holds itself begins anew
  // at each opening.
  const [isOpen, setIsOpen] = useState(false);
  const focusPrompt = useFocusPrompt();
  // Called here and not inside the dialog, so the state of this hook outlives the closing of the
  // dialog. `getSources` gives the list of the latest render that the hook was handed.
  const uploads = useAttachmentUploads({ addSource: onAdd, getSources: () => sources });
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_source_modal',
    currentSessionID: sessionId,
  });
  return (
    <>
      <Tooltip title={t('compose_sources_header')}>
        <IconButton
          variant="borderless"
          iconSize={18}
          aria-label={t('compose_sources_header')}
          onClick={() => {
            // The dialog gives the keyboard back to whoever had it: the user goes on with the question.
            focusPrompt();
            setIsOpen(true);
          }}
        >
          <UIIcon src={Plus} />
        </IconButton>
      </Tooltip>
      {isOpen && (
        <AddSourcesModal
          sources={sources}
          onAdd={onAdd}
          onRemove={onRemove}
          uploads={uploads}
          logComposeEvent={logComposeEvent}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  );
}
