/*
 * Tells whether a question is made up of general talk about work, such as meetings, tasks and
 * weekdays, so that there is no name or topic in it to search for. The text and the list go
 * through the same wordsOf, which keeps the two comparable. One word from outside the list is
 * enough to make the answer false.
 */
import { wordsOf } from './words.ts';

/** Whether a text names nothing that could be looked up, but only the user's work as a whole. */
export function isAboutWork(text: string): boolean {
  // With no words at all, every() holds, so a text that wordsOf finds nothing in counts as being
  // about work.
  return [...wordsOf(text)].every((word) => workWords.has(word));
}

/** What people call their work when they don't name it. */
const workWords = wordsOf(
  `
  achieved again agenda analyze answer attend attention away biggest block blocked blocking blocks
  brainstorm brief busiest busy catch change changed colleague colleagues come comes compare
  complain couldn current days decide decision decisions differ differences discussed discussion
  discussions document documents done during evaluate far few files finish finished first friday
  goal goals handed handing idea ideas important issue issues key knows largest last late latest
  least like list longest made meeting meetings message messages mine miss missed moment monday
  month most moved names need needs number obstacles office oldest open opened options other others
  overview part past people performance plan plans points prepare present presentation problem
  problems progress project projects promise promised proposal question questions recap recording
  recordings related release report reports result results review reviews risk risks similar since
  saturday solved stand stands status step steps suggest summarize summary sunday takeaway takeaways task tasks
  team themes thursday time today tomorrow topics touched trend trends tuesday update updates version versions wait waiting
  wednesday week weeks while work working year yesterday
`,
);
