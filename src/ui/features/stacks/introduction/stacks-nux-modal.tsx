/*
 * Draws the dialog that introduces stacks: a title, the features and two buttons beside a
 * decorative picture. It keeps no state and has no closed form, so it shows for as long as it is
 * rendered, and the callbacks must make its owner stop rendering it. The feature rows come from a
 * constant table of message keys, which are translated only while drawing.
 */
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { People, Sparkles, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import * as styles from './stacks-nux-modal.css.ts';
import { StacksPicture } from './stacks-picture.tsx';

/**
 * The title key is also the React key of its row, so no two rows may share one.
 */
const features: readonly [icon: Glyph, titleKey: PlainMessageKey, textKey: PlainMessageKey][] = [
  [Stack, 'stacks_nux_modal_feature_curate_title', 'stacks_nux_modal_feature_curate_description'],
  [Sparkles, 'stacks_nux_modal_feature_ai_title', 'stacks_nux_modal_feature_ai_description'],
  [
    ...([People, 'stacks_nux_modal_feature_collaborate_title'] as const),
    'stacks_nux_modal_feature_collaborate_description',
  ],
];

export interface StacksNuxModalProps {
  /**
   * Serves both the close request of the dialog and the primary button, which has the focus at
   * first.
   */
  onClose: () => void;
  /**
   * Called alone, without `onClose`: whoever handles it has to close the dialog as well.
   */
  onExplore: () => void;
}

/** What stacks are good for. */
export function StacksNuxModal({ onClose, onExplore }: StacksNuxModalProps) {
  const { t } = useTranslation();
  return (
    <Modal
      open
      isCentered
      width={1024}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
    >
      <Modal.Body className={styles.body}>
        <div className={styles.text}>
          <Modal.Title size="large">{t('stacks_nux_modal_title')}</Modal.Title>
          {features.map(([icon, titleKey, textKey]) => (
            <div key={titleKey} className={styles.feature}>
              <UIIcon src={icon} width={20} height={20} className={styles.featureIcon} />
              <span>
                <strong className={styles.featureTitle}>{t(titleKey)}</strong>
                {t(textKey)}
              </span>
            </div>
          ))}
          <div className={styles.buttons}>
            <Button variant="primary" size="large" autoFocus onClick={onClose}>
              {t('stacks_nux_modal_cta_dismiss')}
            </Button>
            <Button variant="opacity" size="large" onClick={onExplore}>
              {t('stacks_nux_modal_cta_explore')}
            </Button>
          </div>
        </div>
        <StacksPicture className={styles.picture} />
      </Modal.Body>
    </Modal>
  );
}
