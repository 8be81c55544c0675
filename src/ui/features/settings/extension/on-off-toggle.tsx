import { useId } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Toggle } from '#ui/design/toggle/toggle.tsx';

export interface OnOffToggleProps {
  /** What is switched, for those who can't see the row. */
  'aria-label': string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
}

/** A switch that says in a word how it stands. */
export function OnOffToggle({ isOn, onChange, ...named }: OnOffToggleProps) {
  const { t } = useTranslation();
  const id = useId();
  return (
    <>
      <label htmlFor={id} aria-hidden>
        {t(isOn ? 'settings_extension_on' : 'settings_extension_off')}
      </label>
      <Toggle
        {...named}
        id={id}
        checked={isOn}
        onChange={(event) => onChange(event.target.checked)}
      />
    </>
  );
}
