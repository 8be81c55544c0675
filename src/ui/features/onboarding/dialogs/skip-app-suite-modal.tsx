/*
 * Asks for confirmation when the user wants to go on without an app suite, and lists three
 * benefits they would miss. It keeps no state and stays open while mounted, so the owner decides
 * through the two callbacks what happens next.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { Calendar, Sparkles } from '#ui/design/icons/glyphs.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { BenefitList } from './benefit-list.tsx';
import * as styles from './dialogs.css.ts';

export interface SkipAppSuiteModalProps {
  /**
   * Called by the borderless button. The modal doesn't call onRequestClose along with it, so the
   * owner must also take the modal away.
   */
  onConfirmSkip: () => void;
  /**
   * Dismissing the modal and pressing its primary button both end here, so the suite is skipped by
   * an explicit choice and not by closing.
   */
  onRequestClose: () => void;
}

/** Says what is missed without a suite, before the user goes on without one. */
export function SkipAppSuiteModal({ onConfirmSkip, onRequestClose }: SkipAppSuiteModalProps) {
  const { t } = useTranslation();
  return (
    <Modal open isCentered width={523} onRequestClose={onRequestClose}>
      <Modal.Header>
        <Modal.Title>{t('onboarding_skip_app_suite_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <p className={styles.text}>{t('onboarding_skip_app_suite_modal_description')}</p>
        <p className={styles.text}>{t('onboarding_skip_app_suite_modal_benefits_intro')}</p>
        <BenefitList
          benefits={[
            [Search, t('onboarding_skip_app_suite_modal_benefit_1')],
            [Sparkles, t('onboarding_skip_app_suite_modal_benefit_2')],
            [Calendar, t('onboarding_skip_app_suite_modal_benefit_3')],
          ]}
        />
      </Modal.Body>
      <Modal.Footer>
        <Button variant="borderless" tone="destructive" size="large" onClick={onConfirmSkip}>
          {t('onboarding_skip_app_suite_modal_continue_limited')}
        </Button>
        <Button variant="primary" size="large" onClick={onRequestClose}>
          {t('onboarding_skip_app_suite_modal_unlock_power')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
