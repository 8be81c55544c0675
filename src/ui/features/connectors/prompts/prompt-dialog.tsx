/*
 * Lays out a centred dialog that shows the logo of an app in a pair, a title, an optional subtitle
 * and whatever the caller puts below, often a list of facts. It is mounted open and keeps no
 * state, so it is the caller who closes it by no longer rendering it after onClose.
 */
import { type ReactNode, useId } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { AppPair } from '../parts/app-pair.tsx';
import { ConnectingDotsIllustration } from '../parts/connecting-dots-illustration.tsx';
import * as styles from './prompts.css.ts';

export interface PromptDialogProps {
  /** The logo of the app, 34 px. */
  icon: ReactNode;
  title: string;
  /** The id of the element that names the dialog. */
  titleId?: string;
  subtitle?: string;
  testId?: string;
  /**
   * Asks for closing only. The dialog stays until the caller removes it.
   */
  onClose: () => void;
  children: ReactNode;
}

/** What users learn before they go to the page of an app. */
export function PromptDialog({
  icon,
  title,
  titleId: ownTitleId,
  subtitle,
  testId,
  onClose,
  children,
}: PromptDialogProps) {
  const { t } = useTranslation();
  // Generated even when the caller brings an id, since hooks can't be called conditionally. The
  // caller's id wins, and the result goes to both the title and aria-labelledby.
  const id = useId();
  const titleId = ownTitleId ?? id;
  return (
    <Modal
      open
      isCentered
      width={440}
      data-testid={testId}
      aria-labelledby={titleId}
      withCloseButton={t('close_modal_aria')}
      closeButtonProps={{ variant: 'borderless', size: 'large' }}
      onRequestClose={onClose}
    >
      <div className={styles.prompt}>
        <AppPair middle={<ConnectingDotsIllustration />}>{icon}</AppPair>
        <Title id={titleId} size="medium" weightVariant="emphasized" className={styles.title}>
          {title}
        </Title>
        {subtitle && <p className={styles.subtitle}>{subtitle}</p>}
        {children}
      </div>
    </Modal>
  );
}

export interface PromptFact {
  icon: Glyph;
  /**
   * Also serves as the React key in PromptFacts, so no two facts of a list may share a title.
   */
  title: string;
  text: ReactNode;
}

export function PromptFacts({ facts }: { facts: readonly PromptFact[] }) {
  return (
    <div className={styles.facts}>
      {facts.map(({ icon, title, text }) => (
        <div key={title} className={styles.fact}>
          <UIIcon src={icon} className={styles.factSign} />
          <span>
            <span className={styles.factTitle}>{title}</span>
            {text}
          </span>
        </div>
      ))}
    </div>
  );
}
