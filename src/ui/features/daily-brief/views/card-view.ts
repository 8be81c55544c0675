import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { getConnectorTypeFromUrl } from '#chat-model/connector-of-url.ts';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { openExternalUrlOrFail } from '#runtime/service-clients/open-external-url.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { briefSourceClickEvent } from '../brief-events.ts';
import type { DailyBriefCard } from '../cards/brief-card.ts';

/** What every view of a card gets. */
export interface CardViewProps {
  card: DailyBriefCard;
  /** Called when the user wants to see all of the card. */
  onExpand?: ((card: DailyBriefCard) => void) | undefined;
}

interface OpenOptions {
  /** The app of the link, where its address doesn't tell. */
  iconKey?: string | undefined;
  /** For the notice of the window; without it the user reads that the link can't be opened. */
  failure?: string;
}

export type OpenBriefLink = (url: string, options?: OpenOptions) => void;

/** Opens what a card leads to in the user's browser, and notes which app they go to. */
export function useOpenBriefLink(card: DailyBriefCard): OpenBriefLink {
  const { reportQepEvent } = useAnalytics();
  return (url, { iconKey, failure } = {}) => {
    const appName = iconKey ?? getConnectorTypeFromUrl(url) ?? card.source?.iconKey;
    const event = briefSourceClickEvent({ cardSet: card.type, ...(appName && { appName }) });
    reportQepEvent(event);
    openExternalUrlOrFail(url).catch((error: unknown) => {
      if (failure) reportNonFatalError(ensureErrorObject(error), failure);
      else showSnackbar({ title: t('daily_summary_calendar_unable_to_open_link') });
    });
  };
}
