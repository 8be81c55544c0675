import type { Observable } from 'rxjs';

export type SurveyAttributes = Record<string, string | number | boolean>;

export interface SurveyEvent {
  event: string;
  properties: Record<string, unknown>;
}

/** What surveys in the application are chosen by, and when they are shown. */
export interface SurveyFeedbackService {
  updateAttributes(attributes: SurveyAttributes): Promise<void>;
  /** With `alsoAsJourney` it also counts as a step of the user's way through the application. */
  publishEvent(event: string, properties: Record<string, unknown>, alsoAsJourney: boolean): void;
  listenForSurveyPresented(): Observable<void>;
  listenForSurveyClosed(): Observable<void>;
  startReportSurveyAttributesJob(): void;
  cancelReportSurveyAttributesJob(): void;

  // For the survey client of the interface.
  _listenForSurveyPublishEvent(): Observable<SurveyEvent>;
  _listenForSurveyAttributes(): Observable<SurveyAttributes>;
  _publishSurveyPresented(): void;
  _publishSurveyClosed(): void;
}

declare module '#mesh/services.ts' {
  interface Services {
    feedback: SurveyFeedbackService;
  }
}
