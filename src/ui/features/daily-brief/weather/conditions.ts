import {
  Cloud,
  CloudFog,
  CloudLightning,
  CloudRain,
  CloudSnow,
  CloudSun,
  Cloudy,
  Sun,
  Thermometer,
  Wind,
} from 'lucide-react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';

export interface WeatherCondition {
  labelKey: PlainMessageKey;
  icon: Glyph;
}

/** The sign while the weather isn't known. */
export const anyWeatherIcon = createGlyph(Thermometer);

/** The first that fits wins: "Snow and rain showers" is snow, "Partly sunny" isn't sunny. */
const conditions: readonly (readonly [words: RegExp, condition: WeatherCondition])[] = [
  [/storm|thunder|lightning/i, condition('stormy', CloudLightning)],
  [/snow|sleet|flurr|blizzard/i, condition('snowy', CloudSnow)],
  [/rain|drizzle|shower/i, condition('rainy', CloudRain)],
  [/fog|mist|haz[ey]/i, condition('foggy', CloudFog)],
  [/overcast/i, condition('overcast', Cloudy)],
  [/partly|mostly (?:sunny|clear)|scattered|few clouds/i, condition('partly_cloudy', CloudSun)],
  [/cloud/i, condition('cloudy', Cloud)],
  [/sun|clear/i, condition('sunny', Sun)],
  [/wind|breez|gust/i, condition('windy', Wind)],
];

/** What the assistant says in its own words. Undefined for what we have no word for. */
export function recognizeCondition(text: string): WeatherCondition | undefined {
  return conditions.find(([words]) => words.test(text))?.[1];
}

type ConditionName =
  | 'sunny'
  | 'partly_cloudy'
  | 'cloudy'
  | 'overcast'
  | 'rainy'
  | 'snowy'
  | 'stormy'
  | 'foggy'
  | 'windy';

function condition(name: ConditionName, icon: typeof Sun): WeatherCondition {
  return { labelKey: `daily_summary_weather_${name}`, icon: createGlyph(icon) };
}
