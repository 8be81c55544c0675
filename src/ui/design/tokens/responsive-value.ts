/** From this width of the window upward (pixels) a condition applies. */
export const breakpoints = {
  xsmall: 0,
  small: 600,
  medium: 1024,
  large: 1600,
  xlarge: 1920,
} as const;

export type WidthCondition = keyof typeof breakpoints;

/** In ascending order of width. */
export const widthConditions = Object.keys(breakpoints) as readonly WidthCondition[];

/** One entry a condition, each valid until a wider condition of the record replaces it. */
export type ValueByWidth<Value> = { [Condition in WidthCondition]?: Value | undefined };

/** A style value: plain (every width) or by width. */
export type ResponsiveValue<Value> = Value | ValueByWidth<Value>;

type Plain = string | number | boolean;

/** A plain value as a record with the entry `xsmall`; lists are no responsive form. */
export function normalizeResponsiveValue<Value extends Plain>(
  value: ResponsiveValue<Value>,
): ValueByWidth<Value> {
  if (!isByWidth(value)) return { xsmall: value };
  return Array.isArray(value) ? {} : value;
}

/** Maps a plain value to a plain result and a record entry by entry. */
export function mapResponsiveValue<Value extends Plain, Result>(
  value: ResponsiveValue<Value>,
  map: (value: Value, condition: WidthCondition) => Result,
): ResponsiveValue<Result> {
  if (!isByWidth(value)) return map(value, 'xsmall');
  const result: ValueByWidth<Result> = {};
  for (const condition of widthConditions) {
    const entry = value[condition];
    if (entry !== null && entry !== undefined) result[condition] = map(entry, condition);
  }
  return result;
}

/** All five conditions: each takes its own entry, else the one below it, the first the default. */
export function fillResponsiveValue<Value extends Plain>(
  value: ValueByWidth<Value>,
  defaultValue: Value,
): Record<WidthCondition, Value> {
  const xsmall = value.xsmall || defaultValue;
  const small = value.small || xsmall;
  const medium = value.medium || small;
  const large = value.large || medium;
  return { xsmall, small, medium, large, xlarge: value.xlarge || large };
}

function isByWidth<Value extends Plain>(
  value: ResponsiveValue<Value>,
): value is ValueByWidth<Value> {
  return typeof value === 'object';
}
