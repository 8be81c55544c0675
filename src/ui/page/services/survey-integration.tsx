import { useSurveyIntegration } from '#analytics/survey/use-survey-integration.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getIsLauncher } from '#runtime/environment.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** Surveys in the main window. The launcher is gone too soon for them. */
export function SurveyIntegration() {
  const account = useAccount();
  useSurveyIntegration({
    surface: 'desktop',
    environmentId: buildSettings.surveyEnvironmentId,
    publicAccountId: decode(account?.public_account_id),
    disabled: getIsLauncher(),
  });
  return null;
}

/** The cloud writes the id in Base64. */
function decode(id: string | undefined): string | undefined {
  try {
    return id && atob(id);
  } catch {
    return undefined;
  }
}
