/*
 * Shows a dialog with two translated points, one on data privacy and one on web search. The
 * translations mark places by name, and the components given here fill them. Whether it is open
 * lies with the caller, who is told through onClose.
 */
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Link } from '#ui/design/text/link.tsx';
import * as styles from './feedback.css.ts';

/** What becomes of the user's data when the assistant answers. */
export function AiDisclaimerModal({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const { helpUrl } = buildSettings;
  // In a build without a help address a hidden element takes the link's place, so the translation
  // still finds a component for its mark.
  const link = helpUrl ? <Link href={helpUrl} target="_blank" /> : <span hidden />;
  // Both link marks lead to the same help page.
  const components = { strong: <strong />, aiPrinciplesLink: link, webSearchLink: link };
  return (
    <Modal open={open} isCentered withCloseButton={t('close_modal_aria')} onRequestClose={onClose}>
      <Modal.Header>
        <Modal.Title size="small">{t('ai_disclaimer_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <ul className={styles.points}>
          <li>
            <TranslatedText i18nKey="ai_disclaimer_modal_data_privacy" components={components} />
          </li>
          <li>
            <TranslatedText i18nKey="ai_disclaimer_modal_web_search" components={components} />
          </li>
        </ul>
      </Modal.Body>
    </Modal>
  );
}
