/*
 * Collects the team's name, its size and the user's kind of work, then stores them and goes on.
 * Each of the three values is what the user has entered here or, failing that, what was stored
 * before. The form below is controlled by this component, while the agreement is held by the
 * parent. Submitting runs save inside a guard that shows failures and frees the button again, so
 * onNext is reached only after the writes have succeeded.
 */
import { useEffect, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useProfilingCompanySize, useProfilingKindOfWork } from '#ui/features/chat/entry.ts';
import { describeFailure } from '#ui/page/queries/describe-failure.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useApps } from '../apps/use-apps.ts';
import type { StepProps } from '../flow/use-desktop-onboarding-steps.ts';
import { OnboardingStepFooter } from '../frame/onboarding-step-footer.tsx';
import { OnboardingStepLayout } from '../frame/onboarding-step-layout.tsx';
import { onboardingStepViewEvent } from '../onboarding-events.ts';
import { ProfilingNuxSurgeForm } from './profiling-nux-surge-form.tsx';
import { maxTeamNameLength } from './team-name-field.tsx';

const log = tagged('team-step');
const stepName = 'profiling_nux_surge';
const common = { onboardingStep: stepName, veskOnboardingVariant: 'self_serve_v3' };

/** Asks who sets up a team for its name and size, and for what they do. */
export function OnboardingProfilingStepNuxSurge({
  place,
  onNext,
  hasAgreed,
  onAgree,
}: StepProps & { hasAgreed: boolean; onAgree: (hasAgreed: boolean) => void }) {
  const { t } = useTranslation();
  useEffect(
    () => reportPlainQepEvent(onboardingStepViewEvent({ ...common, selfServeIsTeamAdmin: true })),
    [],
  );
  // The apps are there when the user comes to them.
  useApps();
  const storedName = useAccount()?.team?.name ?? '';
  const { companySize: storedSize, submitCompanySize } = useProfilingCompanySize();
  const { role, submitKindOfWork } = useProfilingKindOfWork();
  // What is typed stays when the stored values come late.
  const [ownName, setOwnName] = useState<string>();
  const [ownSize, setOwnSize] = useState<string>();
  const [ownWork, setOwnWork] = useState<string>();
  const [isSaving, setIsSaving] = useState(false);
  // An emptied field is '' and not undefined, so it stays empty instead of jumping back to the
  // stored name.
  const name = ownName ?? storedName;
  const size = ownSize ?? storedSize;
  const work = ownWork ?? role[0];
  const isNameChanged = name !== storedName;
  // The limit applies to a changed name only. A stored name of 25 characters passes untouched, but
  // one edited down to 21 doesn't, as the limit is 20.
  const isNameValid = name !== '' && (!isNameChanged || name.length <= maxTeamNameLength);

  const save = async () => {
    if (!size || !work) return;
    // This is awaited before the rest, so when it fails no answer has been sent yet.
    await getp('user-metadata').setUserMetadata({ VESK_USAGE_DISCLAIMER_SHOWN: 'true' });
    await Promise.all([submitCompanySize(size), submitKindOfWork([work])]);
    // An unchanged name isn't sent at all. If the new name is refused, the user stays here with a
    // message although size and work are already stored; the next try sends those again.
    if (!isNameChanged || (await getp('vesk-auth').setTeamName(name))) return onNext();
    showSnackbar({ title: t('error_updating_team_name') });
  };
  const submit = async () => {
    // A further submit is dropped while one is being saved.
    if (isSaving) return;
    setIsSaving(true);
    try {
      await save();
    } catch (error) {
      log.errorRemoteNoPii('The answers about the team were not stored', error);
      showSnackbar({ title: describeFailure(error) });
    } finally {
      // Runs after success, failure and the early return alike, so the button can't stay in its
      // loading state.
      setIsSaving(false);
    }
  };
  return (
    <OnboardingStepLayout
      title={t('self_serve_profiling_title')}
      subtitle={t('self_serve_profiling_nux_surge_description')}
      onSubmit={submit}
      foot={
        <OnboardingStepFooter
          place={place}
          stepName={stepName}
          isNextDisabled={!hasAgreed || !isNameValid || !size || !work}
          isNextLoading={isSaving}
        />
      }
    >
      <ProfilingNuxSurgeForm
        name={name}
        size={size}
        work={work}
        hasAgreed={hasAgreed}
        onAgree={onAgree}
        onNameChange={setOwnName}
        onSizeChange={setOwnSize}
        onWorkChange={setOwnWork}
      />
    </OnboardingStepLayout>
  );
}
