export type MetricTags = Record<string, string | number | boolean>;

/** A remote counter's increment or a remote stat's value. */
export interface MetricRecord {
  metric: { ns: string; name: string };
  value: number;
  tags?: MetricTags;
}

/** A value that stays on this machine, for the developers' metrics view. */
export interface DisplayStat {
  /** Namespace, "/" and the metric's name. */
  metricName: string;
  valueMs: number;
  isRemote?: boolean;
}
