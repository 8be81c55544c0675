/** A label by itself, or with the variant in which it is drawn. */
export type Label<Variant extends string> = string | { label: string; variant?: Variant };

/** The label with its variant: its own, else that of the place where it stands. */
export function normalizeLabel<Variant extends string>(
  label: Label<Variant> | null | undefined,
  contextVariant: Variant,
): { label: string; variant: Variant } | undefined {
  if (label === null || label === undefined) return undefined;
  if (typeof label === 'string') return { label, variant: contextVariant };
  return { label: label.label, variant: label.variant ?? contextVariant };
}
