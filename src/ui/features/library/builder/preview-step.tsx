/*
 * Lays out the chat and the preview side by side in a wide window and one at a time in a narrow
 * one, where a local flag tells which is in front. The caller owns the rest: the chat props go
 * through to the chat pane, the preview comes in as children, and moving between steps is left to
 * callbacks. Once after mounting it calls onShown, so that the caller can start its work when the
 * user arrives.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import * as styles from './builder.css.ts';
import { BuilderChatPane, type BuilderChatPaneProps } from './builder-chat-pane.tsx';
import { BuilderSteps } from './builder-steps.tsx';

/**
 * Any header or onOpenDraft among the chat props has no effect, since both are set here after the
 * spread.
 */
export interface PreviewStepProps extends BuilderChatPaneProps {
  title: string;
  /** Called each time that the user comes to the step. */
  onShown: () => void;
  /**
   * Holds back the next button only; going back stays possible while an answer is loading.
   */
  canGoOn: boolean;
  /** The preview will be replaced by an answer that is on its way. */
  isOutdated: boolean;
  onBack: () => void;
  onNext: () => void;
  /** The preview. */
  children: ReactNode;
}

/** The conversation beside what comes of it; in a narrow window one of them. */
export function PreviewStep({
  title,
  onShown,
  canGoOn,
  isOutdated,
  onBack,
  onNext,
  children,
  ...chat
}: PreviewStepProps) {
  const { t } = useTranslation();
  const isNarrow = useIsNarrowWindow();
  // False at first, so a narrow window opens on the chat. A wide window ignores the flag but
  // doesn't reset it: made narrow again, it shows the pane that was in front before.
  const [isPreviewInFront, setIsPreviewInFront] = useState(false);
  // Lives as long as the mounted step, so leaving the step and coming back calls onShown again.
  const isShown = useRef(false);
  useEffect(() => {
    // The effect runs again whenever onShown is a new function, which happens as the caller's
    // messages or text change. Without this check each such change would count as another arrival.
    if (isShown.current) return;
    isShown.current = true;
    onShown();
  }, [onShown]);
  return (
    <div className={styles.panes}>
      {!(isNarrow && isPreviewInFront) && (
        <section className={styles.chat} data-is-alone={isNarrow}>
          <BuilderChatPane
            {...chat}
            header={
              <div className={styles.chatTop}>
                <Modal.Title size="small">{title}</Modal.Title>
              </div>
            }
            onOpenDraft={isNarrow ? () => setIsPreviewInFront(true) : undefined}
          />
          {isNarrow && (
            <footer className={styles.footer}>
              <Button variant="opacity" size="large" onClick={onBack}>
                {t('assistant_ai_tool_back_button')}
              </Button>
            </footer>
          )}
        </section>
      )}
      {!(isNarrow && !isPreviewInFront) && (
        <section className={styles.preview} aria-busy={chat.isLoading}>
          <div className={styles.top}>
            {isNarrow ? (
              <>
                <IconButton
                  variant="borderless"
                  aria-label={t('back')}
                  onClick={() => setIsPreviewInFront(false)}
                >
                  <UIIcon src={Close} />
                </IconButton>
                <Modal.Title size="small">{t('compose_settings_preview')}</Modal.Title>
              </>
            ) : (
              <BuilderSteps current="preview" />
            )}
          </div>
          <div className={styles.shown}>
            {children}
            {isOutdated && (
              <div className={styles.outdated}>
                <Spinner aria-valuetext={chat.loadingText} />
              </div>
            )}
          </div>
          <footer className={styles.footer}>
            <Button variant="opacity" size="large" onClick={onBack}>
              {t('assistant_ai_tool_back_button')}
            </Button>
            <span className={styles.spring} />
            <Button variant="primary" size="large" disabled={!canGoOn} onClick={onNext}>
              {t('compose_tones_pane_next')}
            </Button>
          </footer>
        </section>
      )}
    </div>
  );
}
