import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

const log = tagged('qep');
const hint =
  'If this event should be excluded from validation, update packages/service-product-logging/service/validation';

/** Names of events, each of which one report is enough for. */
const reported = new Set<string>();

/**
 * Tells developers of events that lack a property which they need to be of use. Such an event is sent
 * all the same.
 */
export function validateQepEvent(event: QepEvent, { toCrashReporter = true } = {}): void {
  const name = `${event.action}.${event.object}`;
  if (reported.has(name) || exemptEvents.has(name)) return;
  const { properties } = event;
  const report = (what: string, property: string) => {
    reported.add(name);
    const parts = [name, what, property];
    if (toCrashReporter && hasCrashReporterClient()) {
      crashReporterClient.captureMessage(parts.join(' '));
    }
    log.infoRemoteNoPii(...parts, hint);
  };

  for (const property of properties ? universalProperties : []) {
    if (!(property in (properties ?? {}))) report('is missing universal property', property);
  }
  const kind = stackPropertyKind(event, name);
  for (const property of kind ? stackProperties[kind] : []) {
    if (!properties?.[property]) report(`is missing ${kind} property`, property);
  }
}

const universalProperties = [
  'veskSurface',
  'veskActionSurface',
  'featureLine',
  'buildVersion',
  'environment',
  'deviceId',
  'operatingSystem',
  'startTimeMs',
];

const exemptEvents: ReadonlySet<string> = new Set([
  'exposure.quenmar',
  'exposure.vesk_experiment_kit',
  'finish.vesk_login',
  'open.vesk_settings',
  'shown.vesk_empty_state_component',
  'shown.vesk_navigation_sidebar',
  'judge_relevance.vesk_search_result',
]);

/** By them an event can be told to belong to a stack or to the suggestion of one. */
const stackProperties = {
  'organize/stacks': ['stackId', 'unhashedStackId'],
  'organize/ml': ['predictionIdHash'],
};

/** These events happen where there is no single stack yet. */
const eventsWithoutStack: ReadonlySet<string> = new Set([
  'shown.stacks_page',
  'open.stacks_page',
  'click.vesk_new_stack',
  'initiate.search_for_stack',
  'shown.stacks_nux_modal',
  'dismiss.stacks_nux_modal',
]);

function stackPropertyKind(
  { object, properties }: QepEvent,
  name: string,
): keyof typeof stackProperties | undefined {
  if (!object.includes('stack') || eventsWithoutStack.has(name)) return undefined;
  if (properties?.actionSurface === 'new_stack_page') return undefined;
  return object === 'suggested_auto_stack' ? 'organize/ml' : 'organize/stacks';
}
