/** How a workbook shows a number: by the number of a format that all know, or by a code of its own. */
export interface NumberFormat {
  id: number;
  code?: string | undefined;
}

export function isDateFormat({ id, code }: NumberFormat): boolean {
  if (code === undefined) return (id >= 14 && id <= 22) || (id >= 45 && id <= 47);
  // Literal texts, colours and conditions aside.
  return /[ymdhs]/i.test(code.replace(/"[^"]*"|\\.|\[(?!h+\]|m+\]|s+\])[^\]]*\]/gi, ''));
}

const dayMs = 86_400_000;

/**
 * Workbooks keep a moment as days, since the end of 1899 or since 1904. People would not recognise that
 * number, and neither does the assistant.
 */
export function toDateText(days: number, countsFrom1904: boolean): string {
  const start = countsFrom1904 ? Date.UTC(1904, 0, 1) : Date.UTC(1899, 11, 30);
  const moment = new Date(start + Math.round(days * 86_400) * 1000);
  if (Number.isNaN(moment.getTime())) return String(days);
  const [day = '', time = ''] = moment.toISOString().slice(0, 19).split('T');
  if (days < 1) return time;
  return moment.getTime() % dayMs === 0 ? day : `${day} ${time}`;
}
