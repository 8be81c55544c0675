/*
 * Marks a verified result with an icon whose tooltip tells who confirmed it and when.
 * `VerificationMark` puts the icon in the row and hands the record on to `VerifiedResultPopover`,
 * which renders the details and reports to analytics that they were shown.
 */
import { useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { CurationRecord } from '#api/records/search-hit.ts';
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Verified } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { toPerson } from '../facts/metadata-fact.tsx';
import { PersonMention } from '../people/person-mention.tsx';
import * as styles from './row.css.ts';

export interface VerificationMarkProps {
  /**
   * Both `updated_by` and `updated_at_ms` may be missing from it; the popover then shows just the
   * heading and the explanation.
   */
  verification: CurationRecord;
  resultUuid: string;
}

/** Tells that somebody of the company vouches for a result, and on a closer look who. */
export function VerificationMark({ verification, resultUuid }: VerificationMarkProps) {
  const { t } = useTranslation();
  return (
    <Tooltip
      title={<VerifiedResultPopover verification={verification} resultUuid={resultUuid} />}
      variant="rich"
      inverse={false}
      maxWidth={300}
      ariaDescription={t('verified_search_result_blurb')}
      // Clicks inside don't open the result.
      onClick={(event) => event.stopPropagation()}
    >
      <span className={styles.verified}>
        <UIIcon src={Verified} size="small" aria-label={t('verified')} />
      </span>
    </Tooltip>
  );
}

/**
 * Built from spans throughout, as the content of the tooltip's `title`.
 */
function VerifiedResultPopover({ verification, resultUuid }: VerificationMarkProps) {
  const { t } = useTranslation();
  const { reportQepEvent, searchSessionManager } = useAnalytics();
  const { updated_by: curator, updated_at_ms: time } = verification;

  // Reports when the popover mounts, and again if it stays mounted while the result or one of the
  // analytics objects changes. Rendering again with the same values sends nothing, so
  // `reportQepEvent` needs a stable identity to keep this at one event.
  useEffect(() => {
    reportQepEvent({
      class: 'vesk',
      action: 'shown',
      object: 'vesk_result_verification',
      properties: {
        searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
        veskCurationType: 'verification',
        resultUuid,
        featureLine: 'search',
      },
    });
  }, [reportQepEvent, searchSessionManager, resultUuid]);

  // The line with name and date appears when either is known, and each part stands alone if the
  // other is missing. A record with only `updated_at_ms: 1` gives a date without a name. The date
  // follows the language of the interface, through `getUiLocale`, and the time zone of the
  // machine.
  return (
    <span className={styles.verification}>
      <span className={styles.verificationLine}>
        <UIIcon src={Verified} size="small" className={styles.verified} />
        <Text variant="label" isBold>
          {t('verified')}
        </Text>
      </span>
      {(curator || time) && (
        <Text variant="label" size="small" color="subtle" className={styles.verificationLine}>
          {curator && <PersonMention i18nKey="by" person={toPerson(curator)} />}
          {time && new Date(time).toLocaleDateString(getUiLocale(), { dateStyle: 'medium' })}
        </Text>
      )}
      <Text size="small">{t('verified_search_result_blurb')}</Text>
    </span>
  );
}
