import { taskDeskOf } from '../../cowork/task-desk.ts';
import { CloudFiles, type StoredEntry } from '../../files/cloud-files.ts';
import type { Skill } from '../answer.ts';
import { canDraw, toCard } from './show-cards.ts';

const isForAgent = /\bin the background\b|\btidy up (?:the |my |our )?.*\bfolder\b/i;

/** Work in a folder, which goes on without the user: a card shows how far it is. */
export const handToAgent: Skill = (question, context) => {
  const { text } = question;
  if (!isForAgent.test(text) || !canDraw(question, 'coworkBackgroundTask')) return undefined;
  const task = text.replace(/,?\s*\bin the background\b/i, '').trim();
  const folder = findFolder(task, new CloudFiles(context.store));
  const title = task.length > 60 ? `${task.slice(0, 59).trimEnd()}…` : task;
  const started = taskDeskOf(context).begin(
    { title, text: task, ...(folder && { folder: folder.path_display }) },
    context,
  );
  const value = {
    sessionId: started.sessionId,
    turnId: started.turnId,
    title,
    folderPath: started.folder,
  };
  const said = 'I’m on it. You can watch, or do something else meanwhile.';
  return { text: said, cards: [toCard({ case: 'coworkBackgroundTask', value }, said)] };
};

/** The folder of a project that is named, or another one that is called a folder: "my Receipts folder". */
function findFolder(task: string, files: CloudFiles): StoredEntry | undefined {
  const find = (place: string, ending: string) =>
    (files.list(place) ?? [])
      .filter(({ '.tag': kind }) => kind === 'folder')
      .sort((one, other) => other.name.length - one.name.length)
      .find(({ name }) => wordsOf(task).includes(wordsOf(`${name}${ending}`)));
  return find('', ' folder') ?? find('/Projects', '');
}

function wordsOf(text: string): string {
  return ` ${text
    .toLowerCase()
    .match(/[\p{L}\p{N}]+/gu)
    ?.join(' ')} `;
}
