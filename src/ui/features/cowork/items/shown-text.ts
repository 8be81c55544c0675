import { getUiLocale, type Translate } from '#i18n/i18n.ts';

/**
 * Characters that show nothing, or turn around what stands after them. Somebody's document may have made an
 * agent write them, so that a text looks like another one. Line ends and tabs stay.
 */
const hidden = /[^\P{C}\n\t]|[\u034f\u115f\u1160\u17b4\u17b5\u2028\u2029\u2800\u3164\uffa0]/gu;

/** A text of the agent as the user has to see it. */
export function withoutHiddenCharacters(text: string): string {
  return text.replace(hidden, '');
}

/** The path of something in the user's cloud, or on the machine of the agent. */
export function shownPath(path: string, t: Translate): string {
  return withoutHiddenCharacters(path).replace(/[\n\t]/g, ' ') || t('cowork_havlund_root');
}

/** Such as "40ms" and "4.2s". */
export function shownDuration(milliseconds: number, t: Translate): string {
  if (milliseconds < 100)
    return t('cowork_duration_milliseconds', { ms: Math.round(milliseconds) });
  const seconds = milliseconds / 1000;
  const maximumFractionDigits = seconds < 60 ? 1 : 0;
  return t('cowork_duration_seconds', {
    seconds: seconds.toLocaleString(getUiLocale(), { maximumFractionDigits, useGrouping: false }),
  });
}
