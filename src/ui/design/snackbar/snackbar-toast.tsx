import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '../button/button.tsx';
import { IconButton } from '../button/icon-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { Close } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { ProgressBar } from '../progress/progress-bar.tsx';
import { Spinner } from '../progress/spinner.tsx';
import * as styles from './snackbar.css.ts';
import { Snackbar } from './snackbar.tsx';
import { useToastFocus } from './use-toast-focus.ts';

export interface SnackbarButton {
  label: string;
  onClick: () => void;
}

export interface SnackbarToastProps {
  title: ReactNode;
  /** As a rule an icon, before the message. */
  accessory?: ReactNode;
  /** Milliseconds until it closes; 0 or less keeps it open. */
  timeoutMs?: number | undefined;
  /** Removes the toast, once it has left. Without it there is no close button. */
  onClose?: (() => void) | undefined;
  buttons?: readonly SnackbarButton[] | undefined;
  /** Shown in place of the accessory. */
  showSpinner?: boolean | undefined;
  /** A text says what goes on to those who don't see the bar. */
  showProgressBar?: boolean | string | undefined;
  /** Told when it begins to close, and whether the user pressed the close button. */
  onDismiss?: ((isByUser: boolean) => void) | undefined;
  /** Pixels. */
  marginBottom?: number | undefined;
  hideCloseButton?: boolean | undefined;
  /** False for a notice that only tells how something goes: the keyboard stays where the user is. */
  takesFocus?: boolean | undefined;
  fullWidth?: boolean | undefined;
  containerClassName?: string | undefined;
  /** Another number makes another notice of it, which is open whatever became of the last one. */
  notice?: number;
}

/** Milliseconds that the closing motion takes. */
const exitTime = 300;

/** The application's notice: a message with what can be done about it. */
export function SnackbarToast({
  title,
  accessory,
  timeoutMs = 5000,
  onClose,
  buttons = [],
  showSpinner = false,
  showProgressBar = false,
  onDismiss,
  marginBottom = 0,
  hideCloseButton = false,
  takesFocus = true,
  fullWidth = false,
  containerClassName,
  notice = 0,
}: SnackbarToastProps) {
  const { t } = useTranslation();
  const containerRef = useRef<HTMLDivElement>(null);
  const latest = useRef({ onClose, onDismiss });
  const [isReady, setIsReady] = useState(false);
  const [closedNotice, setClosedNotice] = useState<number>();
  const isClosed = closedNotice === notice;
  const isOpen = isReady && !isClosed;

  useEffect(() => {
    latest.current = { onClose, onDismiss };
  });

  // The toast appears closed, so that it always moves in.
  useEffect(() => setIsReady(true), []);

  useEffect(() => {
    if (!isClosed) return;
    // A notice that comes meanwhile cancels the removal of the old one.
    const timer = setTimeout(() => latest.current.onClose?.(), exitTime);
    return () => clearTimeout(timer);
  }, [isClosed]);

  /** Closes this notice alone: a button may have shown the next one already. */
  function close(isByUser: boolean) {
    if (!isOpen) return;
    onDismiss?.(isByUser);
    setClosedNotice(notice);
  }
  const closeInTime = useCallback(() => {
    latest.current.onDismiss?.(false);
    setClosedNotice(notice);
  }, [notice]);

  const hasCloseButton = onClose !== undefined && !hideCloseButton;
  useToastFocus({
    containerRef,
    isOpen,
    hasCloseButton,
    notice,
    takesFocus,
    hasButtons: buttons.length > 0,
  });

  return (
    <div
      ref={containerRef}
      className={joinClasses('tvm-SnackbarToast', styles.toast({ fullWidth }), containerClassName)}
      style={{ marginBottom }}
    >
      <Snackbar
        preferComposition
        open={isOpen}
        timeout={timeoutMs}
        onRequestClose={closeInTime}
        className={fullWidth ? styles.fullWidth : undefined}
        onKeyDown={(event) => {
          // Who has come here without wanting to presses it to get away.
          if (event.key !== 'Escape' || !hasCloseButton) return;
          event.preventDefault();
          event.stopPropagation();
          close(true);
        }}
      >
        {(showSpinner || accessory) && (
          <Snackbar.Accessory>
            {showSpinner ? <Spinner size="small" aria-valuetext={t('loading')} /> : accessory}
          </Snackbar.Accessory>
        )}
        <Snackbar.Content>
          <Snackbar.Message>{title}</Snackbar.Message>
          {(buttons.length > 0 || hasCloseButton) && (
            <Snackbar.Actions>
              {buttons.map(({ label, onClick }) => (
                <Button
                  key={label}
                  variant="transparent"
                  size="small"
                  onClick={() => {
                    if (!isOpen) return;
                    onClick();
                    close(false);
                  }}
                >
                  {label}
                </Button>
              ))}
              {hasCloseButton && (
                <IconButton
                  variant="transparent"
                  size="small"
                  aria-label={t('close')}
                  onClick={() => close(true)}
                >
                  <UIIcon src={Close} />
                </IconButton>
              )}
            </Snackbar.Actions>
          )}
        </Snackbar.Content>
        {showProgressBar && (
          <Snackbar.ProgressBar>
            <ProgressBar
              isIndeterminate
              aria-valuetext={showProgressBar === true ? t('loading') : showProgressBar}
            />
          </Snackbar.ProgressBar>
        )}
      </Snackbar>
    </div>
  );
}
