import { useQuery } from '@tanstack/react-query';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Lock, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import {
  systemFolderPaths,
  useAddFolder,
  useToggleSystemFolder,
} from '#ui/features/local-sources/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import * as tileStyles from '../frame/choice-tile.css.ts';
import { ChoiceTile } from '../frame/choice-tile.tsx';
import { localFolderButtonEvent, tell } from '../onboarding-events.ts';
import { FolderSign } from './folder-sign.tsx';
import * as styles from './steps.css.ts';

/** The folders of this machine that can be searched. The first one chosen switches their search on. */
export function FolderGrid() {
  const { t } = useTranslation();
  const { settings } = useSettings('localFiles');
  const toggle = useToggleSystemFolder();
  const addFolder = useAddFolder();
  const { data: paths } = useQuery(
    systemFolderPaths(settings?.localFiles?.systemDirectories.length),
  );
  if (!settings?.localFiles) return null;
  const { enabled: isSearchOn, systemDirectories, customDirectories } = settings.localFiles;
  const count = [...systemDirectories, ...customDirectories].filter((it) => it.enabled).length;

  const report = (localFolderButtonType: string, change: number) => {
    const numberOfSelectedItems = Math.max(0, count + change);
    tell(localFolderButtonEvent({ localFolderButtonType, numberOfSelectedItems }));
  };
  const switchOn = async () => {
    if (!isSearchOn) await getp('local-file-settings').toggleLocalFilesEnabled(true);
  };
  return (
    <>
      <div className={styles.pairs}>
        {systemDirectories.map((folder) => (
          <ChoiceTile
            key={folder.id}
            icon={<FolderSign isOn={folder.enabled} />}
            name={folder.displayName}
            detail={paths?.[folder.id] ?? folder.path}
            checked={folder.enabled}
            onChange={async () => {
              const isWanted = !folder.enabled;
              report(isWanted ? 'enable_system' : 'disable_system', isWanted ? 1 : -1);
              if ((await toggle(folder, isWanted)) && isWanted) await switchOn();
            }}
          />
        ))}
        {customDirectories.map(({ id, displayName, path, enabled }) => (
          <ChoiceTile
            key={id}
            icon={<FolderSign isOn={enabled} />}
            name={displayName}
            detail={path}
            checked={enabled}
            onChange={({ currentTarget }) => {
              // The tile goes: the keyboard stays among the folders.
              currentTarget.closest('div')?.querySelector('button')?.focus();
              report('remove_custom', enabled ? -1 : 0);
              void getp('local-file-settings').removeCustomFolder(id);
            }}
          />
        ))}
        <StylelessButton
          className={joinClasses(tileStyles.tile, tileStyles.quiet, styles.wide)}
          onClick={async () => {
            report('add_custom', 1);
            if (await addFolder()) await switchOn();
          }}
        >
          <UIIcon src={Plus} width={18} height={18} />
          {t('desktop_onboarding_add_folder_btn_text')}
        </StylelessButton>
      </div>
      <div className={styles.note}>
        <UIIcon src={Lock} width={14} height={14} />
        {t('onboarding_your_content_for_you')}
      </div>
    </>
  );
}
