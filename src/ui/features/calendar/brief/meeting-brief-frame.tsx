/*
 * Lays out a brief as a header, its content and an optional footer, and moves the keyboard focus
 * as the side panel opens and closes. The effect remembers what had the focus on opening, and its
 * cleanup gives it back on closing or unmounting. Escape within the frame and the button in the
 * header both go through the panel's own close.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { isTextField } from '#ui/design/element/is-text-field.ts';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { textOfNode } from '#ui/design/text/text-of-node.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useCorvaneSidePanel } from '#ui/shell/state/side-panel.ts';
import * as styles from './meeting-brief.css.ts';

export interface MeetingBriefFrameProps {
  title: ReactNode;
  /** Stands beside the title. */
  action?: ReactNode;
  /** Stays in view below the content, which scrolls. */
  footer?: ReactNode;
  children: ReactNode;
}

/** Takes the keyboard when the panel opens, and gives it back when it closes. */
export function MeetingBriefFrame({ title, action, footer, children }: MeetingBriefFrameProps) {
  const { t } = useTranslation();
  const { corvaneSidePanelActive: isOpen, closeCorvaneSidePanel: close } = useCorvaneSidePanel();
  const ref = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Captured here because the ref may already be null when the cleanup runs on unmount.
    const frame = ref.current;
    // Has to be read before the frame takes the focus, or the opener would be the frame itself.
    const opener = document.activeElement;
    // A brief may arrive while the user writes something else.
    if (!isOpen || !frame || (opener && isTextField(opener))) return;
    frame.focus({ preventScroll: true });
    return () => {
      // Browsers move the focus to the body when the focused element is removed, so both cases
      // count as unclaimed. If the user has since clicked into another field, the focus stays
      // there.
      const isWithin = frame.contains(document.activeElement);
      const isNowhere = document.activeElement === document.body;
      if ((isWithin || isNowhere) && opener instanceof HTMLElement) opener.focus();
    };
  }, [isOpen]);
  return (
    <section
      ref={ref}
      tabIndex={-1}
      aria-label={textOfNode(title)}
      className={styles.frame}
      onKeyDown={(event) => {
        if (event.key !== 'Escape') return;
        // Keeps handlers further out from acting on the same key press.
        event.stopPropagation();
        close();
      }}
    >
      <header className={styles.header}>
        {title}
        {action}
        <Tooltip title={t('close')}>
          <IconButton variant="transparent" size="small" aria-label={t('close')} onClick={close}>
            <UIIcon src={Close} size="small" />
          </IconButton>
        </Tooltip>
      </header>
      <div className={styles.content}>{children}</div>
      {footer && <div className={styles.footer}>{footer}</div>}
    </section>
  );
}
