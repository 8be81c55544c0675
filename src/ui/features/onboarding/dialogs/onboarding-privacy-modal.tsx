/*
 * Shows a centred modal with four facts about the user's content below a lock. It is open for as
 * long as it is mounted: both the modal's own request to close and the button at the foot call
 * onClose, and the caller has to take it away then.
 */
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Lock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import * as styles from './dialogs.css.ts';

/**
 * For the first and third fact, whose sentences go through TranslatedText to hold an element; the
 * others are plain strings. One object outside the component serves all renders.
 */
const bold = { bold: <b /> };

/** Says what becomes of the user's content. */
export function OnboardingPrivacyModal({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  return (
    <Modal open isCentered width={523} onRequestClose={onClose}>
      <Modal.Header>
        <span className={styles.sign}>
          <UIIcon src={Lock} width={20} height={20} />
        </span>
        <Modal.Title>{t('onboarding_privacy_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <ul className={styles.facts}>
          <li>
            <TranslatedText i18nKey="onboarding_privacy_modal_bullet_1" components={bold} />
          </li>
          <li>{t('onboarding_privacy_modal_bullet_2')}</li>
          <li>
            <TranslatedText i18nKey="onboarding_privacy_modal_bullet_3" components={bold} />
          </li>
          <li>{t('onboarding_privacy_modal_bullet_4')}</li>
        </ul>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="primary" size="xlarge" fullWidth onClick={onClose}>
          {t('onboarding_privacy_modal_button')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
