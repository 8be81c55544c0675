/*
 * Invites the user to connect a calendar: an illustration, a line of text, and a button for each
 * calendar connector that is known. Each button starts connecting its app directly. When no such
 * connector is in the atom, a single button leads to the general list of apps instead, so there is
 * a way on in either case.
 */
import { useAtomValue } from 'jotai';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import {
  connectorsByTypeAtom,
  getConnectorInfoDisplayName,
  showConnectApps,
  useConnectWithPrompts,
} from '#ui/features/connectors/entry.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import { calendarApps } from '../events/use-calendar-events.ts';
import { CalendarEmptyStateIllustration } from './calendar-empty-state-illustration.tsx';
import * as styles from './disconnected-calendar.css.ts';

/** What a calendar would show here, and the way to connect one. */
export function DisconnectedCalendar() {
  const { t } = useTranslation();
  const connectors = useAtomValue(connectorsByTypeAtom);
  // Both come from one hook call, so the prompts rendered at the end of the card belong to the
  // connect that the buttons use.
  const { connect, prompts } = useConnectWithPrompts();
  // Buttons follow the order of calendarApps, and types without a connector drop out as empty
  // lists.
  const calendars = calendarApps.flatMap((type) => connectors.get(type) ?? []);
  return (
    <div className={styles.card}>
      <CalendarEmptyStateIllustration />
      <p className={styles.text}>{t('calendar_empty_state_info_text')}</p>
      {calendars.map((connector) => {
        const connectorName = connector.id_attrs?.type ?? '';
        return (
          <Button
            key={connectorName}
            variant="opacity"
            withIconStart={<ConnectorIcon connectorName={connectorName} size={16} />}
            onClick={() => connect(connector)}
          >
            {getConnectorInfoDisplayName({ connectorName })}
          </Button>
        );
      })}
      {calendars.length === 0 && (
        <Button variant="opacity" onClick={showConnectApps}>
          {t('connect_calendar')}
        </Button>
      )}
      {prompts}
    </div>
  );
}
