import { isRecord } from '#mesh/is-record.ts';
import type { SurveyAttributes } from '#services/survey-feedback/contract.ts';

/** Shows surveys to users whom they concern, when something happens that they are about. */
export interface SurveyClient {
  setUserId(id: string): void;
  setAttributes(attributes: SurveyAttributes): void;
  /** May bring up a survey. */
  track(event: string, properties: Readonly<Record<string, unknown>>): void;
  on(notification: 'presented' | 'closed', listener: () => void): void;
  /** Ends all surveys and notifications. */
  dispose(): void;
}

export interface SurveyClientOptions {
  /** The account whose surveys they are. */
  environmentId: string;
  /** Page of the surveys; empty where there are none. */
  pageUrl: string;
  dismissOnPageChange: boolean;
  styles: Readonly<Record<'question' | 'caption', TextStyle>>;
}

interface TextStyle {
  fontWeight: number;
  /** Pixels. */
  fontSize: number;
  lineHeight: number;
}

/**
 * Surveys are a page of their own in a corner of the window. It gets told what happens, decides by
 * itself whether to ask something, and answers with messages: "presented", with its height, and
 * "closed".
 */
export function createSurveyClient(options: SurveyClientOptions): SurveyClient {
  const { environmentId, pageUrl, dismissOnPageChange, styles } = options;
  const listeners = { presented: new Set<() => void>(), closed: new Set<() => void>() };
  const lifetime = new AbortController();
  const { signal } = lifetime;
  const origin = pageUrl && new URL(pageUrl, location.href).origin;
  const frame = document.createElement('iframe');
  Object.assign(frame.style, {
    position: 'fixed',
    right: '16px',
    bottom: '16px',
    width: '360px',
    border: '0',
    colorScheme: 'normal',
  });
  frame.hidden = true;

  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  const send = async (message: Record<string, unknown>) => {
    if (!pageUrl) return;
    await loaded;
    frame.contentWindow?.postMessage(message, origin);
  };
  const close = () => {
    if (frame.hidden) return;
    frame.hidden = true;
    for (const listener of listeners.closed) listener();
  };

  const onMessage = ({ source, origin: sender, data }: MessageEvent) => {
    if (source !== frame.contentWindow || sender !== origin || !isRecord(data)) return;
    if (data.type === 'closed') close();
    if (data.type !== 'presented' || !frame.hidden) return;
    frame.style.height = `${Number(data.height) || 240}px`;
    frame.hidden = false;
    for (const listener of listeners.presented) listener();
  };
  const onPageChange = () => {
    void send({ type: 'dismiss' });
    close();
  };

  if (pageUrl) {
    addEventListener('message', onMessage, { signal });
    if (dismissOnPageChange) addEventListener('hashchange', onPageChange, { signal });
    frame.src = pageUrl;
    document.body.append(frame);
    void send({ type: 'configure', environmentId, styles });
  }
  return {
    setUserId: (userId) => void send({ type: 'user', userId }),
    setAttributes: (attributes) => void send({ type: 'attributes', attributes }),
    track: (event, properties) => void send({ type: 'event', event, properties }),
    on: (notification, listener) => void listeners[notification].add(listener),
    dispose() {
      lifetime.abort();
      frame.remove();
    },
  };
}
