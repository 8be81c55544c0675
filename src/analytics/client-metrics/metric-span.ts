import type { Tags } from './metric-names.ts';

/** One recorded number. */
export interface MetricSpan {
  type: 'histogram';
  namespace: string;
  metricName: string;
  tags: Tags;
  samples: number[];
}

/** One observed value of a metric that counts how many different ones there are. */
export interface MetricSetSpan {
  type: 'set';
  namespace: string;
  metricName: string;
  tags: Tags;
  value: string;
}

/** Takes all that is recorded. */
export interface MetricSink {
  recordSpan(span: MetricSpan): void;
  recordSetSpan(span: MetricSetSpan): void;
}

export class NoOpSink implements MetricSink {
  recordSpan(): void {}
  recordSetSpan(): void {}
}
