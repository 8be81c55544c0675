import type { Skill } from '../answer.ts';

/** Usual temperatures by day, in degrees Fahrenheit. */
interface Climate {
  january: number;
  july: number;
}

/** Of places with other seasons than most: all others have cold winters and warm summers. */
const climates: readonly (readonly [places: RegExp, climate: Climate])[] = [
  [/London|Dublin|Amsterdam|Paris|Berlin/, { january: 43, july: 72 }],
  [/Portland|Seattle/, { january: 46, july: 76 }],
  [/San Francisco|San Jose/, { january: 57, july: 70 }],
  [/Los Angeles|San Diego|Las Vegas|Phoenix|Tel Aviv/, { january: 63, july: 88 }],
  [/Austin|Dallas|Houston|San Antonio|Atlanta|Jacksonville/, { january: 58, july: 92 }],
  [/Tokyo|Seoul|Shanghai/, { january: 46, july: 84 }],
  [/Miami|Tampa|Mumbai|Bangalore|Singapore|Hong Kong|Dubai/, { january: 74, july: 88 }],
  [/Sydney|Melbourne|São Paulo/, { january: 79, july: 62 }],
];
const elsewhere: Climate = { january: 34, july: 80 };

const skies = ['Sunny', 'Partly cloudy', 'Light rain', 'Overcast', 'Morning fog', 'Windy'];
const freezing = 32;

/** Nobody here can look outside: each place has its own weather, and every day another. */
export const tellWeather: Skill = ({ text }) => {
  const place = /weather at (.+)\. Respond/.exec(text)?.[1] ?? '';
  const location = place.startsWith('latitude') ? 'Boston, MA' : place;
  return { text: `Here is the weather: ${JSON.stringify(weatherOf(location, new Date()))}` };
};

export function weatherOf(location: string, day: Date) {
  const seed = [...location].reduce((sum, letter) => sum + (letter.codePointAt(0) ?? 0), 0);
  const number = seed + day.getDate();
  const currentTemp = usualTemperature(location, day) + (number % 9) - 4;
  const sky = skies[number % skies.length];
  return {
    currentTemp,
    tempHigh: currentTemp + 3,
    tempLow: currentTemp - 8,
    condition: sky === 'Light rain' && currentTemp <= freezing ? 'Light snow' : sky,
    location,
  };
}

function usualTemperature(location: string, day: Date): number {
  const { january, july } = climates.find(([places]) => places.test(location))?.[1] ?? elsewhere;
  // 1 in the middle of January, -1 in that of July.
  const season = Math.cos(((day.getMonth() + day.getDate() / 31 - 0.5) / 6) * Math.PI);
  return Math.round((january + july) / 2 + (season * (january - july)) / 2);
}
