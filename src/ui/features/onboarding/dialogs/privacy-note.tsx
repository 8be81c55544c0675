/*
 * Shows a short note with a lock, in which a link opens the privacy modal.
 */
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Lock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { learnMoreEvent } from '../onboarding-events.ts';
import * as styles from './dialogs.css.ts';
import { OnboardingPrivacyModal } from './onboarding-privacy-modal.tsx';

/** Who sees what is connected, and the way to more about it. */
export function PrivacyNote() {
  // The event goes out before the modal appears, so it counts openings, whatever the user does
  // next. showModal hands over close, which becomes the modal's onClose.
  const open = () => {
    reportPlainQepEvent(learnMoreEvent());
    showModal((close) => <OnboardingPrivacyModal onClose={close} />);
  };
  // The link is a button, since it opens a modal and leads to no other page; its words aren't
  // written here, as the translation decides where the elements stand.
  return (
    <p className={styles.note}>
      <UIIcon src={Lock} width={14} height={14} className={styles.noteSign} />
      <span>
        <TranslatedText
          i18nKey="onboarding_app_suite_privacy_note"
          components={{
            medium: <b className={styles.strong} />,
            learnMoreLink: <StylelessButton className={styles.link} onClick={open} />,
          }}
        />
      </span>
    </p>
  );
}
