/*
 * Shows a notice with a reconnect button for an expired calendar connection, and renders nothing
 * when none of the calendar apps has one.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import {
  getConnectorInfoDisplayName,
  showConnectApps,
  useConnectors,
} from '#ui/features/connectors/entry.ts';
import { calendarApps } from '../events/use-calendar-events.ts';
import * as styles from './calendar-module.css.ts';

/** Says when a calendar can't be read any longer, and leads to where it is connected again. */
export function CalendarHeader() {
  const { t } = useTranslation();
  const { expiredConnections } = useConnectors();
  // The search stops at the first match, so with two expired calendars one is named; the button
  // opens the same place for either.
  const expired = expiredConnections.find(({ id_attributes }) =>
    calendarApps.includes(id_attributes?.connector?.type ?? ''),
  );
  if (!expired) return null;
  const connectorName = expired.id_attributes?.connector?.type;
  return (
    <div className={styles.notice}>
      {getConnectorInfoDisplayName({ connectorName })}
      <Button variant="outline" size="small" onClick={showConnectApps}>
        {t('reconnect')}
      </Button>
    </div>
  );
}
