import { findWeatherCity } from './cities.ts';

/** Milliseconds. Some desktops never say where they are, nor that they don't know. */
const longestWaitMs = 5000;

export interface DevicePosition {
  latitude: number;
  longitude: number;
}

/** Follows what the user changes. Asked for once: the browser never lets go of an answer. */
let permission: Promise<PermissionStatus | null> | undefined;

/** Null when the user hasn't allowed it, and when nobody knows. */
export async function requestDevicePosition(): Promise<DevicePosition | null> {
  // The browser would ask in its own name, over the page: not for the weather.
  permission ??= navigator.permissions.query({ name: 'geolocation' }).catch(() => null);
  if ((await permission)?.state !== 'granted') return null;
  return new Promise((resolve) => {
    // The browser's own limit begins only once the user has allowed it.
    const timer = setTimeout(() => resolve(null), longestWaitMs);
    const answer = (position: DevicePosition | null) => {
      clearTimeout(timer);
      resolve(position);
    };
    if (!navigator.geolocation) return answer(null);
    navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude } }) => answer({ latitude, longitude }),
      () => answer(null),
      { timeout: longestWaitMs, maximumAge: 60 * 60_000 },
    );
  });
}

/** The city that the time zone is named after. */
export function cityOfTimeZone(zone = Intl.DateTimeFormat().resolvedOptions().timeZone): string {
  const [region, ...places] = zone.split('/');
  const city = places.at(-1)?.replaceAll('_', ' ');
  // "UTC" and "Etc/GMT+2" lie nowhere. The first is the time of London, in winter at least.
  if (!city || region === 'Etc') return 'London, GB';
  return findWeatherCity(city)?.displayName ?? city;
}
