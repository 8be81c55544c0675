/*
 * Lists the errors that the window has recorded, one card each, with severity, local time, a
 * message and the error itself as JSON. The reports come from `useRecentErrors`, and `Tab` shows a
 * note in place of cards when there are none.
 */
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation, useUiLocale } from '#i18n/use-translation.ts';
import type { ErrorReport, ErrorSeverity } from '#runtime/errors/error-report.ts';
import { useRecentErrors } from '#runtime/errors/use-recent-errors.ts';
import { Text } from '#ui/design/text/text.tsx';
import { SettingsSection } from '#ui/features/settings/entry.ts';
import * as styles from '../developer.css.ts';
import { JsonText } from '../json-text.tsx';

/**
 * Typed as a full `Record`, so a new severity fails to compile until it has a label here.
 */
const labels: Record<ErrorSeverity, PlainMessageKey> = {
  fatal: 'error_history_fatal',
  nonFatal: 'error_history_non_fatal',
  logOnly: 'error_history_log_only',
};

/** What has gone wrong since the window was opened. */
export function Tab() {
  const { t } = useTranslation();
  const reports = useRecentErrors();
  return (
    <SettingsSection title={t('error_history')}>
      <div className={styles.block}>
        <Text size="small" color="subtle">
          {t('error_history_transient_note')}
        </Text>
        {reports.length === 0 && <Text>{t('error_history_empty')}</Text>}
        {reports.map((report, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two reports of one moment are alike
          <ReportCard key={`${report.timestamp} ${index}`} report={report} />
        ))}
      </div>
    </SettingsSection>
  );
}

/**
 * The message falls through with `||`, so an empty string counts as missing: a report with message
 * `''` and an error with message `Timeout` shows `Timeout`, and if both are empty a translated
 * placeholder appears.
 */
function ReportCard({ report }: { report: ErrorReport }) {
  const { t } = useTranslation();
  const locale = useUiLocale();
  const { severity, timestamp, error } = report;
  return (
    <article className={styles.card}>
      <div className={styles.line}>
        <Text isBold>{t(labels[severity])}</Text>
        <Text size="small" color="subtle">
          {new Date(timestamp).toLocaleString(locale)}
        </Text>
      </div>
      <Text size="small">{report.message || error.message || t('error_history_no_message')}</Text>
      <JsonText value={error} />
    </article>
  );
}
