import type { Observable } from 'rxjs';
import type { DisplayStat, MetricRecord, MetricTags } from '#runtime/metrics/metric-record.ts';

/** What the developers' metrics view shows of one metric. */
export interface DisplayEntry {
  isRemote: boolean;
  tags: Record<string, string[]>;
  stats: number[];
  count: number;
}

export type DisplayStatsByName = Record<string, DisplayEntry>;

/** Collects the metrics of every process and sends the remote ones to the cloud. */
export interface OperationalMetricsService {
  counter(metric: MetricRecord['metric'], value: number, tags?: MetricTags): void;
  stats(metric: MetricRecord['metric'], value: number, tags?: MetricTags): void;
  flush(): Promise<void>;
  countersBatch(records: MetricRecord[]): void;
  statsBatch(records: MetricRecord[]): void;
  getDisplayStats(): DisplayStatsByName;
  addDisplayStat(name: string, value: number, tags?: MetricTags, isRemote?: boolean): void;
  batchAddDisplayStat(stats: DisplayStat[]): void;
  clearDisplayStats(): void;
  displayStatsByNameObservable(): Observable<DisplayStatsByName>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'operational-metrics': OperationalMetricsService;
  }
}
