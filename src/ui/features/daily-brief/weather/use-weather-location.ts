import { useCallback, useEffect, useState } from 'react';
import { isRecord } from '#mesh/is-record.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { cityOfTimeZone, requestDevicePosition } from './device-position.ts';

export interface WeatherLocation {
  /** For the assistant: a place, or "coords:" with latitude and longitude. */
  location: string;
  /** The name of the place for the user. */
  displayName: string;
  /** Whether the place comes from the device or was chosen by the user. */
  source: 'auto' | 'manual';
}

/** By account: where somebody lives is nothing for who signs in after them. */
const storageKey = (accountId: string) => `dailySummaryWeatherLocation.${accountId}`;

/** Two places: about a kilometre, which is near enough and tells nobody the house. */
const roundToKilometre = (degrees: number) => Math.round(degrees * 100) / 100;

const measured = 'coords:';
const isMeasured = (location: string) => location.startsWith(measured);

/** Where the user wants to know the weather of: where they are, until they choose another place. */
export function useWeatherLocation() {
  const accountId = useAccount()?.account_id ?? '';
  const [state, setState] = useState(() => readWeatherLocation(accountId));
  const { source } = state;
  const city = cityOfTimeZone();
  useEffect(() => {
    if (source !== 'auto') return;
    let isCurrent = true;
    requestDevicePosition().then((position) => {
      if (!isCurrent) return;
      if (!position) {
        setState((known) =>
          isMeasured(known.location) || known.location === city
            ? known
            : { ...known, location: city, displayName: city },
        );
        return;
      }
      const coordinates = [position.latitude, position.longitude].map(roundToKilometre);
      const location = measured + coordinates.join(',');
      setState(({ displayName }) => {
        const next = { location, displayName: displayName || city, source } as const;
        storeWeatherLocation(accountId, next);
        return next;
      });
    });
    return () => {
      isCurrent = false;
    };
  }, [source, accountId, city]);

  const setCustomLocation = useCallback(
    (text: string, displayName?: string) => {
      const location = text.trim() || cityOfTimeZone();
      const next = { location, displayName: displayName || location, source: 'manual' } as const;
      storeWeatherLocation(accountId, next);
      setState(next);
    },
    [accountId],
  );
  /** Stores the name of the place that the device has told. */
  const setResolvedLocation = useCallback(
    (location: string, displayName: string) => {
      storeWeatherLocation(accountId, { location, displayName, source: 'auto' });
      setState((known) => ({ ...known, displayName }));
    },
    [accountId],
  );
  return { ...state, setCustomLocation, setResolvedLocation };
}

function readWeatherLocation(accountId: string): WeatherLocation {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(storageKey(accountId)) ?? 'null');
    if (isRecord(stored) && typeof stored.location === 'string') {
      const { location, displayName } = stored;
      const source = stored.source === 'manual' ? 'manual' : 'auto';
      return {
        // Another place may be meant by now: travellers keep their machine.
        location: source === 'manual' || isMeasured(location) ? location : '',
        displayName: typeof displayName === 'string' ? displayName : location,
        source,
      };
    }
  } catch {
    // As if nothing were stored.
  }
  return { location: '', displayName: '', source: 'auto' };
}

function storeWeatherLocation(accountId: string, location: WeatherLocation): void {
  try {
    localStorage.setItem(storageKey(accountId), JSON.stringify(location));
  } catch {
    // The place holds until the window is closed.
  }
}
