import { isRecord } from '#mesh/is-record.ts';
import { getUiLocale } from './i18n.ts';

/** The day that weeks begin with for a language and region: 0 is Sunday, 6 Saturday. */
export function getFirstDayOfWeek(localeTag: string = getUiLocale()): number {
  let locale: Intl.Locale;
  try {
    locale = new Intl.Locale(localeTag);
  } catch {
    return monday;
  }
  return (
    firstDayOfRuntime(locale) ??
    firstDayOfTag(localeTag) ??
    firstDayOfRegion(locale.region ?? locale.maximize().region)
  );
}

const monday = 1;

/** The runtime counts from 1, Monday, to 7. Older ones have a property in place of the method. */
function firstDayOfRuntime(locale: Intl.Locale): number | undefined {
  const getWeekInfo: unknown = Reflect.get(locale, 'getWeekInfo');
  const info: unknown =
    typeof getWeekInfo === 'function' ? getWeekInfo.call(locale) : Reflect.get(locale, 'weekInfo');
  const firstDay = isRecord(info) ? info.firstDay : undefined;
  const isDay = typeof firstDay === 'number' && firstDay >= 1 && firstDay <= 7;
  return isDay ? firstDay % 7 : undefined;
}

/** What a user has set for all programs travels in the tag: "en-GB-u-fw-sun". */
function firstDayOfTag(tag: string): number | undefined {
  const extension = /-u-(.*?)(?:-[a-z\d]-|$)/i.exec(tag)?.[1] ?? '';
  const name = /(?:^|-)fw-([a-z]{3})(?:-|$)/i.exec(extension)?.[1]?.toLowerCase();
  const day = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'].indexOf(name ?? '');
  return day < 0 ? undefined : day;
}

function firstDayOfRegion(region = ''): number {
  const day = Object.entries(regionsByFirstDay).find(([, regions]) => regions.includes(region));
  return day ? Number(day[0]) : monday;
}

/** All others begin on Monday. */
const regionsByFirstDay: Readonly<Record<number, readonly string[]>> = {
  0: [
    ...['AG', 'AS', 'BD', 'BR', 'BS', 'BT', 'BW', 'BZ', 'CA', 'CO', 'DM', 'DO', 'ET', 'GT', 'GU'],
    ...['HK', 'HN', 'ID', 'IL', 'IN', 'IS', 'JM', 'JP', 'KE', 'KH', 'KR', 'LA', 'MH', 'MM', 'MO'],
    ...['MT', 'MX', 'MZ', 'NI', 'NP', 'PA', 'PE', 'PH', 'PK', 'PR', 'PT', 'PY', 'SA', 'SG', 'SV'],
    ...['TH', 'TT', 'TW', 'UM', 'US', 'VE', 'VI', 'WS', 'YE', 'ZA', 'ZW'],
  ],
  5: ['MV'],
  6: ['AF', 'BH', 'DJ', 'DZ', 'EG', 'IQ', 'IR', 'JO', 'KW', 'LY', 'OM', 'QA', 'SD', 'SY'],
};
