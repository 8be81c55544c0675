/*
 * Puts the draft on the clipboard in two forms at once: markdown made from the property, and HTML
 * made from the editor's current elements. The button has to stand below the editor's provider,
 * and it shows success only after the copy is known to have worked.
 */
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { Check } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Copy } from '#ui/design/icons/glyphs.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { formatButtonClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { hasCopied } from '#ui/page/copy-text.ts';
import { useFlash } from '#ui/page/use-flash.ts';
import { toPlainMarkdown } from '../markdown/plain-markdown.ts';
import { ToolbarButton } from '../toolbars/toolbar-button.tsx';
import { toHtml } from './draft-copies.ts';

/**
 * Shared with the export button, which adds a flag of its own.
 */
export interface DraftButtonProps {
  markdown: string;
  logComposeEvent: LogComposeEvent;
  assistRequestId: string | undefined;
}

const Done = createGlyph(Check);

/** Copies the draft: with its formats for those who know them, as markdown for all others. */
export function CopyDraftButton({ markdown, logComposeEvent, assistRequestId }: DraftButtonProps) {
  const { t } = useTranslation();
  const [editor] = useLexicalComposerContext();
  const [isCopied, noteCopy] = useFlash();
  return (
    <ToolbarButton
      size="medium"
      glyph={isCopied ? Done : Copy}
      label={t(isCopied ? 'compose_editor_export_copied_completion' : 'copy')}
      disabled={!markdown.trim()}
      onClick={async () => {
        // Logged before the copy, so it counts clicks and not successes.
        logComposeEvent(formatButtonClickEvent({ actionType: 'copy', assistRequestId }));
        const { copyToClipboard } = getp('platform-actions');
        // Nothing is awaited before this call, so it still runs within the click, which browsers
        // can demand for writing to the clipboard.
        const copying = copyToClipboard(toPlainMarkdown(markdown), toHtml(editor));
        // After a failed copy the icon and label stay as they were.
        if (!(await hasCopied(copying))) return;
        noteCopy();
        announce(t('compose_editor_export_copied_completion'));
      }}
    />
  );
}
