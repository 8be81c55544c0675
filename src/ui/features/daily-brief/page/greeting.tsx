/*
 * Greets the user by name, gives today's date and shows the weather beside it. The date follows
 * the shared clock. The weather part asks for the data of the stored place, and the place name in
 * the answer may flow back into that store.
 */
import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { currentTimeAtom } from '#ui/features/calendar/entry.ts';
import { useCurrentAccountName } from '#ui/page/sign-in/sign-in.ts';
import { LocationPicker } from '../weather/location-picker.tsx';
import { useWeatherLocation } from '../weather/use-weather-location.ts';
import { useWeather } from '../weather/weather-query.ts';
import { WeatherWidget } from '../weather/weather-widget.tsx';
import * as styles from './page.css.ts';

/** Whose day it is, and what it looks like outside. */
export function DailyBriefGreeting() {
  const { t } = useTranslation();
  // Without a name, a greeting that has no gap for one is used.
  const name = useCurrentAccountName();
  // Formatted again whenever the clock atom changes, so a page left open overnight can move on to
  // the new day. The locale is that of the interface, which may differ from the browser's.
  const today = new Date(useAtomValue(currentTimeAtom)).toLocaleDateString(getUiLocale(), {
    weekday: 'long',
    month: 'long',
    day: 'numeric',
  });
  return (
    <header className={styles.greeting}>
      <div className={styles.greetingTexts}>
        <Title size="medium" weightVariant="emphasized">
          {name ? t('daily_summary_greeting_with_name', { name }) : t('daily_summary_greeting')}
        </Title>
        <Text size="small" color="subtle">
          {today}
        </Text>
      </div>
      <LocalWeather />
    </header>
  );
}

/**
 * Being a component of its own, it takes in new weather without rendering the greeting again.
 */
function LocalWeather() {
  const place = useWeatherLocation();
  const { location, displayName, source, setCustomLocation, setResolvedLocation } = place;
  const { weatherData, isLoading } = useWeather(location);
  // The place as the weather data names it; undefined until there is data.
  const found = weatherData?.location;
  // Stores the name only for a place that was detected, so one picked by the user is never
  // replaced from here. The comparison with displayName ends the circle: once the stored name
  // equals the found one, nothing more is set.
  useEffect(() => {
    if (found && source === 'auto' && found !== displayName) setResolvedLocation(found, found);
  }, [found, source, displayName, setResolvedLocation]);
  return (
    <WeatherWidget
      weatherData={weatherData}
      isLoading={isLoading}
      locationContent={
        <LocationPicker location={found ?? displayName} onChange={setCustomLocation} />
      }
    />
  );
}
