/*
 * Lists what the browser extension can do, with a switch for each. The states come from different
 * places: the new-tab control brings its own, the action bar reads the compose service, and the
 * other rows read the settings store. The rows here keep no state themselves. A click writes to
 * the service or store, and the switch follows what is read back from there.
 */
import { useAtomValue } from 'jotai';
import { merge } from 'rxjs';
import { useTranslation } from '#i18n/use-translation.ts';
import { get, getp } from '#mesh/services.ts';
import { Bell } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { getCurrentBrowserName } from '#ui/features/connectors/entry.ts';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { followed } from '#ui/page/followed.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { ActionRow, type ActionRowProps, SettingsSection } from '../rows/settings-rows.tsx';
import { NewTabToggle } from './new-tab-toggle.tsx';
import { OnOffToggle } from './on-off-toggle.tsx';

/** What the browser extension does in the user's browser. It follows these settings by itself. */
export function ExtensionSection() {
  const { t } = useTranslation();
  return (
    <SettingsSection title={t('settings_section_extension')}>
      <ActionRow
        label={t('settings_vesk_as_new_tab')}
        subtitle={t('settings_vesk_as_new_tab_subtitle')}
        icon={<ProductGlyph size={24} />}
      >
        <NewTabToggle />
      </ActionRow>
      <ActionBarRow />
      {/* Safari tells extensions of one selected tab only. */}
      {getCurrentBrowserName() !== 'Safari' && (
        <SwitchRow
          setting="extensionOffersStackFromTabs"
          label={t('settings_stack_multiple_tabs')}
          subtitle={t('settings_stack_multiple_tabs_subtitle')}
        />
      )}
      <SwitchRow
        setting="extensionTellsOfSharedStacks"
        label={t('settings_notification_stack_shared')}
        icon={<UIIcon src={Bell} />}
      />
    </SettingsSection>
  );
}

/**
 * merge takes a promise as well as a stream, so the current settings arrive first without waiting
 * for a change, and later changes follow. The atom stands outside the component so that renders
 * share it.
 */
const actionSettingsAtom = followed(() =>
  merge(
    get('compose').getAllAssistActionSettings(),
    get('compose').assistActionSettingsObservable(),
  ),
);

/** The bar with the user's own actions. Its settings lie with the actions. */
function ActionBarRow() {
  const { t } = useTranslation();
  const settings = useAtomValue(actionSettingsAtom);
  // Until the first answer nothing is known, so there is no row rather than one that may show the
  // wrong state.
  if (!settings) return null;
  const label = t('settings_extension_action_bar');
  return (
    <ActionRow label={label} subtitle={t('settings_extension_action_bar_subtitle')}>
      <OnOffToggle
        aria-label={label}
        isOn={settings.actionBarSettings.isEnabled !== false}
        onChange={(isEnabled) => void getp('compose').saveAssistActionBarSetting({ isEnabled })}
      />
    </ActionRow>
  );
}

/**
 * The label is required and must be a string, since it also names the switch for screen readers.
 */
interface SwitchRowProps extends Pick<ActionRowProps, 'subtitle' | 'icon'> {
  setting: 'extensionOffersStackFromTabs' | 'extensionTellsOfSharedStacks';
  label: string;
}

/**
 * A row for a setting that is on unless it is stored as false. A value that is missing or not
 * loaded yet gives undefined !== false, which is true, so the switch shows as on. Both keys
 * allowed in setting follow this rule, and so should one that is added.
 */
function SwitchRow({ setting, label, ...row }: SwitchRowProps) {
  const { settings, set } = useSettings(setting);
  return (
    <ActionRow {...row} label={label}>
      <OnOffToggle
        aria-label={label}
        isOn={settings?.[setting] !== false}
        onChange={(isOn) => void set(setting, isOn)}
      />
    </ActionRow>
  );
}
