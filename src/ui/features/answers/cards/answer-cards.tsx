import { useContext } from 'react';
import type { FlairEnvelope } from '#chat-model/flair.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { WrappedErrorBoundary } from '#ui/features/omnibox/entry.ts';
import {
  AnsweredActionsContext,
  AnswerHandlersContext,
  IsAtWorkContext,
} from '../actions/answer-handlers.ts';
import type { AnswerCard as AnswerCardRecord } from '../answer-card.ts';
import { MarkdownResponse } from '../markdown/markdown-response.tsx';
import { cardRenderers } from './card-renderers.tsx';
import * as styles from './cards.css.ts';

/** What an answer shows beside its text. */
export function AnswerCards({ envelopes }: { envelopes: readonly FlairEnvelope[] }) {
  return envelopes.map((envelope, index) => (
    <AnswerCard key={envelope.envelope_id || index} envelope={envelope} />
  ));
}

/** One that can't be drawn leaves the rest of the chat alone. */
export function AnswerCard({ envelope }: { envelope: FlairEnvelope }) {
  return (
    <WrappedErrorBoundary
      errorBoundaryName="answer-card"
      fallback={<Fallback envelope={envelope} />}
      onError={reportCard}
    >
      <DrawnCard envelope={envelope} />
    </WrappedErrorBoundary>
  );
}

function reportCard(error: Error): void {
  reportLogOnlyError(error, 'A card could not be drawn', { feature: 'chat' });
}

function DrawnCard({ envelope }: { envelope: FlairEnvelope }) {
  const handlers = useContext(AnswerHandlersContext);
  const { actOnCard, ask } = useContext(IsAtWorkContext) ? {} : handlers;
  const { envelope_id = '', type_uri = '', payload_or_empty: content } = envelope;
  const done = useContext(AnsweredActionsContext)[envelope_id];
  const component = content?.['.tag'] === 'payload' ? content.component : undefined;
  if (component) {
    const act: AnswerCardRecord['act'] =
      actOnCard && ((action, text) => actOnCard({ envelope_id, type_uri, ...action }, text));
    const card = {
      envelope,
      component,
      ...(act && { act }),
      ...(done && { done }),
      ...(ask && { ask }),
    };
    for (const draw of cardRenderers) {
      const element = draw(card);
      if (element) return element;
    }
  }
  return <Fallback envelope={envelope} />;
}

/** For a card that is empty, or newer than this version. */
function Fallback({ envelope: { fallback } }: { envelope: FlairEnvelope }) {
  const { markdown, text, deeplink } = fallback ?? {};
  const words = markdown || text;
  if (!words && !deeplink) return null;
  const link = deeplink && /^https?:/i.test(deeplink) ? `\n\n<${deeplink}>` : '';
  return <MarkdownResponse text={`${words ?? ''}${link}`} className={styles.fallback} />;
}
