import { useEffect, useRef, useState } from 'react';
import type { UserInputQuestion } from '#api/cowork-protocol/agent-requests.ts';
import { number, record, text, valuesOf } from '#api/readers/fields.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';
import { type Answers, noAnswers } from './answers.ts';

/**
 * What the user has answered so far. It is on the disk until the agent has it: whoever looks something up
 * elsewhere meanwhile, or whose application ends, goes on where they were.
 */
export function useKeptAnswers(sessionId: string, questions: readonly UserInputQuestion[]) {
  const [answers, setAnswers] = useState(noAnswers);
  const [work] = useState(() => new KeptWork(`cowork-answers:${sessionId}`));
  // An answer must not come to stand below another question: agents count their requests anew.
  const [asked] = useState(() => JSON.stringify(questions));
  const isChanged = useRef(false);
  useEffect(() => {
    let isOver = false;
    void work.left.then((left) => {
      const kept = record(left);
      if (kept?.asked !== asked || isOver || isChanged.current) return;
      setAnswers(readAnswers(kept, questions.length));
    });
    return () => {
      isOver = true;
    };
  }, [work, asked, questions.length]);

  return {
    answers,
    change(next: Answers) {
      // A field that only gets the keyboard changes nothing, also before there is something to restore.
      if (next === answers) return;
      isChanged.current = true;
      work.keep({ asked, ...next });
      setAnswers(next);
    },
    forget: () => work.forget(),
  };
}

/** Another version may have written it. */
function readAnswers(kept: Record<string, unknown>, count: number): Answers {
  const place = number(kept.place) ?? 0;
  return {
    options: valuesOf(text)(kept.options) ?? {},
    texts: valuesOf(text)(kept.texts) ?? {},
    place: place < count ? place : 0,
  };
}
