/*
 * Edits the team name under its parent's control and strips the characters that a folder name
 * can't hold. Its own state is just whether it has the focus, which decides if the remaining
 * characters are shown.
 */
import { useId, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { teamNameFieldEvent } from '../onboarding-events.ts';
import * as styles from './profiling-nux-surge-form.css.ts';

/**
 * Used by the input and by the step that checks the name before it is sent. The input's limit
 * holds back typing, but a longer stored name can still be shown.
 */
export const maxTeamNameLength = 20;
/** Folders are named after teams. */
const refused = /[/\\<>:"|?*.]/g;

export interface TeamNameFieldProps {
  value: string;
  /**
   * Gets the text after the stripping, which can be empty: typing just a question mark gives ''.
   */
  onChange: (name: string) => void;
}

/** The name of the team. While it has the keyboard it tells how many characters are left. */
export function TeamNameField({ value, onChange }: TeamNameFieldProps) {
  const { t } = useTranslation();
  const id = useId();
  // Saltwater 2 has 11 characters, so the counter shows 9. For a name beyond the limit it shows 0
  // and not a negative number.
  const [hasFocus, setHasFocus] = useState(false);
  return (
    <div className={styles.field}>
      <label htmlFor={id} className={styles.label}>
        {t('onboarding_profiling_team_name')}
        {hasFocus && (
          <span className={styles.left} aria-hidden="true">
            {Math.max(0, maxTeamNameLength - value.length)}
          </span>
        )}
      </label>
      <TextInput.Container size="large">
        <TextInput.Input
          id={id}
          value={value}
          maxLength={maxTeamNameLength}
          placeholder={t('team_name_connect_label')}
          onChange={(event) => onChange(event.target.value.replace(refused, ''))}
          onClick={() =>
            reportPlainQepEvent(teamNameFieldEvent({ onboardingStep: 'profiling_nux_surge' }))
          }
          onFocus={() => setHasFocus(true)}
          onBlur={() => setHasFocus(false)}
        />
      </TextInput.Container>
    </div>
  );
}
