/*
 * Turns a card as a model wrote it into the shape the page draws. isRawCard guards the entrance by
 * checking the three fields that can't be done without; normalizeDailyBriefCard then reads each
 * further part with a reader of its own. Readers take unknown values and give back an empty result
 * for what they can't use, so one bad field costs that field and not the card. Empty parts are
 * left out of the result instead of being set to undefined.
 */
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { isRecord } from '#mesh/is-record.ts';
import {
  getConnectorInfoDisplayName,
  getConnectorType,
  isKnownConnectorType,
} from '#ui/features/connectors/entry.ts';
import {
  type DailyBriefCard,
  type DailyBriefMetric,
  type DailyBriefPerson,
  type DailyBriefReasoning,
  getDailyBriefCardLayout,
} from './brief-card.ts';
import { buildDailyBriefFooter } from './card-footer.ts';
import { normalizeDailyBriefItems } from './card-items.ts';

/** A card as a language model has written it: every further field may be anything. */
export type RawCard = Record<string, unknown> & { id: string; type: string; priority: number };

/**
 * Number.isFinite also turns away numbers written as strings, and NaN, which would upset sorting
 * by priority.
 */
export function isRawCard(value: unknown): value is RawCard {
  return (
    isRecord(value) &&
    typeof value.id === 'string' &&
    typeof value.type === 'string' &&
    Number.isFinite(value.priority)
  );
}

export function normalizeDailyBriefCard(raw: RawCard): DailyBriefCard {
  const { id, type, priority, imageUrl } = raw;
  const title = typeof raw.title === 'string' && markdownToPlainText(raw.title);
  const summary = markdownToPlainText(findSummary(raw));
  const source = readSource(raw.source);
  const footer = buildDailyBriefFooter(raw);
  // The first name that is neither null nor undefined wins, even if its value is empty or no list
  // at all. Then the later names aren't tried.
  const items = normalizeDailyBriefItems(
    filledList(raw.items ?? raw.tasks ?? raw.relatedItems ?? raw.documents),
  );
  // The place is counted in the raw list, before unusable metrics are dropped. Ids stay unique
  // within the card, but may have gaps: a-metric-0, a-metric-2.
  const metrics = filledList(raw.trends ?? raw.metrics).flatMap((metric, place) =>
    readMetric(metric, `${id}-metric-${place}`),
  );
  const people = filledList(raw.people ?? raw.teammates).flatMap(readPerson);
  const reasoning = readReasoning(raw.reasoning);
  return {
    id,
    type,
    priority,
    layout: getDailyBriefCardLayout(raw),
    ...(title && { title }),
    ...(summary && { summary }),
    ...(source && { source }),
    ...(footer && { footer }),
    ...(items.length > 0 && { items }),
    ...(metrics.length > 0 && { metrics }),
    ...(people.length > 0 && { people }),
    ...(typeof imageUrl === 'string' &&
      imageUrl && { media: { urls: [imageUrl] as const, mode: 'single' as const } }),
    ...(reasoning && { reasoning }),
  };
}

const filledList = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

function findSummary(raw: RawCard): string {
  // An empty summary still stops ?? from reaching highlightText. The search then goes on with
  // content and the names after it.
  const told = raw.summary ?? raw.highlightText;
  if (typeof told === 'string' && told) return told;
  const other = raw.content ?? raw.description ?? raw.body ?? raw.text ?? raw.message;
  return typeof other === 'string' ? other : '';
}

function readSource(source: unknown): DailyBriefCard['source'] {
  // A source may be a record or just a name. A name alone is also tried as the connector, and so
  // is the label of a record without iconKey.
  const { label, iconKey = label }: Record<string, unknown> = isRecord(source)
    ? source
    : { label: source };
  const type = typeof iconKey === 'string' ? getConnectorType(iconKey) : '';
  const known = isKnownConnectorType(type) ? type : undefined;
  // The label of a record wins as it was written. A plain name gives way to the display name of
  // the connector it belongs to, and is used itself only when there is none.
  const name =
    (isRecord(source) && typeof label === 'string' && label) ||
    getConnectorInfoDisplayName({ connectorName: known }) ||
    (typeof label === 'string' && label);
  return name ? { label: name, ...(known && { iconKey: known }) } : undefined;
}

/**
 * A list of one or none, so that flatMap drops what has no label. A missing value becomes an empty
 * string and doesn't cost the metric.
 */
function readMetric(metric: unknown, id: string): DailyBriefMetric[] {
  if (!isRecord(metric)) return [];
  const label = textOf(metric.label) || textOf(metric.title) || textOf(metric.name);
  if (!label) return [];
  const { direction } = metric;
  // A change of 0 is kept, since textOf makes it the string "0", which is truthy.
  const change = textOf(metric.change);
  return [
    {
      id,
      label,
      value: textOf(metric.value),
      ...(change && { change }),
      ...((direction === 'up' || direction === 'down') && { direction }),
    },
  ];
}

/**
 * Takes a record or a bare name. Someone with only an email is shown by it.
 */
function readPerson(person: unknown): DailyBriefPerson[] {
  const { name, email }: Record<string, unknown> = isRecord(person) ? person : { name: person };
  const shownName = textOf(name) || textOf(email);
  if (!shownName) return [];
  return [{ name: shownName, ...(typeof email === 'string' && email && { email }) }];
}

function textOf(value: unknown): string {
  if (typeof value === 'number') return String(value);
  return typeof value === 'string' ? markdownToPlainText(value) : '';
}

function readReasoning(raw: unknown): DailyBriefReasoning | undefined {
  if (!isRecord(raw) || typeof raw.reasoning !== 'string') return undefined;
  const reasoning = markdownToPlainText(raw.reasoning);
  if (!reasoning) return undefined;
  // These three are taken out so that an odd label or confidence can't slip through with the
  // others, which are passed on unread. The cleaned reasoning is set after them and replaces the
  // raw one.
  const { priorityLabel, confidence, signals, ...others } = raw;
  const percent = toPercent(confidence);
  return {
    ...others,
    reasoning,
    signals: filledList(signals).filter((signal) => typeof signal === 'string'),
    ...(isPriorityLabel(priorityLabel) && { priorityLabel }),
    ...(percent !== undefined && { confidence: percent }),
  };
}

/** Some models say 0.9, others 90. */
function toPercent(confidence: unknown): number | undefined {
  // Written as a negation because NaN fails every comparison and is turned away with the negative
  // numbers.
  if (typeof confidence !== 'number' || !(confidence >= 0)) return undefined;
  // Up to and including 1 it is a share: 0.9 gives 90 and 1 gives 100. Above that it is a
  // percentage already, and 250 is cut to 100.
  return Math.min(100, Math.round(confidence <= 1 ? confidence * 100 : confidence));
}

function isPriorityLabel(label: unknown): label is 'high' | 'medium' | 'low' {
  return label === 'high' || label === 'medium' || label === 'low';
}
