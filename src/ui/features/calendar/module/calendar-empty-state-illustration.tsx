/*
 * Draws a sample day as an SVG picture: the date at the side, a highlighted first meeting and two
 * plain rows below it. The texts are translated and the date and time follow the locale, but the
 * moment they show is fixed. Screen readers skip the picture.
 */
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import * as styles from './disconnected-calendar.css.ts';

/** A day in June. */
const sampleStart = new Date(2026, 5, 27, 9);

/** A sample day. */
export function CalendarEmptyStateIllustration() {
  const { t } = useTranslation();
  const locale = getUiLocale();
  // Gives "Jun 27" in English, even though the picture calls that day today.
  const date = sampleStart.toLocaleDateString(locale, { month: 'short', day: 'numeric' });
  const time = sampleStart.toLocaleTimeString(locale, {
    hour: 'numeric',
    minute: 'numeric',
    hour12: true,
  });
  // The lower rows are placed by their index, at 100 + 0 * 68 = 100 and 100 + 1 * 68 = 168. With
  // bars 50 high the last one ends at 218, within the 235 of the view box. Their translated names
  // are also their keys, so the two have to differ.
  return (
    <svg viewBox="0 0 395 235" aria-hidden="true" className={styles.picture}>
      <text x="0" y="30" className={styles.name}>
        {t('today')}
      </text>
      <text x="0" y="56" className={styles.detail}>
        {date}
      </text>
      <rect x="92" y="0" width="303" height="84" rx="12" className={styles.highlighted} />
      <rect x="104" y="14" width="5" height="56" rx="2.5" className={styles.accent} />
      <text x="122" y="35" className={styles.name}>
        {t('calendar_empty_state_first_meeting')}
      </text>
      <text x="122" y="62" className={styles.detail}>
        {`${time} · ${t('minutes_until', { minutes: 5 })}`}
      </text>
      {[t('calendar_empty_state_lunch'), t('calendar_empty_state_team_sync')].map((name, place) => (
        <g key={name} transform={`translate(104 ${100 + place * 68})`}>
          <rect width="5" height="50" rx="2.5" className={styles.bar} />
          <text x="18" y="20" className={styles.name}>
            {name}
          </text>
          <rect x="18" y="34" width="130" height="9" rx="4.5" className={styles.highlighted} />
        </g>
      ))}
    </svg>
  );
}
