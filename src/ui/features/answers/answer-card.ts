import type { ReactNode } from 'react';
import type { FlairAction, FlairComponent, FlairEnvelope } from '#chat-model/flair.ts';

/** What the user did with a card, apart from which card it was. */
export type CardAction = Pick<FlairAction, 'action_id' | 'params'>;

/** A card of an answer, for whoever draws it. */
export interface AnswerCard<Component extends FlairComponent = FlairComponent> {
  envelope: FlairEnvelope;
  component: Component;
  /**
   * Tells the assistant what the user did with the card. The text, if any, stands in the chat. Absent
   * where nobody would hear it, and while the assistant is at work.
   */
  act?: (action: CardAction, text?: string) => Promise<void>;
  /** What the user has done with it. Absent until the assistant has answered that. */
  done?: CardAction;
  /** Sends a question as if the user had written it. */
  ask?: (question: string) => Promise<void>;
}

/** Draws the cards that it knows and nothing for the others. The first element wins. */
export type AnswerCardRenderer = (card: AnswerCard) => ReactNode;
