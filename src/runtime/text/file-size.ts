/**
 * Divides bytes by 1024 until a unit fits, then has the translation supply the decimal sign and
 * the words around the number.
 */
const units = ['b', 'kb', 'mb', 'gb', 'tb'] as const;

type Translate = (
  key: `file_size_unit_${(typeof units)[number]}` | 'decimal_sign',
  values: { size: string },
) => string;

/** Such as "1.5 KB", in the language of the translation. */
export function formatFileSize(bytes: number, translate: Translate): string {
  let size = bytes;
  let step = 0;
  // Stops at the last unit, so 2048 * 1024 ** 4 stays "2048 TB".
  while (size >= 1024 && step < units.length - 1) {
    size /= 1024;
    step += 1;
  }
  const digits = size < 10 && step > 0 ? 1 : 0;
  const text = size.toFixed(digits);
  const decimalSign = digits > 0 ? translate('decimal_sign', { size: text }) : '';
  return translate(`file_size_unit_${units[step] ?? 'tb'}`, {
    size: text.replace('.', decimalSign),
  });
}
