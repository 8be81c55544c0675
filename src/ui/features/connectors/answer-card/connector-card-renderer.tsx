import { lazy, Suspense } from 'react';
import type { AnswerCardRenderer } from '#ui/features/answers/entry.ts';

const ConnectorCardMessage = lazy(async () => ({
  default: (await import('./connector-card-message.tsx')).ConnectorCardMessage,
}));

/** Draws the cards of answers that propose to connect an app. */
export function connectorCardRenderer(): AnswerCardRenderer {
  return ({ component, ask }) =>
    component['.tag'] === 'connector_card' ? (
      <Suspense fallback={null}>
        <ConnectorCardMessage connectorId={component.connector_id ?? ''} ask={ask} />
      </Suspense>
    ) : null;
}
