/*
 * Picks the connector cards out of an answer's components and gives null for other kinds. The
 * card's module is imported separately through latePart; only its props type is imported directly,
 * which costs nothing at run time.
 */
import type { AnswerCardRenderer } from '#ui/features/answers/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import type { ConnectorCardMessageProps } from './connector-card-message.tsx';

const ConnectorCardMessage = latePart<ConnectorCardMessageProps>(
  async () => (await import('./connector-card-message.tsx')).ConnectorCardMessage,
);

/** Draws the cards of answers that propose to connect an app. */
export function connectorCardRenderer(): AnswerCardRenderer {
  return ({ component, ask }) =>
    component['.tag'] === 'connector_card' ? (
      <ConnectorCardMessage connectorId={component.connector_id ?? ''} ask={ask} />
    ) : null;
}
