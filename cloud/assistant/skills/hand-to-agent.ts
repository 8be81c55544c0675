import { taskDeskOf } from '../../cowork/task-desk.ts';
import { CloudFiles } from '../../files/cloud-files.ts';
import { projects } from '../../workspace/projects.ts';
import type { Skill } from '../answer.ts';
import { canDraw, toCard } from './show-cards.ts';

const isForAgent = /\bin the background\b|\btidy up (?:the |my |our )?.*\bfolder\b/i;

/** Work in a folder, which goes on without the user: a card shows how far it is. */
export const handToAgent: Skill = (question, context) => {
  const { text } = question;
  if (!isForAgent.test(text) || !canDraw(question, 'coworkBackgroundTask')) return undefined;
  const task = text.replace(/,?\s*\bin the background\b/i, '').trim();
  const named = projects.find(({ name }) => task.toLowerCase().includes(name.toLowerCase()));
  const folder = named && new CloudFiles(context.store).find(`/Projects/${named.name}`);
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
