import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Folder, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ActionRow, ButtonRow, CheckboxRow, SettingsSection } from '#ui/features/settings/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { systemFolderName } from './system-folder-name.ts';
import { useAddFolder } from './use-add-folder.ts';
import { useSystemFolders } from './use-system-folders.ts';
import { useToggleSystemFolder } from './use-toggle-system-folder.ts';

const folderIcon = <UIIcon src={Folder} />;

/** Which folders are searched. */
export function Tab() {
  const { t } = useTranslation();
  const { settings } = useSettings('localFiles');
  const addFolder = useAddFolder();
  const toggle = useToggleSystemFolder();
  const systemFolders = useSystemFolders();
  if (!settings?.localFiles) return null;
  const { enabled, customDirectories } = settings.localFiles;

  return (
    <>
      <SettingsSection title={t('local_file_settings_preferences_section')}>
        <CheckboxRow
          label={t('allow_vesk_search_local_files')}
          checked={enabled}
          onChange={(isOn) => void getp('local-file-settings').toggleLocalFilesEnabled(isOn)}
        />
      </SettingsSection>
      <SettingsSection title={t('local_file_settings_system_section')}>
        {systemFolders.map((folder) => (
          <CheckboxRow
            key={folder.id}
            label={systemFolderName(folder.displayName)}
            subtitle={folder.path}
            icon={folderIcon}
            disabled={!enabled}
            checked={folder.enabled}
            onChange={(isOn) => void toggle(folder, isOn)}
          />
        ))}
      </SettingsSection>
      <SettingsSection title={t('local_file_settings_user_section')}>
        <ButtonRow
          label={t('local_file_add_user_folder')}
          icon={<UIIcon src={Plus} />}
          disabled={!enabled}
          onClick={() => void addFolder()}
        />
        {customDirectories.map(({ id, displayName, path }) => (
          <ActionRow
            key={id}
            label={displayName}
            subtitle={path}
            icon={folderIcon}
            disabled={!enabled}
          >
            <Button
              variant="transparent"
              size="small"
              aria-label={`${t('local_file_remove_user_folder')} ${displayName}`}
              onClick={({ currentTarget }) => {
                // The button goes with its row: the keyboard stays in the section.
                currentTarget.closest('section')?.querySelector('button')?.focus();
                void getp('local-file-settings').removeCustomFolder(id);
              }}
            >
              {t('local_file_remove_user_folder')}
            </Button>
          </ActionRow>
        ))}
      </SettingsSection>
    </>
  );
}
