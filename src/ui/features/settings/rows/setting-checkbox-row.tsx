import type { Settings } from '#services/settings/contract.ts';
import type { PageSettingKey } from '#ui/page/settings/settings-keys.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { CheckboxRow, type CheckboxRowProps } from './settings-rows.tsx';

/** The settings that are on or off: some as true and false, others as 1 and 0. */
export type SwitchSetting = {
  [Key in PageSettingKey]: Settings[Key] extends boolean | 0 | 1 ? Key : never;
}[PageSettingKey];

export interface SettingCheckboxRowProps extends Omit<CheckboxRowProps, 'checked' | 'onChange'> {
  setting: SwitchSetting;
  /** The row says the opposite of the setting: "Show" for one that hides. */
  isInverted?: boolean;
}

/** A setting that is on or off. */
export function SettingCheckboxRow({
  setting,
  isInverted = false,
  ...row
}: SettingCheckboxRowProps) {
  const { settings, set } = useSettings(setting);
  const value = settings?.[setting];
  return (
    <CheckboxRow
      {...row}
      checked={Boolean(value) !== isInverted}
      onChange={(isChecked) => {
        const isOn = isChecked !== isInverted;
        // As it is stored: whoever reads it compares with one kind of value.
        void set(setting, typeof value === 'boolean' ? isOn : isOn ? 1 : 0);
      }}
    />
  );
}
