/*
 * Reads action, object, class and properties from a message instance by way of its constructor.
 * The static getTypeUrl marks an object as a typed event and supplies its names, while
 * enumerations held by the same constructor turn numbers into lower-case member names. Nothing is
 * stored, so the functions can be called in any order.
 */
import { capitalize } from '#runtime/text/capitalize.ts';
import { convertCamelToSnakeCase } from './event-names.ts';

/** An instance of a generated message class, whose name says what happened: "Initiate_VeskSession". */
export interface TypedEvent {
  readonly eventClass: number | undefined;
  readonly actionSurface?: string | undefined;
}

/** Fields of an event that have a place of their own in what is sent, outside the properties. */
export const ownPlaces: ReadonlySet<string> = new Set([
  'actionSurface',
  'eventClass',
  'eventState',
]);

export function isTypedEvent(event: object): event is TypedEvent {
  return typeUrl(event) !== undefined;
}

export function typedEventNames(event: TypedEvent): { action?: string; object?: string } {
  // Only what follows the last dot counts: "pkg.Initiate_VeskSession" is split into "Initiate" and
  // "VeskSession". A third part would be ignored, and an empty part leaves its key out.
  const name = typeUrl(event)?.split('.').at(-1) ?? '';
  const [action, object] = name.split('_').map(convertCamelToSnakeCase);
  return { ...(action && { action }), ...(object && { object }) };
}

export function typedEventClass(event: TypedEvent): string | undefined {
  // An event without a class is looked up as number 0.
  return memberName(event, 'EventClass', event.eventClass || 0);
}

export function typedEventProperties(event: TypedEvent): Record<string, string> {
  const properties: Record<string, string> = {};
  for (const [name, value] of Object.entries(event)) {
    if (ownPlaces.has(name) || value === undefined || value === null) continue;
    const enumeration = capitalize(name);
    // A field "origin" with value 2 is looked up in the enumeration "Origin". Without such a
    // member it becomes "2", and 0, false or an empty string skip the lookup and are written as
    // they are.
    const member = value ? memberName(event, enumeration, value) : undefined;
    properties[convertCamelToSnakeCase(name)] = member ?? String(value);
  }
  return properties;
}

function typeUrl(event: object): string | undefined {
  const messageType = event.constructor;
  const getTypeUrl: unknown = messageType && Reflect.get(messageType, 'getTypeUrl');
  return typeof getTypeUrl === 'function' ? String(getTypeUrl.call(messageType)) : undefined;
}

/** The message's class also holds the enumerations of its fields. */
function memberName(event: TypedEvent, enumeration: string, value: unknown): string | undefined {
  const members: unknown = Reflect.get(event.constructor, enumeration);
  if (typeof members !== 'object' || members === null) return undefined;
  const member = Object.entries(members).find(([, number]) => number === value);
  return member?.[0].toLowerCase();
}
