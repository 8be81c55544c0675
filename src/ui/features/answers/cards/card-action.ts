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

/** The values by their keys, which may repeat. */
export function readCardAction({ params = [] }: CardAction): [key: string, value: string][] {
  return params.map(({ key = '', value }) => [
    key,
    value && 'string_value' in value ? String(value.string_value) : '',
  ]);
}
