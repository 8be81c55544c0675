import type { ReactNode } from 'react';
import type { FlairAction, FlairComponent, FlairEnvelope } from '#chat-model/flair.ts';

/** A card of an answer, for whoever draws it. */
export interface AnswerCard<Component extends FlairComponent = FlairComponent> {
  envelope: FlairEnvelope;
  component: Component;
  /** Tells the assistant what the user did with the card. Absent where nobody would hear it. */
  act?: (action: Pick<FlairAction, 'action_id' | 'params'>) => Promise<void>;
  /** Asks in the user's name. */
  ask?: (question: string) => Promise<void>;
}

/** Draws the cards that it knows and nothing for the others. The first element wins. */
export type AnswerCardRenderer = (card: AnswerCard) => ReactNode;
