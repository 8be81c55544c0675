import type { CardAction } from '../answer-card.ts';

/** Only texts travel. */
export function toCardAction(
  actionId: string,
  values: readonly (readonly [key: string, value: string])[] = [],
): CardAction {
  const params = values.map(([key, value]) => ({
    key,
    value: { '.tag': 'string_value' as const, string_value: value },
  }));
  return { action_id: actionId, params };
}
