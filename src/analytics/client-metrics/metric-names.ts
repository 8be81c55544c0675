export interface MetricId {
  /** Namespace: which area of the application measures. */
  ns: string;
  /** May be a path, such as "request/latency". */
  name: string;
}

export type Tags = Readonly<Record<string, string>>;

// The cloud refuses whole reports for one wrong name, so each is checked where it is made. All of
// these give back what they got, or throw.

export function validateMetric(metric: MetricId): MetricId {
  validateNamespace(metric.ns);
  validateMetricName(metric.name);
  return metric;
}

export function validateNamespace(namespace: string): string {
  return validate('namespace', namespace, /^[\w.-]*$/);
}

export function validateMetricName(name: string): string {
  return validate('metric name', name, /^[\w/.-]*$/);
}

export function validateTags(tags: Tags): Tags {
  return Object.fromEntries(
    Object.entries(tags).map(([name, value]) => [
      validate('tag name', name, /^[\w.-]*$/),
      validate('tag value', value),
    ]),
  );
}

const maxLength = 256;

/** Without a pattern any character may stand anywhere. */
function validate(label: string, identifier: string, allowed?: RegExp): string {
  const problems = findProblems(identifier, allowed);
  if (problems.length === 0) return identifier;
  throw new Error(`${label} identifier '${String(identifier)}' is invalid: ${problems.join()}`);
}

function findProblems(identifier: unknown, allowed: RegExp | undefined): string[] {
  if (typeof identifier !== 'string') return ['identifier is not a string'];
  const problems: string[] = [];
  if (allowed && /^[^A-Za-z0-9]/.test(identifier)) problems.push('invalid prefix');
  if (allowed && !allowed.test(identifier)) problems.push('invalid characters');
  if (identifier.length > maxLength) problems.push(`exceeds ${maxLength} characters`);
  if (identifier === '') problems.push('is empty');
  return problems;
}
