import {
  type MouseEvent,
  type ReactElement,
  type RefObject,
  useEffect,
  useRef,
  useState,
} from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { OnboardingValues } from '#services/onboarding/contract.ts';
import { useIsSmallScreen } from '#ui/design/breakpoints/media-queries.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './row.css.ts';

export interface ResultAction {
  /** Unique in the row. */
  key: string;
  /** Of an icon its accessible name and tooltip, else the text on the button. */
  title: string;
  icon: ReactElement;
  /** Shows the title on the button. Otherwise there is only the icon. */
  isLabelled?: boolean;
  /** The method is "enter" when the button was pressed with the keyboard. */
  onClick: (method: 'click' | 'enter') => void;
  disabled?: boolean;
  /** Shows the action also while the others of the row don't show. */
  persistent?: boolean;
  hidden?: boolean;
  /** Tells new users of the action, until they dismiss it for good. */
  tooltip?: () => Promise<ActionHint>;
}

export interface ActionHint {
  /** The setting that keeps whether the user has dismissed the hint. */
  key: Extract<keyof OnboardingValues, `dismissed${string}` | `seen${string}`>;
  title: string;
  message: string;
}

export interface ResultActionsProps {
  displayedActions?: readonly ResultAction[];
  isResultSelected?: boolean;
  /** When false, only persistent actions show. */
  showResultActions?: boolean;
  /** The buttons lie over a picture. */
  isOverlay?: boolean;
  className?: string | undefined;
}

/** The buttons at the end of a row. */
export function ResultActions({
  displayedActions = [],
  isResultSelected = false,
  showResultActions = false,
  isOverlay = false,
  className,
}: ResultActionsProps) {
  const shown = displayedActions.filter(({ hidden }) => !hidden);
  const actions = [
    ...shown.filter(({ persistent }) => !persistent && showResultActions),
    ...shown.filter(({ persistent }) => persistent),
  ];
  if (actions.length === 0) return null;
  return (
    <span className={joinClasses(styles.actions, className)}>
      {actions.map((action) => (
        <ResultActionButton
          key={action.key}
          action={action}
          isResultSelected={isResultSelected}
          isOverlay={isOverlay}
        />
      ))}
    </span>
  );
}

export interface ResultActionButtonProps {
  action: ResultAction;
  isResultSelected?: boolean;
  isOverlay?: boolean;
}

export function ResultActionButton({
  action,
  isResultSelected = false,
  isOverlay = false,
}: ResultActionButtonProps) {
  const { title, icon, disabled = false, isLabelled = false } = action;
  const isSmallScreen = useIsSmallScreen();
  const buttonRef = useRef<HTMLButtonElement>(null);
  const { hint, dismissHint } = useActionHint(action);

  function run(event: MouseEvent) {
    event.stopPropagation();
    // The keyboard presses a button without any click.
    action.onClick(event.detail === 0 ? 'enter' : 'click');
  }

  if (isLabelled || isSmallScreen) {
    return (
      <Button variant="outline" size="small" disabled={disabled} onClick={run}>
        {title}
        {isResultSelected && icon}
      </Button>
    );
  }
  const button = (
    <IconButton
      ref={buttonRef}
      variant="borderless"
      size="small"
      aria-label={title}
      disabled={disabled}
      onClick={run}
    >
      {icon}
    </IconButton>
  );
  if (hint) {
    return (
      <>
        {button}
        <HintBubble
          action={action}
          hint={hint}
          buttonRef={buttonRef}
          isOverlay={isOverlay}
          onDismiss={dismissHint}
        />
      </>
    );
  }
  return (
    <Tooltip title={title} ariaDescription="" openHoverDelay={0} maxWidth={400} autoHide>
      {disabled ? (
        // Disabled buttons tell nobody that the pointer is there.
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard needs a way to the tooltip
        <span tabIndex={0} className={styles.disabledAction}>
          {button}
        </span>
      ) : (
        button
      )}
    </Tooltip>
  );
}

const log = tagged('results');

/** What is still to be told of an action. A hint that can't be read counts as dismissed. */
function useActionHint({ tooltip }: ResultAction) {
  const [hint, setHint] = useState<ActionHint>();
  useEffect(() => {
    if (!tooltip) return;
    let isCurrent = true;
    const load = async () => {
      const next = await tooltip();
      const isDismissed = await getp('onboarding').get(next.key);
      if (isCurrent && !isDismissed) setHint(next);
    };
    load().catch((error) => log.warnRemoteNoPii('The hint of an action is missing', error));
    return () => {
      isCurrent = false;
    };
  }, [tooltip]);

  function dismissHint() {
    if (!hint) return;
    setHint(undefined);
    getp('onboarding')
      .set(hint.key, true)
      .catch((error) => log.warnRemoteNoPii('A hint will come again', error));
  }
  return { hint, dismissHint };
}

interface HintBubbleProps {
  action: ResultAction;
  hint: ActionHint;
  buttonRef: RefObject<HTMLButtonElement | null>;
  isOverlay: boolean;
  onDismiss: () => void;
}

function HintBubble({ action, hint, buttonRef, isOverlay, onDismiss }: HintBubbleProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const report = (verb: string) =>
    reportQepEvent({
      class: 'vesk',
      action: verb,
      object: 'vesk_result_tooltip',
      properties: { resultTooltipType: action.key, featureLine: 'search' },
    });

  function dismiss(event: MouseEvent) {
    event.stopPropagation();
    event.preventDefault();
    onDismiss();
    report('dismiss');
  }

  return (
    <Tooltip.Control
      open
      id={`${action.key}Tooltip`}
      triggerRef={buttonRef}
      variant="rich"
      placement="top"
      inverse={!isOverlay}
      maxWidth={280}
      shouldReturnFocus={false}
      onDisplayed={() => report('shown')}
    >
      <span className={styles.hintTitle}>
        <Tooltip.Title size="small" weightVariant="emphasized">
          {hint.title}
        </Tooltip.Title>
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t('aria_dismiss_icon')}
          onClick={dismiss}
        >
          <UIIcon src={Close} />
        </IconButton>
      </span>
      <Tooltip.Text withMargin={false}>{hint.message}</Tooltip.Text>
    </Tooltip.Control>
  );
}
