import type { Skill } from '../answer.ts';
import { writeCards } from '../brief/write-cards.ts';
import { writeNarrative } from '../brief/write-narrative.ts';

/** Cards by a prompt that somebody tries out, in a fence, as models like to send them. */
export const tryCards: Skill = ({ text }, context) => {
  const cards = writeCards(
    context,
    text.split('\n').filter((line) => /^(?:leave|begin)/i.test(line)),
  );
  return { text: `\`\`\`json\n${JSON.stringify({ cards })}\n\`\`\`` };
};

export const tryNarrative: Skill = (_, context) => ({ text: writeNarrative(context, []) });

/** The wish itself is read when the next brief is written. */
export const takeBriefWish: Skill = () => ({ text: 'Your next briefs will be like that.' });

const skies = ['Sunny', 'Partly cloudy', 'Light rain', 'Overcast', 'Morning fog', 'Windy'];

/** Nobody here can look outside: each place has its own weather, and every day another. */
export const tellWeather: Skill = ({ text }) => {
  const place = /weather at (.+)\. Respond/.exec(text)?.[1] ?? '';
  const location = place.startsWith('latitude') ? 'Boston, MA' : place;
  const seed = [...location].reduce((sum, letter) => sum + (letter.codePointAt(0) ?? 0), 0);
  const number = seed + new Date().getDate();
  const currentTemp = 40 + (number % 40);
  const weather = {
    currentTemp,
    tempHigh: currentTemp + 5,
    tempLow: currentTemp - 9,
    condition: skies[number % skies.length],
    location,
  };
  return { text: `Here is the weather: ${JSON.stringify(weather)}` };
};
