/*
 * Offers a menu that copies the draft as plain text or markdown, or saves it as a cloud document.
 * Plain text and documents are made from the HTML of the live editor, while the markdown copy and
 * the title come from the property. Each choice is logged first and then carried out, and a save
 * reports its progress and failure in a snackbar.
 */
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { getDraftTitle } from '#chat-model/markdown-draft.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import type { CloudDocumentKind } from '#services/cloud-docs/contract.ts';
import { useIsCompactWindow } from '#ui/design/breakpoints/window-size.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Upload } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { exportButtonClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { copyText } from '#ui/page/copy-text.ts';
import { toPlainMarkdown } from '../markdown/plain-markdown.ts';
import type { DraftButtonProps } from './copy-draft-button.tsx';
import { createCloudDoc } from './create-cloud-doc.ts';
import { toHtml } from './draft-copies.ts';
import { toPlainText } from './draft-text.ts';

const log = tagged('ExportDraft');
/** Milliseconds. */
const longestExportMs = 60_000;

/**
 * The type demands all three messages for each kind of document. The menu below lists its kinds
 * separately, so a new kind has to be added in both places.
 */
const destinations: Record<
  CloudDocumentKind,
  Record<'action' | 'progress' | 'failure', PlainMessageKey>
> = {
  scrivo: {
    action: 'compose_editor_export_action_save_scrivo',
    progress: 'compose_editor_export_progress_saving_scrivo',
    failure: 'compose_editor_export_error_saving_scrivo',
  },
  googledocs: {
    action: 'compose_editor_export_action_save_google_docs',
    progress: 'compose_editor_export_progress_saving_google_docs',
    failure: 'compose_editor_export_error_saving_google_docs',
  },
};

/** Makes a document of the draft, or copies it in another form. */
export function ExportDraftButton({
  markdown,
  disabled,
  logComposeEvent,
  assistRequestId,
}: DraftButtonProps & { disabled: boolean }) {
  const { t } = useTranslation();
  const [editor] = useLexicalComposerContext();
  const isCompact = useIsCompactWindow();

  // The event is logged before the copy and so says what was chosen, not that it worked.
  const copy = async (actionType: string, text: string) => {
    logComposeEvent(exportButtonClickEvent({ actionType, assistRequestId }));
    await copyText(text, t('compose_editor_export_copied_completion'));
  };

  // Catches its own errors, which is why the menu can call it without awaiting it. Making the HTML
  // and opening the address are inside the same try, so a failure there is reported like a refusal
  // by the cloud.
  const save = async (kind: CloudDocumentKind) => {
    const { progress, failure } = destinations[kind];
    logComposeEvent(exportButtonClickEvent({ actionType: kind, assistRequestId }));
    // Stays for up to 60 seconds, as the time a save takes isn't known beforehand; success hides
    // it earlier.
    showSnackbar({ title: t(progress), timeoutMs: longestExportMs });
    try {
      // A draft that yields an empty title gets the translated label for untitled ones.
      const title = getDraftTitle(markdown) || t('compose_session_untitled_label');
      const { url } = await createCloudDoc(kind, title, {
        import_format: { '.tag': 'html' },
        contents: toHtml(editor),
      });
      hideSnackbar();
      // A document without an address still counts as saved: the progress message goes, and
      // nothing opens.
      if (url) openExternalUrl(url);
    } catch (error) {
      log.errorRemoteNoPii('Failed to export a draft', kind, error);
      showSnackbar({ title: t(failure) });
    }
  };

  const label = t('compose_editor_export_action');
  // A draft of spaces and line breaks alone counts as empty.
  const isDisabled = disabled || !markdown.trim();
  const icon = <UIIcon src={Upload} size="small" />;
  return (
    <DropdownMenu
      anchor={
        isCompact ? (
          <IconButton variant="opacity" aria-label={label} disabled={isDisabled}>
            {icon}
          </IconButton>
        ) : (
          <Button variant="opacity" withIconStart={icon} disabled={isDisabled}>
            {label}
          </Button>
        )
      }
      config={{
        sections: [
          [
            {
              key: 'text',
              title: t('compose_editor_export_action_copy_text'),
              // Made at the click, not while rendering, so it holds what the editor shows at that
              // moment. It goes by way of HTML, where lists and tables are still elements.
              onClick: () => void copy('copy_text', toPlainText(toHtml(editor))),
            },
            {
              key: 'markdown',
              title: t('compose_editor_export_action_copy_markdown'),
              onClick: () => void copy('copy_markdown', toPlainMarkdown(markdown)),
            },
          ],
          (['scrivo', 'googledocs'] as const).map((kind) => ({
            key: kind,
            title: t(destinations[kind].action),
            onClick: () => void save(kind),
          })),
        ],
      }}
    />
  );
}
