/*
 * Draws the translated small print below the feedback form, with its link to the privacy policy.
 */
import { TranslatedText } from '#i18n/translated-text.tsx';
import { buildSettings } from '#runtime/build-settings.ts';
import { Link } from '#ui/design/text/link.tsx';

/** What becomes of the feedback. */
export function FeedbackDisclaimer({ className }: { className: string }) {
  // Without an address a plain span takes the link's place, so the sentence keeps its words but
  // leads nowhere.
  const { privacyPolicyUrl } = buildSettings;
  return (
    <p className={className}>
      <TranslatedText
        i18nKey="conversation_feedback_modal_disclaimer"
        components={{
          ppLink: privacyPolicyUrl ? <Link href={privacyPolicyUrl} target="_blank" /> : <span />,
        }}
      />
    </p>
  );
}
