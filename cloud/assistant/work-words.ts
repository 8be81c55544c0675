import { wordsOf } from './words.ts';

/** Whether a text names nothing that could be looked up, but only the user's work as a whole. */
export function isAboutWork(text: string): boolean {
  return [...wordsOf(text)].every((word) => workWords.has(word));
}

/** What people call their work when they don't name it. */
const workWords = wordsOf(
  `agenda suggest answer attention away block blocks blocked brainstorm brief busiest catch change changed colleague
  compare complain current decide customer customers days decision decisions differ differences discussion
  discussions document documents evaluate analyze files finished finish first goal goals handed handing idea
  ideas important important issue issues knows largest late latest least list longest meeting meetings
  message messages missed miss moment month moved names number office open opened options overview part
  people performance plan plans points prepare present presentation problem problems progress project
  projects promise promised proposal question questions recap related release report reports result results
  review reviews risk risks similar solved stand stands status stand summarize summary takeaway takeaways
  task tasks team themes time today tomorrow topics trend trends update updates wait waiting week weeks work
  yesterday year key come comes again attend couldn while other others mine since monday friday most need
  needs like last few made past during busy done achieved blocking obstacles`,
);
