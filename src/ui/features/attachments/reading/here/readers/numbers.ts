import { roundTo } from '#runtime/round-to.ts';

/** How a workbook shows a number: by the number of a format that all know, or by a code of its own. */
export interface NumberFormat {
  id: number;
  code?: string | undefined;
}

/** What a number is shown as, where that is more than a number. */
export type NumberLook = 'date' | 'time' | 'hours' | 'percent' | Figures | Currency | undefined;

/** Postal codes and numbers of articles may begin with zeros. */
interface Figures {
  figures: number;
}

/** "€" or "USD", as it stands before or behind the number. */
interface Currency {
  before?: string;
  behind?: string;
  /** Figures behind the point. Amounts are paid in whole cents, whatever a workbook reckons with. */
  decimals: number;
}

export function readLook({ id, code }: NumberFormat): NumberLook {
  if (code === undefined) {
    if (id === 46) return 'hours';
    if ((id >= 18 && id <= 21) || id === 45 || id === 47) return 'time';
    if (id >= 14 && id <= 22) return 'date';
    return id === 9 || id === 10 ? 'percent' : undefined;
  }
  // Literal texts, colours and conditions aside.
  const signs = code.replace(/"[^"]*"|\\.|\[(?!h+\]|m+\]|s+\])[^\]]*\]/gi, '');
  if (/\[[hms]+\]/i.test(signs)) return 'hours';
  if (/[hs]/i.test(signs) && !/[yd]/i.test(signs)) return 'time';
  if (/[ymdhs]/i.test(signs)) return 'date';
  if (/^00+$/.test(signs)) return { figures: signs.length };
  return signs.includes('%') ? 'percent' : readCurrency(code);
}

/** Codes have it as "€", \€, [$€-407] or plainly. What follows a semicolon is for other numbers. */
function readCurrency(code: string): Currency | undefined {
  const [shown = ''] = code
    .replace(/\[\$([^\]-]*)[^\]]*\]/g, '$1')
    // Colours, and gaps as wide as the sign behind them.
    .replace(/\[[^\]]*\]|[_*]./g, '')
    .split(';');
  const found = /\p{Sc}|\b[A-Z]{3}\b/u.exec(shown);
  if (!found) return undefined;
  const [sign] = found;
  const gap = /[A-Z]/.test(sign) ? ' ' : '';
  const decimals = Math.max(2, /[0#?]\.([0#?]+)/.exec(shown)?.[1]?.length ?? 0);
  return found.index < shown.search(/[0#?]/)
    ? { before: `${sign}${gap}`, decimals }
    : { behind: ` ${sign}`, decimals };
}

/** As people read it in the workbook: 0.125 may be 12.5%, and 0.30000000000000004 is a sum that gives 0.3. */
export function toNumberText(value: number, look: NumberLook, countsFrom1904: boolean): string {
  // A moment of which only the hour is shown has a day as well.
  if (look === 'date' || (look === 'time' && value > 366)) return toDateText(value, countsFrom1904);
  if (look === 'hours' || look === 'time') return toTimeText(value, look);
  // Workbooks have no more digits.
  const round = (number: number) => Number(number.toPrecision(15));
  if (look === 'percent') return `${round(value * 100)}%`;
  if (look && 'figures' in look) return String(round(value)).padStart(look.figures, '0');
  const amount = round(Math.abs(value));
  if (!look) return `${value < 0 ? '-' : ''}${amount}`;
  const { before = '', behind = '', decimals } = look;
  const paid = roundTo(amount, decimals);
  return `${value < 0 && paid > 0 ? '-' : ''}${before}${paid}${behind}`;
}

/** Hours that were worked go on after 24, and may be owed. A clock begins anew. */
function toTimeText(days: number, look: 'hours' | 'time'): string {
  const seconds = Math.round(Math.abs(days) * 86_400);
  const hours = Math.floor(seconds / 3600);
  const shown = [look === 'time' ? hours % 24 : hours, Math.floor(seconds / 60) % 60, seconds % 60];
  const text = shown.map((part) => String(part).padStart(2, '0')).join(':');
  return days < 0 && seconds > 0 ? `-${text}` : text;
}

const dayMs = 86_400_000;

/**
 * Workbooks keep a moment as days, since the end of 1899 or since 1904. People would not recognise that
 * number, and neither does the assistant.
 */
function toDateText(days: number, countsFrom1904: boolean): string {
  const start = countsFrom1904 ? Date.UTC(1904, 0, 1) : Date.UTC(1899, 11, 30);
  const moment = new Date(start + Math.round(days * 86_400) * 1000);
  if (Number.isNaN(moment.getTime())) return String(days);
  const [day = '', time = ''] = moment.toISOString().slice(0, 19).split('T');
  if (days < 1) return time;
  return moment.getTime() % dayMs === 0 ? day : `${day} ${time}`;
}
