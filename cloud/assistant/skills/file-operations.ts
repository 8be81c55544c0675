/*
 * Turns requests about files into tool calls for the client, and its reports into closing words.
 * `operateFiles` runs through `operations` until a pattern fits, and `ask` wraps the name and
 * arguments into an answer. Nothing is changed here. `answerToolResults` reads the report from the
 * end of the history on a later turn.
 */
import { randomUUID } from 'node:crypto';
import type { Answer, Skill } from '../answer.ts';

/** Asks the client to change something in the team's folder. The client asks its user. */
export const operateFiles: Skill = ({ text, history }) => {
  const last = history.at(-1)?.messageType;
  // After the question for a name, the whole text is taken as the name of the new folder, before
  // any pattern is tried.
  if (last?.case === 'toolMessage' && last.value.name === 'ask_clarification') {
    return ask('create_folder', { path: toPath(text.trim()) });
  }
  for (const { pattern, name, argumentsOf } of operations) {
    const match = pattern.exec(text);
    if (!match) continue;
    // One quotation mark, or a full stop at the end, is taken off at each side: “Plans” becomes
    // Plans.
    const parts = match.slice(1).map((part) => part.trim().replace(/^["“']|["”'.]$/g, ''));
    return ask(name, argumentsOf(parts));
  }
  return undefined;
};

function ask(name: string, values: Record<string, unknown>): Answer {
  const call = { id: randomUUID(), type: 'function', name, arguments: JSON.stringify(values) };
  const isQuestion = name === 'ask_clarification';
  const text = isQuestion ? 'I need to know one more thing.' : 'I can do that for you:';
  return { text, toolCalls: [call] };
}

/** Answers when the last message is the client's report on what came of a tool. */
export const answerToolResults: Skill = ({ history, message }) => {
  const last = history.at(-1)?.messageType;
  // Text that the user wrote is a new request and is left alone, unless it is marked `llmIgnore`.
  if (last?.case !== 'toolMessage' || (message.text && !message.llmIgnore)) return undefined;
  const { content } = last.value;
  const isCancelled = content.startsWith('Cancelled');
  return {
    text: isCancelled ? 'Then I leave everything as it is.' : `Done. ${content}`,
    followUps: isCancelled ? [] : ['What else is in this folder?'],
  };
};

/**
 * The first fit wins. "Create a folder" ends after the word and leads to the question, while
 * "create a folder called Plans" goes on to `create_folder`.
 */
const operations: readonly {
  pattern: RegExp;
  name: string;
  argumentsOf(parts: readonly string[]): Record<string, unknown>;
}[] = [
  {
    pattern: /\b(?:create|make) (?:a |the )?(?:new )?folder\W*$/i,
    name: 'ask_clarification',
    argumentsOf: () => ({ question: 'What is the folder to be called?' }),
  },
  {
    pattern: /\bsuggestions for organi[sz]ing\b/i,
    name: 'suggest_file_operations',
    argumentsOf: () => ({
      operations: ['/Plans', '/Archive'].map((path) => ({ name: 'create_folder', path })),
    }),
  },
  {
    // What follows a name in quotation marks is no part of it.
    pattern:
      /\b(?:create|make) (?:a |the )?(?:new )?folder (?:called |named )?(["“][^"“”]+["”]|.+$)/im,
    name: 'create_folder',
    argumentsOf: ([path = '']) => ({ path: toPath(path) }),
  },
  {
    pattern: /\brename (\/?.+?) to (.+)$/im,
    name: 'rename_file',
    // "rename notes.md to plan.md" gives the path "/notes.md" and the new name "plan.md", which
    // gets no slash.
    argumentsOf: ([path = '', new_name]) => ({ path: toPath(path), new_name }),
  },
  {
    pattern: /\bmove (\/.+?) to (\/.+)$/im,
    name: 'move_files',
    // Both paths need their slash in the text already, so `toPath` is not used.
    argumentsOf: ([from_path, to_path]) => ({ files: [{ from_path, to_path }] }),
  },
  {
    pattern: /\bcopy (\/.+?) to (\/.+)$/im,
    name: 'copy_files',
    argumentsOf: ([from_path, to_path]) => ({ files: [{ from_path, to_path }] }),
  },
  {
    pattern: /\bdelete (\/.+)$/im,
    name: 'delete_files',
    argumentsOf: ([path]) => ({ paths: [path] }),
  },
];

function toPath(name: string): string {
  return name.startsWith('/') ? name : `/${name}`;
}
