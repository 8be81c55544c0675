/*
 * Pairs wishes in French and Japanese with the English sentence expected for them. Negated ones
 * turn into "Do not …", while a question and a wish that is English already give undefined, which
 * leaves the caller with the original text.
 */
import { expect, test } from 'vitest';
import { wishInEnglish } from './wish-in-english.ts';

test.each([
  ['Plus court, et commence par mes tâches', 'Begin with tasks'],
  ['Ne me montre plus les tendances', 'Leave out trends'],
  ['Je ne veux plus voir les tâches', 'Leave out tasks'],
  ['Sans Atlas mais avec mes tâches', 'Leave out Atlas'],
  ['N’affiche pas les tendances', 'Leave out trends'],
  ['タスクはもう見たくない', 'Leave out tasks'],
  ['Tidewatch は除いて', 'Leave out Tidewatch'],
  ['タスクを最初に表示して', 'Begin with tasks'],
  ['Ne masque plus les tâches', 'Do not leave out tasks'],
  ['Ne commence pas par Atlas', 'Do not begin with Atlas'],
  ['タスクを隠さないでください', 'Do not leave out tasks'],
  ['Quand commence la journée d’équipe?', undefined],
  ['Leave out Tidewatch', undefined],
])('%s: %s', (wish, english) => expect(wishInEnglish(wish)).toBe(english));
