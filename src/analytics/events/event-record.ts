/*
 * Reads the class, names, surface, state and properties of an event, whichever of three forms it
 * has: plain record, typed message or exposure event. The getters ask isQepEvent and isTypedEvent
 * for the form and take the values from there. Where a value can't be found they give undefined,
 * an empty object or a fallback text, so callers can handle incomplete events too.
 */
import type { QepEvent } from '#services/product-logging/contract.ts';
import { convertCamelToSnakeCase } from './event-names.ts';
import {
  isTypedEvent,
  ownPlaces,
  type TypedEvent,
  typedEventClass,
  typedEventNames,
  typedEventProperties,
} from './typed-event.ts';

export type { QepEvent, TypedEvent };

/** Tells that the user has met a feature flag. The cloud takes it as it is. */
export interface ExposureEvent {
  '.tag': 'quenmar_exposure_event';
  feature: string;
  experiment_variant: string;
  population_id: string;
  identity_gid: string;
  quenmar_metadata_json: string;
}

export type AnalyticsEvent = QepEvent | TypedEvent | ExposureEvent;

export function isQuenmarExposureEvent(event: AnalyticsEvent): event is ExposureEvent {
  // The other forms may have no ".tag" at all, hence the check that it exists.
  return '.tag' in event && event['.tag'] === 'quenmar_exposure_event';
}

export function getEventClass(event: AnalyticsEvent): string | undefined {
  if (isQepEvent(event)) return event.class;
  return isTypedEvent(event) ? typedEventClass(event) : undefined;
}

export function getEventAction(event: AnalyticsEvent): string | undefined {
  return names(event).action;
}

export function getEventObject(event: AnalyticsEvent): string | undefined {
  return names(event).object;
}

/** Such as "select.vesk_login". */
export function getEventName(event: AnalyticsEvent): string | undefined {
  const { action, object } = names(event);
  // Half a name counts as none: with an action but no object the result is undefined.
  return action && object ? `${action}.${object}` : undefined;
}

export function hasValidEventName(event: AnalyticsEvent): boolean {
  // Exposure events have no action or object, so they need this exception to count as valid.
  return isQuenmarExposureEvent(event) || getEventName(event) !== undefined;
}

export function getEventActionSurface(event: AnalyticsEvent): string | undefined {
  // Typed events carry the surface as a field of their own, records among their properties. An
  // empty surface counts as none.
  const holder = isTypedEvent(event) ? event : (recordProperties(event) ?? {});
  const surface: unknown = Reflect.get(holder, 'actionSurface');
  return surface ? String(surface) : undefined;
}

export function getEventState(event: AnalyticsEvent): string {
  // States are looked up in records alone; other events, and records whose state is empty, get the
  // fallback.
  return String(recordProperties(event)?.eventState || 'unknown_event_state');
}

/** As they travel: texts under names in snake_case. */
export function getEventProperties(event: AnalyticsEvent): Record<string, string> {
  if (isTypedEvent(event)) return typedEventProperties(event);
  const texts: Record<string, string> = {};
  for (const [name, value] of Object.entries(recordProperties(event) ?? {})) {
    // Just null and undefined are left out, so false, 0 and empty texts are sent. The names in
    // ownPlaces are skipped here.
    if (ownPlaces.has(name) || value === undefined || value === null) continue;
    // For example, numAnswersProvided with the value 2 becomes num_answers_provided with "2".
    texts[convertCamelToSnakeCase(name)] = String(value);
  }
  return texts;
}

/**
 * The same event as plain data, which can be stored: the events of message classes lose their class
 * there, and properties may be anything.
 */
export function toPlainEvent(event: AnalyticsEvent): QepEvent | ExposureEvent {
  if (isQuenmarExposureEvent(event)) return event;
  // The result can go through the getters again. Names already in snake_case have no capitals left
  // to convert, and actionSurface and eventState keep the spelling under which the getters look
  // for them. A missing action or object becomes an empty text, which isQepEvent refuses, so the
  // gap isn't hidden.
  return {
    class: getEventClass(event) ?? 'unknown',
    action: getEventAction(event) ?? '',
    object: getEventObject(event) ?? '',
    properties: {
      ...getEventProperties(event),
      actionSurface: getEventActionSurface(event),
      eventState: getEventState(event),
    },
  };
}

function names(event: AnalyticsEvent): { action?: string; object?: string } {
  // A record has both fields itself and can be returned as it is.
  if (isQepEvent(event)) return event;
  return isTypedEvent(event) ? typedEventNames(event) : {};
}

function recordProperties(event: AnalyticsEvent): QepEvent['properties'] {
  return isQepEvent(event) ? event.properties : undefined;
}

/** Events also come from other processes, where a mistake may have left something out. */
function isQepEvent(event: AnalyticsEvent): event is QepEvent {
  // All three must be present and not empty. A record with the action "click" and the object
  // "thing" but no class fails, and so gets no name from its fields.
  return (
    'class' in event &&
    'action' in event &&
    'object' in event &&
    Boolean(event.class && event.action && event.object)
  );
}
