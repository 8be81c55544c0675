import { useLocation, useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { AppWindow } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { desktopSurfaceActionEvent } from '../analytics/omnibox-events.ts';
import * as styles from './omnibox-field.css.ts';

const log = tagged('open-persistent-window-button');

/** Leads from the launcher to the main window. */
export function OpenPersistentWindowButton({
  maintainUrl = false,
  takeAlong,
}: {
  /** The main window opens with the page that is shown here. */
  maintainUrl?: boolean;
  /** Gives what that page is told, such as what was being written here. */
  takeAlong?: () => object;
}) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const navigate = useNavigate();
  const { pathname, search } = useLocation();
  const open = () => {
    reportQepEvent(
      desktopSurfaceActionEvent({
        actionSurface: 'launcher',
        desktopSurfaceAction: 'open_persistent_window',
      }),
    );
    if (maintainUrl) {
      // The launcher hands over where it goes.
      void navigate(pathname + search, {
        state: { ...takeAlong?.(), foregroundReason: 'launcher_button' },
      });
      return;
    }
    getp('platform-actions')
      .openPersistentApp('launcher_button')
      .catch((error: unknown) => log.errorRemoteNoPii('Error launching persistent window', error));
  };
  return (
    <Tooltip title={t('open_persistent_app')} placement="bottom-end">
      <IconButton variant="borderless" aria-label={t('open_persistent_app')} onClick={open}>
        <UIIcon src={AppWindow} width={18} height={18} className={styles.glyph} />
      </IconButton>
    </Tooltip>
  );
}
