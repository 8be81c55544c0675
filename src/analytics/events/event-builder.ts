import type { QepEvent } from '#services/product-logging/contract.ts';

type Properties = Readonly<Record<string, unknown>>;

/** Makes the product events of one kind. They all have the given properties unless they say otherwise. */
export function eventBuilder(
  action: string,
  object: string,
  eventClass = 'vesk',
  common?: Properties,
): (properties?: Properties) => QepEvent {
  return (properties) => ({
    class: eventClass,
    action,
    object,
    properties: { ...common, ...properties },
  });
}
