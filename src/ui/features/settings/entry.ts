/** What tabs of other features are built from, so that all tabs look alike. */
export { ActionRow, ButtonRow, CheckboxRow, SettingsSection } from './rows/settings-rows.tsx';
