/*
 * Writes out the transcript of the first given document, with the time before each line. Without a
 * document it asks for one, and without a transcript it gives the document's body.
 */
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';
import { cite } from '../find-passages.ts';
import { givenDocuments } from '../given-documents.ts';

/** What is spoken in a recording, line by line. */
export const transcribe: Skill = (question, context) => {
  if (!/\btranscri/i.test(question.text)) return undefined;
  const [document] = givenDocuments(question, context) ?? [];
  if (!document) return { text: 'Choose a recording, and I write down what is said in it.' };
  const { transcript = [] } = new Workspace(context.store).find(document.uuid) ?? {};
  // Of what is uploaded there is no more than its length.
  if (transcript.length === 0) return { text: document.body || 'Nobody speaks in it.' };
  const lines = transcript.map(({ start, text }) => {
    // The start is in seconds, and the slice keeps minutes and seconds: 75 becomes “01:15”.
    const time = new Date(start * 1000).toISOString().slice(14, 19);
    return `**${time}** ${text}`;
  });
  // All passages share one document, so a single [1] stands for the whole text.
  const passages = transcript.map(({ start, text }) => ({ document, text, spokenAt: start }));
  return {
    text: `${lines.join('\n\n')} [1]`,
    cited: cite(passages).cited,
    followUps: ['Summarize it', 'What was decided?'],
  };
};
