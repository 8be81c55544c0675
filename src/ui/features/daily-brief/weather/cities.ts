export interface WeatherCity {
  name: string;
  /** The city's name with its state or country. */
  displayName: string;
}

const displayNames = `
Atlanta, GA; Austin, TX; Boston, MA; Charlotte, NC; Chicago, IL; Columbus, OH; Dallas, TX; Denver, CO;
Houston, TX; Indianapolis, IN; Jacksonville, FL; Las Vegas, NV; Los Angeles, CA; Miami, FL; Minneapolis, MN;
Nashville, TN; New York, NY; Philadelphia, PA; Phoenix, AZ; Pittsburgh, PA; Portland, OR; Raleigh, NC;
Salt Lake City, UT; San Antonio, TX; San Diego, CA; San Francisco, CA; San Jose, CA; Seattle, WA; Tampa, FL;
Washington, DC; Amsterdam, NL; Bangalore, IN; Berlin, DE; Dubai, AE; Dublin, IE; Hong Kong, CN; London, GB;
Melbourne, AU; Mexico City, MX; Mumbai, IN; Paris, FR; São Paulo, BR; Seoul, KR; Shanghai, CN; Singapore, SG;
Stockholm, SE; Sydney, AU; Tel Aviv, IL; Tokyo, JP; Toronto, CA`;

/** Proposed to the user, who may name any other. */
const weatherCities: readonly WeatherCity[] = displayNames
  .split(';')
  .map((text) => text.trim())
  .map((displayName) => ({ displayName, name: displayName.replace(/, \w+$/, '') }));

const index = weatherCities.map((city) => ({
  city,
  name: normalize(city.name),
  displayName: normalize(city.displayName),
}));

/** Cities that begin with the words come first. All of them for none. */
export function searchWeatherCities(words: string): WeatherCity[] {
  const wanted = normalize(words);
  const startsSo = ({ displayName }: (typeof index)[number]) => displayName.startsWith(wanted);
  return index
    .filter(({ displayName }) => displayName.includes(wanted))
    .sort((one, other) => Number(startsSo(other)) - Number(startsSo(one)))
    .map(({ city }) => city);
}

/** Finds a city by either name. */
export function findWeatherCity(text: string): WeatherCity | undefined {
  const wanted = normalize(text);
  return index.find(({ name, displayName }) => name === wanted || displayName === wanted)?.city;
}

/** Who types "sao paulo" means São Paulo. */
function normalize(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '').trim().toLowerCase();
}
