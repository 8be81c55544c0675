/*
 * Draws one app or suite as a toggle tile and starts or ends its connection on a click. The parent
 * owns the connection state; the row itself keeps just whether it is pointed at, which together
 * with isConnected and canDisconnect turns the tile into an offer to remove. A click and a request
 * left earlier for the same type both go through connect, so both send the same event before
 * onConnect. RowSign draws the mark from the same flags.
 */
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Check, Close } from '#ui/design/icons/component-glyphs.ts';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { usePendingConnectRequest } from '#ui/features/connectors/entry.ts';
import * as tileStyles from '../frame/choice-tile.css.ts';
import { onboardingConnectorClickEvent } from '../onboarding-events.ts';

export interface OnboardingConnectionRowProps {
  /** The type of the app, or the id of a suite. */
  type: string;
  name: string;
  description?: ReactNode;
  icon: ReactNode;
  isConnected: boolean;
  /** False where administrators look after the connection. */
  canDisconnect?: boolean;
  /** Shows the icon above the texts. */
  isUpright?: boolean;
  /** The app is being connected, or read for the first time. */
  isLoading?: boolean;
  onConnect: () => void;
  /**
   * Needed where canDisconnect is true; without it a click on a connected row does nothing.
   */
  onDisconnect?: () => void;
}

/** One app, or a suite, that a click connects or removes. */
export function OnboardingConnectionRow({
  type,
  name,
  description,
  icon,
  isConnected,
  canDisconnect = false,
  isUpright = false,
  isLoading = false,
  onConnect,
  onDisconnect,
}: OnboardingConnectionRowProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const [isPointedAt, setIsPointedAt] = useState(false);
  // Derived at each render, so the offer to remove ends by itself when the connection goes while
  // the pointer is still on the tile.
  const isRemoving = isConnected && canDisconnect && isPointedAt;
  const connect = () => {
    // A pending request can name an app that is connected already; then neither the event is sent
    // nor onConnect called.
    if (isConnected) return;
    const properties = { appName: name, veskConnectorId: type, inOnboardingFlow: true };
    reportQepEvent(onboardingConnectorClickEvent(properties));
    onConnect();
  };
  useRequestedConnect(type, connect);

  // A row that isn't connected gets no title, and that also disables the tooltip. Removal is asked
  // before the type, so the text for havlund appears where that connection can't be removed here.
  const tooltip = () => {
    if (!isConnected) return undefined;
    if (canDisconnect) return t('remove');
    return t(type === 'havlund' ? 'onboarding_havlund_connection_tooltip' : 'connected');
  };
  const title = tooltip();
  return (
    <Tooltip title={title} isDisabled={!title} placement="bottom">
      <StylelessButton
        className={joinClasses(
          tileStyles.tile,
          description ? tileStyles.large : undefined,
          isUpright && tileStyles.upright,
        )}
        data-is-chosen={isConnected || undefined}
        aria-pressed={isConnected}
        aria-busy={isLoading || undefined}
        // A disabled one would tell nobody why.
        aria-disabled={(isConnected && !canDisconnect) || undefined}
        onPointerEnter={() => setIsPointedAt(true)}
        onPointerLeave={() => setIsPointedAt(false)}
        onFocus={({ currentTarget }) => setIsPointedAt(currentTarget.matches(':focus-visible'))}
        onBlur={() => setIsPointedAt(false)}
        onClick={(event) => {
          event.stopPropagation();
          // aria-disabled leaves the button clickable, so a connected row without canDisconnect
          // has to fall through both branches and do nothing.
          if (!isConnected) connect();
          else if (canDisconnect) onDisconnect?.();
        }}
      >
        {icon}
        <span className={tileStyles.texts}>
          <b className={tileStyles.name}>{name}</b>
          {description && (
            <span className={tileStyles.longDetail}>{isRemoving ? t('remove') : description}</span>
          )}
        </span>
        <RowSign
          className={isUpright ? tileStyles.cornerMark : undefined}
          isConnected={isConnected}
          isRemoving={isRemoving}
          isLoading={isLoading}
        />
      </StylelessButton>
    </Tooltip>
  );
}

function RowSign({
  className,
  isConnected,
  isRemoving,
  isLoading,
}: {
  className: string | undefined;
  isConnected: boolean;
  isRemoving: boolean;
  isLoading: boolean;
}) {
  const { t } = useTranslation();
  // Removal is asked first because it implies isConnected; the other way round the cross would
  // never show.
  const glyph = isRemoving ? Close : isConnected ? Check : Plus;
  // The mark is read out just while it holds the spinner. Pointing at a removable row brings the
  // cross back even during loading.
  return (
    <span
      className={joinClasses(tileStyles.mark, className)}
      data-is-on={(isConnected && !isRemoving && !isLoading) || undefined}
      // The state of the button tells the rest.
      aria-hidden={!isLoading || isRemoving}
    >
      {isLoading && !isRemoving ? (
        <Spinner size="small" aria-valuetext={t('syncing_content_description')} />
      ) : (
        <UIIcon src={glyph} width={isConnected ? 14 : 18} height={isConnected ? 14 : 18} />
      )}
    </span>
  );
}

/** Somebody has asked for this app before its row was there: it begins by itself, once. */
function useRequestedConnect(type: string, connect: () => void): void {
  const { connect: requested, removeConnect } = usePendingConnectRequest();
  const hasBegun = useRef(false);
  // Calls the connect of the latest render, so the effect needn't list that function, which is new
  // at each render.
  const begin = useEffectEvent(() => {
    // Set before connect, so that an effect that runs again while the request is still pending
    // can't connect twice.
    hasBegun.current = true;
    connect();
    // Also reached when connect returned early for a connected app, so the request doesn't stay
    // behind.
    removeConnect();
  });
  useEffect(() => {
    if (requested === type && !hasBegun.current) begin();
  }, [requested, type]);
}
