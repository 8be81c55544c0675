import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '../button/icon-button.tsx';
import { ArrowLeft } from '../icons/glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { ModalTitle } from './modal-parts.tsx';
import * as styles from './title-with-back.css.ts';

export interface TitleWithBackProps {
  /** Undefined where there is nothing to go back to. */
  onBack: (() => void) | undefined;
  children: ReactNode;
}

/**
 * In place of `Modal.Title` in a dialog that may have taken the place of another view or dialog. The button
 * stands beside the heading: it is no part of the dialog's name.
 */
export function TitleWithBack({ onBack, children }: TitleWithBackProps) {
  const { t } = useTranslation();
  return (
    <div className={styles.title}>
      {onBack && (
        <IconButton
          variant="borderless"
          className={styles.back}
          aria-label={t('back')}
          iconSize={18}
          onClick={onBack}
        >
          <UIIcon src={ArrowLeft} />
        </IconButton>
      )}
      <ModalTitle size="small">{children}</ModalTitle>
    </div>
  );
}
TitleWithBack.displayName = 'TitleWithBack';
