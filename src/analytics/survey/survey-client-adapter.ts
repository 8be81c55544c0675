/*
 * Forwards two streams, events and user attributes, to a survey client that is made when the first
 * of either arrives. Attributes pile up here, so the client is handed the full set each time,
 * while events pass straight through. The client's own notifications go back to the two callbacks
 * given to the constructor. After dispose the streams no longer reach the adapter.
 */
import { type Observable, Subscription } from 'rxjs';
import { buildSettings } from '#runtime/build-settings.ts';
import type { SurveyAttributes, SurveyEvent } from '#services/survey-feedback/contract.ts';
import { createSurveyClient, type SurveyClient } from './survey-client.ts';

/**
 * Tells the survey client what the main process knows of the user and what happens. Before there is
 * anything to tell, there is no client, and so no survey.
 */
export class SurveyClientAdapter {
  readonly #environmentId: string;
  readonly #surveyPresented: () => void;
  readonly #surveyClosed: () => void;
  readonly #createClient: typeof createSurveyClient;
  readonly #subscriptions = new Subscription();
  #attributes: SurveyAttributes = {};
  #client: SurveyClient | undefined;

  constructor(
    environmentId: string,
    publishEvents: Observable<SurveyEvent> | undefined,
    attributes: Observable<SurveyAttributes> | undefined,
    surveyPresented: () => void,
    surveyClosed: () => void,
    createClient = createSurveyClient,
  ) {
    this.#environmentId = environmentId;
    this.#surveyPresented = surveyPresented;
    this.#surveyClosed = surveyClosed;
    this.#createClient = createClient;
    // Either stream may be undefined; adding undefined to a Subscription does nothing.
    this.#subscriptions.add(
      publishEvents?.subscribe(({ event, properties }) => this.publishEvent(event, properties)),
    );
    this.#subscriptions.add(attributes?.subscribe((update) => this.updateAttributes(update)));
  }

  updateAttributes(update: SurveyAttributes): void {
    const client = this.#getClient();
    if (update.publicUserId) client.setUserId(String(update.publicUserId));
    // Updates may be partial: { publicUserId: 'u', isInternal: false } followed by { isInternal:
    // true } sends both, with isInternal true. An update without a user id leaves the one set
    // before.
    this.#attributes = { ...this.#attributes, ...update };
    client.setAttributes(this.#attributes);
  }

  publishEvent(event: string, properties: Readonly<Record<string, unknown>>): void {
    this.#getClient().track(event, properties);
  }

  dispose(): void {
    // Comes first, because an event arriving after the client is gone would make a new one through
    // #getClient.
    this.#subscriptions.unsubscribe();
    this.#client?.dispose();
    this.#client = undefined;
  }

  #getClient(): SurveyClient {
    if (this.#client) return this.#client;
    const client = this.#createClient({
      environmentId: this.#environmentId,
      pageUrl: buildSettings.surveyPageUrl,
      dismissOnPageChange: true,
      styles: {
        question: { fontWeight: 500, fontSize: 16, lineHeight: 20 },
        caption: { fontWeight: 400, fontSize: 14, lineHeight: 22 },
      },
    });
    client.on('presented', this.#surveyPresented);
    client.on('closed', this.#surveyClosed);
    this.#client = client;
    return client;
  }
}
