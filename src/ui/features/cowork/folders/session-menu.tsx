/*
 * Renders the menu of the open session, and nothing when there is none. The session, the name of
 * its folder and the actions all come from `useOpenSession`, so the component takes no props and
 * keeps no state. The first segment has the version history and the optional rows; the second has
 * a submenu to open or browse the folder and another with its activity. Both submenus work on the
 * same root directory and hand what is chosen in them back to the open session.
 */
import { Activity as ActivityIcon, ShieldCheck } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Clock, External, Folder, History, More } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { CoworkActivityFeed } from '../activity/cowork-activity-feed.tsx';
import { tool } from '../page/cowork-page.css.ts';
import { useOpenSession } from '../page/open-session.ts';
import { FolderBrowser } from './folder-browser.tsx';
import * as styles from './session-menu.css.ts';

/**
 * Both glyphs are made once at module level; made during a render, they would be new component
 * types each time and be mounted afresh.
 */
const Activity = createGlyph(ActivityIcon);
const Permissions = createGlyph(ShieldCheck);

/** What can be done with the open session, of which `useOpenSession` tells. */
export function SessionMenu() {
  const { t } = useTranslation();
  const openSession = useOpenSession();
  // Stands after the hooks, which React needs called in the same order on every render, with or
  // without a session.
  if (!openSession) return null;
  // The last two are actions that may be absent. Each serves as its own condition: the row is
  // there when the function is, and calls it on a click.
  const { session, folderName, showPermissions, showSchedules } = openSession;
  // The path is what the file browser and the activity feed read by, while `folderName` is just
  // the label of the submenu.
  const { rootDirectory } = session;
  // The wrapper hands out the props that tie the button to the content. On the button they are
  // spread last and win over those of the same name before them; on the content they come first,
  // so the placement and width given here hold.
  return (
    <Menu.Wrapper closeOnBlur shouldPropagateClickOutsideMouseEvents>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Tooltip title={t('cowork_session_more_options_tooltip')} placement="bottom">
            <IconButton
              variant="borderless"
              iconSize={18}
              aria-label={t('cowork_session_more_options_aria')}
              className={tool}
              {...getTriggerProps()}
            >
              <UIIcon src={More} />
            </IconButton>
          </Tooltip>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={260}>
            <Menu.Segment>
              <Menu.ActionItem
                withLeftAccessory={<UIIcon src={History} size="small" />}
                onClick={openSession.toggleVersionHistory}
              >
                {t('cowork_version_history_label')}
              </Menu.ActionItem>
              {showPermissions && (
                <Menu.ActionItem
                  withLeftAccessory={<UIIcon src={Permissions} size="small" />}
                  onClick={showPermissions}
                >
                  {t('cowork_header_menu_permissions')}
                </Menu.ActionItem>
              )}
              {showSchedules && (
                <Menu.ActionItem
                  withLeftAccessory={<UIIcon src={Clock} size="small" />}
                  onClick={showSchedules}
                >
                  {t('cowork_header_menu_schedules')}
                </Menu.ActionItem>
              )}
            </Menu.Segment>
            <Menu.Segment>
              <Menu.Submenu
                withLeftAccessory={<UIIcon src={Folder} size="small" />}
                withTriggerContent={
                  <>
                    <span className={styles.name}>{folderName}</span>
                    <Menu.RowSubtitle>{t('cowork_header_menu_session_folder')}</Menu.RowSubtitle>
                  </>
                }
              >
                <Menu.Segment>
                  <Menu.ActionItem
                    withLeftAccessory={<UIIcon src={External} size="small" />}
                    onClick={openSession.openFolder}
                  >
                    {t('cowork_header_menu_open_folder')}
                  </Menu.ActionItem>
                </Menu.Segment>
                <FolderBrowser directory={rootDirectory} onSelect={openSession.openFile} />
              </Menu.Submenu>
              <Menu.Submenu
                withLeftAccessory={<UIIcon src={Activity} size="small" />}
                withTriggerContent={t('cowork_header_menu_folder_activities')}
              >
                <CoworkActivityFeed
                  rootDirectory={rootDirectory}
                  onSelect={openSession.openActivity}
                />
              </Menu.Submenu>
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
