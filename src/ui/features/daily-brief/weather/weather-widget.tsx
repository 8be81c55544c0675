/*
 * Shows the temperature, a sign and words for the condition, and the place, and lets the user
 * switch between Fahrenheit and Celsius. The data stays in Fahrenheit throughout and is converted
 * only for display. The chosen scale is held in state for this window and in local storage for the
 * next time. Without data the same layout stands, filled with dashes and a general icon.
 */
import { type ReactNode, useState } from 'react';
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { anyWeatherIcon, recognizeCondition } from './conditions.ts';
import * as styles from './weather.css.ts';
import type { WeatherData } from './weather-answer.ts';

type Scale = 'F' | 'C';

const storageKey = 'dailySummaryTempScale';

export interface WeatherWidgetProps {
  weatherData: WeatherData | null;
  isLoading: boolean;
  /** Stands in place of the plain name of the place. */
  locationContent?: ReactNode;
}

/** How warm it is, and what it looks like outside. */
export function WeatherWidget({ weatherData, isLoading, locationContent }: WeatherWidgetProps) {
  const { t } = useTranslation();
  // Passed as a function, so storage is read once on mount and not at each render.
  const [scale, setScale] = useState(readScale);
  const next: Scale = scale === 'F' ? 'C' : 'F';
  // Null without weather. A reading of 0 survives: `&&` tests the object, not the number, and `??`
  // below gives way only to null or undefined.
  const temperature = weatherData && toScale(weatherData.currentTemp, scale);
  const condition = weatherData ? recognizeCondition(weatherData.condition) : undefined;
  // A recognized condition is shown in the user's language. One that isn't, such as "Hot", appears
  // in the assistant's own words beside the general icon.
  const conditionText = condition ? t(condition.labelKey) : (weatherData?.condition ?? '');
  return (
    <div className={styles.widget} data-is-loading={isLoading}>
      {isLoading && (
        <span role="status" className={visuallyHidden}>
          {t('daily_summary_weather_loading')}
        </span>
      )}
      <span
        className={styles.icon}
        {...(conditionText
          ? { 'aria-hidden': true }
          : { role: 'img', 'aria-label': t('daily_summary_weather_icon_alt') })}
      >
        <UIIcon src={condition?.icon ?? anyWeatherIcon} width={24} height={24} />
      </span>
      <StylelessButton
        className={styles.temperature}
        aria-label={t('daily_summary_weather_switch_scale', {
          temp: temperature ?? '--',
          current: scale,
          next,
        })}
        onClick={() => {
          // State changes first, so the switch works even where storing fails.
          setScale(next);
          storeScale(next);
        }}
      >
        {`${temperature ?? '--'}°`}
        <span className={styles.unit}>{weatherData ? scale : '-'}</span>
      </StylelessButton>
      <span className={styles.texts}>
        <span className={styles.condition}>{conditionText || '\u00a0'}</span>
        {locationContent ?? <span className={styles.place}>{weatherData?.location}</span>}
      </span>
    </div>
  );
}

/**
 * 68 °F gives (68 - 32) × 5 / 9 = 20 °C. Each call starts from the unrounded Fahrenheit value, so
 * switching back and forth adds no rounding error.
 */
function toScale(fahrenheit: number, scale: Scale): number {
  return Math.round(scale === 'C' ? ((fahrenheit - 32) * 5) / 9 : fahrenheit);
}

/** Until the user has chosen, the one of their language: only Americans count in Fahrenheit. */
function readScale(): Scale {
  // `maximize` adds the likely region where the locale names none: "en" becomes "en-Latn-US" and
  // gives F, "de" leads to DE and C. A region that is named stays, so "en-GB" gives C.
  const usual = new Intl.Locale(getUiLocale()).maximize().region === 'US' ? 'F' : 'C';
  try {
    const chosen = localStorage.getItem(storageKey);
    // Anything else in storage, also nothing at all, counts as no choice.
    return chosen === 'C' || chosen === 'F' ? chosen : usual;
  } catch {
    return usual;
  }
}

function storeScale(scale: Scale): void {
  try {
    localStorage.setItem(storageKey, scale);
  } catch {
    // The scale holds until the window is closed.
  }
}
