/** What tabs of other features are built from, so that all tabs look alike. */
export { RadioRows } from './rows/radio-rows.tsx';
export { SettingCheckboxRow } from './rows/setting-checkbox-row.tsx';
export {
  ActionRow,
  ButtonRow,
  CheckboxRow,
  SegmentRow,
  SettingsSection,
} from './rows/settings-rows.tsx';
