import { useSurveyIntegration } from '#analytics/survey/use-survey-integration.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getIsLauncher } from '#runtime/environment.ts';
import { publicAccountId } from '#ui/page/sign-in/public-account-id.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** Surveys in the main window. The launcher is gone too soon for them. */
export function SurveyIntegration() {
  useSurveyIntegration({
    surface: 'desktop',
    environmentId: buildSettings.surveyEnvironmentId,
    publicAccountId: publicAccountId(useAccount()) || undefined,
    disabled: getIsLauncher(),
  });
  return null;
}
