import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import type { AnswerCard } from '../answer-card.ts';

/**
 * What the user has just done with a card. It is forgotten when the assistant has ended: the answer may
 * have failed, and then the card is open again.
 */
export function useUntilAnswered<Value>(
  act: AnswerCard['act'],
  nothing: Value,
): [Value, Dispatch<SetStateAction<Value>>] {
  const [done, setDone] = useState(nothing);
  const isOpen = act !== undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: when the card can be used again
  useEffect(() => setDone(nothing), [isOpen]);
  return [done, setDone];
}
