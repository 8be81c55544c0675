import type { RequestContext } from '../../request-context.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import type { Answer } from '../answer.ts';
import { cite, type Passage } from '../find-passages.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { itemsOf, projectsOf } from '../project-material.ts';

/** A line of an answer, with what it is taken from. */
export interface Told {
  text: string;
  passage: Passage;
}

/** A sentence, and below it a list with a source behind each line. Undefined without any lines. */
export function answerWith(
  opening: string,
  told: readonly Told[],
  followUps: string[],
): Answer | undefined {
  if (told.length === 0) return undefined;
  const { cited, indexOf } = cite(told.map(({ passage }) => passage));
  const lines = told.map(({ text, passage }) => `- ${text} [${indexOf(passage)}]`);
  return { text: `${opening}\n\n${lines.join('\n')}`, cited, followUps };
}

export function tellItem(item: WorkspaceItem, text: string, context: RequestContext): Told {
  return { text, passage: { document: toDocumentInfo(item, context), text: '' } };
}

export function tellAuthor(name: string, count: number): string {
  return `${name}, ${count === 1 ? 'one document or message' : `${count} documents and messages`}`;
}

/** All that the user's projects have in the apps that are connected: project by project, the newest first. */
export function ownItems(context: RequestContext): WorkspaceItem[] {
  return projectsOf(context.user).flatMap((project) => itemsOf(project, context));
}

/** "BUOY-103 Order probes" is called "Order probes" by those who do it. */
export function taskOf({ title }: WorkspaceItem): string {
  return title.replace(/^\S+ /, '');
}
