/*
 * Asks the assistant for the weather of a place and turns its free text into checked data. The
 * steps are separate: build the prompt, fetch the answer, cut the JSON out of it, check the
 * fields. A failed request throws, while an answer that can't be used gives null, so callers can
 * tell the two apart.
 */
import { lastValueFrom } from 'rxjs';
import { isRecord } from '#mesh/is-record.ts';
import { askInBackground, lastAnswerText } from '#ui/page/assistant/ask-in-background.ts';

/** Temperatures are degrees Fahrenheit. */
export interface WeatherData {
  condition: string;
  currentTemp: number;
  tempHigh: number;
  tempLow: number;
  /** A city with its state or country. */
  location: string;
}

/**
 * Anchored at both ends, so only a whole "coords:48.86,2.35" becomes "latitude 48.86, longitude
 * 2.35". Names of places pass unchanged.
 */
const coordinates = /^coords:(-?[\d.]+),(-?[\d.]+)$/;

/** @param location a place, or "coords:" with latitude and longitude. */
export function buildWeatherPrompt(location: string, unit: string): string {
  const place = location
    .replace(coordinates, 'latitude $1, longitude $2')
    // The user may have typed anything.
    .replace(/\s+/g, ' ');
  // Line breaks in the place have become spaces by now, so it can't spill out of the first of
  // these lines.
  return [
    `Search the web for the current weather at ${place}. Respond with ONLY a JSON object, no other text:`,
    '{"currentTemp": <number>, "tempHigh": <number>, "tempLow": <number>, "condition": "<short phrase like Partly cloudy or Sunny>", "location": "<City, State/Country>"}',
    `Temperatures must be in ${unit}. For the location field, return the full city name with state abbreviation for US cities (e.g. "New Haven, CT") or country for international cities (e.g. "Paris, FR"). Output ONLY the JSON object, nothing else.`,
  ].join('\n');
}

/** Empty when the assistant has said nothing. */
export async function fetchWeatherAnswer(prompt: string): Promise<string> {
  // Waits for the stream to complete and takes its last value. It rejects if the stream ends
  // without one.
  const answer = await lastValueFrom(
    askInBackground({
      prompt,
      source: 'daily-summary-weather',
      agentIds: ['vesk_chat_react'],
      searchParams: { searchTarget: { case: 'webSearch', value: {} } },
    }),
  );
  if ('error' in answer) throw new Error(answer.error);
  return lastAnswerText(answer) ?? '';
}

/** Null when there is no weather in the answer, or more than one. */
export function parseWeatherAnswer(text: string): WeatherData | null {
  // From the first brace to the last, which drops prose and code fences around the object. Two
  // objects leave the words between them in the slice, so parsing fails and gives null.
  const start = text.indexOf('{');
  const end = text.lastIndexOf('}');
  if (start < 0 || end < start) return null;
  try {
    return readWeather(JSON.parse(text.slice(start, end + 1)));
  } catch {
    return null;
  }
}

/**
 * Also checks what was stored for the session. The current temperature, condition and place are
 * required; a missing high or low takes the current temperature, so 68 alone gives 68 for all
 * three.
 */
export function readWeather(value: unknown): WeatherData | null {
  if (!isRecord(value)) return null;
  const { currentTemp, condition, location, tempHigh, tempLow } = value;
  if (!isNumber(currentTemp) || typeof condition !== 'string' || typeof location !== 'string') {
    return null;
  }
  return {
    condition,
    currentTemp,
    location,
    tempHigh: isNumber(tempHigh) ? tempHigh : currentTemp,
    tempLow: isNumber(tempLow) ? tempLow : currentTemp,
  };
}

function isNumber(value: unknown): value is number {
  // Doesn't convert: the string "68" is refused, as are NaN and the infinities.
  return Number.isFinite(value);
}
