/*
 * Shows the checkbox for the services agreement, with both links placed inside the translated
 * sentence. The state belongs to the parent, which gets the new value on each change and decides
 * what depends on it.
 */
import { TranslatedText } from '#i18n/translated-text.tsx';
import { buildSettings } from '#runtime/build-settings.ts';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Link } from '#ui/design/text/link.tsx';

export interface ServicesAgreementProps {
  hasAgreed: boolean;
  onAgree: (hasAgreed: boolean) => void;
}

/** Nobody sets up a team without it. */
export function ServicesAgreement({ hasAgreed, onAgree }: ServicesAgreementProps) {
  // Both links open a new tab, so what has been entered in the step isn't lost. Here noreferrer
  // also keeps the new page from reaching this one.
  const outside = { target: '_blank', rel: 'noreferrer', display: 'inline' } as const;
  return (
    <FormLabel
      variant="control"
      withControl={
        <Checkbox checked={hasAgreed} onChange={(event) => onAgree(event.target.checked)} />
      }
    >
      <TranslatedText
        i18nKey="onboarding_services_agreement"
        components={{
          agreementLink: <Link {...outside} href={buildSettings.servicesAgreementUrl} />,
          limitsLink: <Link {...outside} href={buildSettings.usageLimitsUrl} />,
        }}
      />
    </FormLabel>
  );
}
