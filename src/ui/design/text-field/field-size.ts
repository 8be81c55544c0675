export type FieldSize = 'small' | 'medium' | 'large';

/** "standard" is an older name of "medium". */
export function normalizeFieldSize(size: FieldSize | 'standard'): FieldSize {
  return size === 'standard' ? 'medium' : size;
}
