import { useEffect } from 'react';
import { useSurveyIntegration } from '#analytics/survey/use-survey-integration.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getIsLauncher } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { publicAccountId } from '#ui/page/sign-in/public-account-id.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

const log = tagged('survey-integration');

/** Surveys in the main window. The launcher is gone too soon for them. */
export function SurveyIntegration() {
  const account = useAccount();
  useSurveyIntegration({
    surface: 'desktop',
    environmentId: buildSettings.surveyEnvironmentId,
    publicAccountId: publicAccountId(account) || undefined,
    disabled: getIsLauncher(),
  });
  // After the above: its first report comes at once, and only those who listen get it.
  useReportSurveyAttributes(getIsLauncher() ? undefined : account?.account_id);
  return null;
}

/** Whom a survey is for depends on what the cloud knows of the user, from sign-in to sign-out. */
function useReportSurveyAttributes(accountId: string | undefined): void {
  useEffect(() => {
    if (!accountId) return;
    const feedback = getp('feedback');
    feedback.startReportSurveyAttributesJob().catch(logFailure);
    return () => void feedback.cancelReportSurveyAttributesJob().catch(logFailure);
  }, [accountId]);
}

function logFailure(error: unknown): void {
  log.warnRemoteNoPii('Surveys learn nothing of the user', error);
}
