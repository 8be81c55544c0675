import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { isRecord } from '#mesh/is-record.ts';
import {
  buildWeatherPrompt,
  fetchWeatherAnswer,
  parseWeatherAnswer,
  readWeather,
  type WeatherData,
} from './weather-answer.ts';

export const weatherQueryKey = 'daily-brief-weather';

/** Milliseconds. Asking takes the assistant a search of the web. */
const freshMs = 30 * 60_000;
const storageKey = 'dailySummaryWeather';

export interface WeatherSessionCacheEntry extends WeatherData {
  /** The place that was asked for. */
  queryLocation: string;
  /** When the assistant answered, in milliseconds since the epoch. */
  cachedAt: number;
}

/** The weather of a place, as the assistant finds it. Null when it finds none. */
export function useWeather(location: string): {
  weatherData: WeatherData | null;
  isLoading: boolean;
} {
  const known = useMemo(() => readWeatherSessionCache(location), [location]);
  const { data = null, isLoading } = useQuery({
    queryKey: [weatherQueryKey, location],
    async queryFn() {
      const answer = await fetchWeatherAnswer(buildWeatherPrompt(location, 'Fahrenheit'));
      const weather = parseWeatherAnswer(answer);
      if (weather) writeWeatherSessionCache(weather, location);
      return weather;
    },
    ...(known && { initialData: known, initialDataUpdatedAt: known.cachedAt }),
    enabled: location !== '',
    staleTime: freshMs,
    refetchInterval: freshMs,
    retry: 1,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
  return { weatherData: data, isLoading: isLoading || location === '' };
}

/** What this window has asked within half an hour, also before it was loaded again. */
export function readWeatherSessionCache(location: string): WeatherSessionCacheEntry | null {
  try {
    const stored: unknown = JSON.parse(sessionStorage.getItem(storageKey) ?? 'null');
    const weather = readWeather(stored);
    if (!weather || !isRecord(stored)) return null;
    const cachedAt = Number(stored.cachedAt ?? Number.NaN);
    if (!(Date.now() - cachedAt <= freshMs)) {
      sessionStorage.removeItem(storageKey);
      return null;
    }
    const queryLocation = String(stored.queryLocation ?? '');
    const asked = simplify(location);
    const told = simplify(weather.location);
    const isMeant =
      told === asked || told.startsWith(`${asked},`) || simplify(queryLocation) === asked;
    return isMeant ? { ...weather, queryLocation, cachedAt } : null;
  } catch {
    return null;
  }
}

function writeWeatherSessionCache(weather: WeatherData, queryLocation: string): void {
  const entry: WeatherSessionCacheEntry = { ...weather, queryLocation, cachedAt: Date.now() };
  try {
    sessionStorage.setItem(storageKey, JSON.stringify(entry));
  } catch {
    // Then the weather is asked for once more.
  }
}

const simplify = (text: string) => text.trim().toLowerCase();
