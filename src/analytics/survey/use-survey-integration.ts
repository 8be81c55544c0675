/*
 * Two effects run side by side unless surveys are disabled. The first feeds an adapter with two
 * streams of the feedback service and tells that service when a survey was presented or closed.
 * The second subscribes to the service's own stream of presented surveys and reports an analytics
 * event for each.
 */
import { useEffect } from 'react';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useAnalytics } from '../events/analytics-context.ts';
import { SurveyClientAdapter } from './survey-client-adapter.ts';

export interface SurveyIntegrationProps {
  /** What shows the surveys, such as "desktop". */
  surface: string;
  environmentId: string;
  /** True in windows that show no surveys. */
  disabled: boolean;
  publicAccountId: string | undefined;
}

const log = tagged('survey-integration');

/** Shows surveys in this window for as long as it lasts, and reports that the user saw one. */
export function useSurveyIntegration(props: SurveyIntegrationProps): void {
  const { surface, environmentId, disabled, publicAccountId } = props;
  const { reportQepEvent } = useAnalytics();

  useEffect(() => {
    if (disabled) return;
    const feedback = getp('feedback');
    const adapter = new SurveyClientAdapter(
      environmentId,
      followStream(() => get('feedback')._listenForSurveyPublishEvent()),
      followStream(() => get('feedback')._listenForSurveyAttributes()),
      () => void feedback._publishSurveyPresented().catch(logFailure),
      () => void feedback._publishSurveyClosed().catch(logFailure),
    );
    // Runs also before an adapter for another environment is made, so this hook never holds two at
    // once.
    return () => adapter.dispose();
  }, [disabled, environmentId]);

  // Kept apart from the adapter's effect: a change of account or surface renews only this
  // subscription and leaves the adapter alone.
  useEffect(() => {
    if (disabled) return;
    const presented = followStream(() => get('feedback').listenForSurveyPresented());
    const subscription = presented.subscribe(() => {
      const properties = { veskSurface: surface, externalUserId: publicAccountId };
      const event = { class: 'vesk', action: 'shown', object: 'vesk_survey', properties };
      reportQepEvent(event);
    });
    return () => subscription.unsubscribe();
  }, [disabled, publicAccountId, surface, reportQepEvent]);
}

/**
 * Ends the publishing promises, which nobody awaits, so that a failure is logged rather than left
 * as an unhandled rejection.
 */
function logFailure(error: unknown): void {
  log.warnRemoteNoPii('Nobody could be told of a survey', error);
}
