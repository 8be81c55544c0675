/*
 * Shows a one-time hint at a trigger element about a section that follows a folder. The outer
 * component waits for the stored settings, because the inner one decides only once, in its first
 * effect, whether to open. Opening claims the module-wide shownFor, which keeps other hints
 * closed, and stores the dismissal straight away. The button that ends the sync closes the hint
 * only on success.
 */
import { type RefObject, useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { TooltipControl } from '#ui/design/tooltip/tooltip-control.tsx';
import { TooltipActions, TooltipText, TooltipTitle } from '#ui/design/tooltip/tooltip-parts.tsx';
import { setSetting, useSettings } from '#ui/page/settings/settings-store.ts';
import { type UnsyncRequest, useUnsyncSection } from './unsync-section.ts';

const hintId = 'folderSyncTooltip';

/** The section whose hint is open: one is enough. */
let shownFor: string | undefined;

export interface FolderSyncHintProps {
  triggerRef: RefObject<HTMLElement | null>;
  request: Omit<UnsyncRequest, 'caller'>;
  /** Whether the user may end what the hint tells of. */
  canEdit: boolean;
}

/** Tells once what a section does that follows a folder. */
export function FolderSyncHint(props: FolderSyncHintProps) {
  const { settings } = useSettings('dismissedTooltips');
  return settings ? <Hint {...props} seen={settings.dismissedTooltips ?? {}} /> : null;
}

function Hint({
  triggerRef,
  request,
  canEdit,
  seen,
}: FolderSyncHintProps & { seen: Readonly<Record<string, boolean>> }) {
  const { t } = useTranslation();
  const { sectionId = '' } = request;
  const [isOpen, setIsOpen] = useState(false);
  const { handleUnsync, isUnsyncing } = useUnsyncSection({
    ...request,
    caller: 'stopFolderSyncFromTooltip',
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: decided once, when the section comes.
  useEffect(() => {
    // With two synced sections drawn together, the first effect sets shownFor and opens its hint;
    // the second finds it set and returns without storing anything.
    if (seen[hintId] || shownFor !== undefined) return;
    shownFor = sectionId;
    setIsOpen(true);
    // The hint counts as seen as soon as it is there.
    void setSetting('dismissedTooltips', { ...seen, [hintId]: true });
    // Only the hint that made the claim registers this cleanup, so removing one that never opened
    // leaves another's claim alone.
    return () => {
      shownFor = undefined;
    };
  }, []);
  return (
    <TooltipControl
      open={isOpen}
      triggerRef={triggerRef}
      variant="rich"
      placement="bottom"
      maxWidth={260}
      isPortaled
      shouldDisablePointerEvents={false}
    >
      <TooltipTitle size="small">{t('folder_sync_tooltip_title')}</TooltipTitle>
      <TooltipText size="small">{t('folder_sync_tooltip_body')}</TooltipText>
      <TooltipActions>
        <Button
          variant="outline"
          disabled={isUnsyncing || !canEdit}
          onClick={async () => {
            // handleUnsync gives false after a failure or a refused call, and the hint then stays
            // open for another try.
            if (await handleUnsync()) setIsOpen(false);
          }}
        >
          {t('folder_sync_tooltip_unsync')}
        </Button>
        <Button variant="primary" onClick={() => setIsOpen(false)}>
          {t('acknowledge_button_cta')}
        </Button>
      </TooltipActions>
    </TooltipControl>
  );
}
