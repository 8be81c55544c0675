/*
 * Draws the folder button beside a section's title, with a menu to open the source folder or to
 * end the sync. FolderSyncMenu lets only sections with an enabled sync through, so the hooks of
 * SyncedSection run for those alone. The menu and the hint each run their own useUnsyncSection on
 * the same request, and success in either ends in optimisticallyUnsyncSection for this section.
 */
import { FolderSync as FolderSyncIcon } from 'lucide-react';
import { useRef } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { canEditStack } from '#stack-model/stack.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useCurrentStack, useLegacySectionMutations } from '#ui/features/stacks/entry.ts';
import { FolderSyncHint } from './folder-sync-hint.tsx';
import { useUnsyncSection } from './unsync-section.ts';
import { isSyncedSection } from './use-synced-section-guard.ts';

const FolderSync = createGlyph(FolderSyncIcon);

/**
 * Beside the title of a section that follows a folder: the folder, and a way to end that. Nothing for
 * other sections.
 */
export function FolderSyncMenu({ section }: { section: StackSection }) {
  return isSyncedSection(section) ? <SyncedSection section={section} /> : null;
}
FolderSyncMenu.displayName = 'FolderSyncMenu';

function SyncedSection({ section }: { section: StackSection }) {
  const { t } = useTranslation();
  // Filled by the trigger button's ref below and handed to FolderSyncHint, which is placed at that
  // button.
  const triggerRef = useRef<HTMLElement>(null);
  const stack = useCurrentStack();
  const sharingId = stack?.sharing_id;
  const canEdit = canEditStack(stack);
  const { optimisticallyUnsyncSection } = useLegacySectionMutations();
  const { id: sectionId = '' } = section;
  const folderUrl = section.section_folder_sync_data?.sync_folder_url;
  // Common to the menu and the hint; each adds its own caller, so a logged failure tells where the
  // user asked.
  const request = {
    sharingId,
    sectionId,
    // Runs only after stopSectionFolderSync has resolved, so a failed request leaves the local
    // section as it was.
    onSuccess: () => optimisticallyUnsyncSection(sectionId),
  };
  const { handleUnsync, isUnsyncing } = useUnsyncSection({
    ...request,
    caller: 'stopFolderSyncFromContextMenu',
  });
  // The menu items carry functions as their values, and onSelection calls the chosen one. Its
  // result is dropped, which suits handleUnsync because it reports a failed request itself.
  return (
    <>
      <Menu.Wrapper<() => unknown> onSelection={(choose) => void choose()}>
        {({ getTriggerProps, getContentProps }) => {
          // Both the menu and the hint need the element, so the menu's ref is taken out of the
          // props here and called from a combined one.
          const { ref, ...trigger } = getTriggerProps();
          return (
            <>
              <Tooltip title={t('folder_sync_tooltip_synced_section')}>
                <IconButton
                  variant="borderless"
                  size="small"
                  data-testid="folder-sync-menu-trigger"
                  aria-label={t('folder_sync_tooltip_synced_section')}
                  {...trigger}
                  ref={(element) => {
                    // React also calls this with null when the button goes away, and both holders
                    // are told.
                    triggerRef.current = element;
                    ref(element);
                  }}
                >
                  <UIIcon src={FolderSync} size="small" />
                </IconButton>
              </Tooltip>
              <Menu.Content {...getContentProps()} placement="bottom-start" minWidth={240}>
                <Menu.Segment>
                  <Menu.Row interactive={false}>
                    <Text size="small" color="subtle">
                      {t('folder_sync_unsync_context_menu_note')}
                    </Text>
                  </Menu.Row>
                </Menu.Segment>
                <Menu.Segment>
                  {isWebAddress(folderUrl) && (
                    <Menu.ActionItem
                      value={() => openExternalUrl(folderUrl)}
                      withLeftAccessory={<UIIcon src={Folder} size="small" />}
                    >
                      {t('folder_sync_view_source_folder')}
                    </Menu.ActionItem>
                  )}
                  <Menu.ActionItem
                    value={handleUnsync}
                    tone="destructive"
                    disabled={isUnsyncing || !canEdit || !sharingId || !sectionId}
                    withLeftAccessory={<UIIcon src={FolderSync} size="small" />}
                  >
                    {t('folder_sync_unsync_section')}
                  </Menu.ActionItem>
                </Menu.Segment>
              </Menu.Content>
            </>
          );
        }}
      </Menu.Wrapper>
      <FolderSyncHint triggerRef={triggerRef} request={request} canEdit={canEdit} />
    </>
  );
}

/**
 * Decides whether the menu offers the source folder: only http and https pass. An https address
 * parses to the protocol 'https:' and matches, while an ftp one gives 'ftp:' and does not.
 * URL.parse returns null for a text it cannot parse instead of throwing, which also ends as false.
 * The type predicate lets the caller use folderUrl as a string.
 */
function isWebAddress(address: string | undefined): address is string {
  return /^https?:$/.test(URL.parse(address ?? '')?.protocol ?? '');
}
