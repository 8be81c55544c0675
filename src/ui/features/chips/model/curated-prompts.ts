import type { SmartChipKind } from './chip-kinds.ts';
import type { ChipPrompt, GroupedPrompts } from './smart-chip.ts';

/** Where a prompt label says it all, it is sent as it is. */
const same = (...labels: string[]): ChipPrompt[] =>
  labels.map((label) => ({ label, prompt: label }));

const longer = (...prompts: [label: string, prompt: string][]): ChipPrompt[] =>
  prompts.map(([label, prompt]) => ({ label, prompt }));

/** For everybody. The assistant understands them in English best, whatever the interface speaks. */
export const curatedPrompts: GroupedPrompts = {
  chat: same(
    'What needs my attention today?',
    'What did I promise to do this week?',
    'Who knows most about our current project?',
    'What decisions were made in the last few days?',
    'Which messages still wait for my answer?',
    'What should I work on next?',
  ),
  prepare: same(
    'Prepare me for my next meeting',
    'Who will be in my meetings today, and what do they work on?',
    'Suggest an agenda for my next team meeting',
    'What is still open from my last meeting?',
    'Which documents should I read before tomorrow?',
    'Brief me on the people I meet for the first time this week',
  ),
  analyze: same(
    'Compare this month’s results with the last one',
    'Analyze what our customers complain about most',
    'Which trends stand out in our latest reports?',
    'Evaluate the risks of our current project',
    'Where do our plans and our progress differ?',
    'Compare the options in our latest proposal',
  ),
  catch_up: same(
    'Catch me up on what happened yesterday',
    'What changed in my projects since Monday?',
    'What did I miss in the meetings I couldn’t attend?',
    'Recap the busiest discussion of this week',
    'Which documents of mine have others changed?',
    'What happened while I was away?',
  ),
  status: same(
    'Where does my most important project stand?',
    'What has my team finished this week?',
    'Which tasks are late, and who works on them?',
    'What blocks us at the moment?',
    'Give me the latest on our next release',
    'How is the work going that I handed over?',
  ),
  insights: same(
    'Summarize the longest discussion of this week',
    'What are the key points of the last document I opened?',
    'Which themes come up again and again in our meetings?',
    'List the takeaways of our last review',
    'Give me an overview of our current goals',
    'What do our customers like most?',
  ),
  research: same(
    'Find examples of good project plans in our files',
    'Has anybody here solved a similar problem before?',
    'Find the latest version of our presentation',
    'Look for past decisions about our prices',
    'Which documents are related to my next meeting?',
    'Search for what we know about our largest customer',
  ),
  write: longer(
    [
      'Write an update for my team',
      'Write a short update for my team about what was finished this week and what comes next.',
    ],
    [
      'Draft an email that moves a deadline',
      'Draft a friendly email that tells a customer about a new deadline and gives the reasons.',
    ],
    [
      'Outline a project plan',
      'Write the outline of a project plan with its goals, milestones, owners and risks.',
    ],
    [
      'Draft a proposal for a new idea',
      'Draft a one-page proposal for a new idea: the problem, what we suggest, and what it costs.',
    ],
    [
      'Write the notes of my last meeting',
      'Write the notes of my last meeting with its decisions and the tasks of each person.',
    ],
    [
      'Brainstorm names for a project',
      'Brainstorm ten short names for a project, each with a sentence on why it fits.',
    ],
  ),
  // What is sent becomes the name of the stack.
  organize: longer(
    ['Gather everything for a project', 'My project'],
    ['Collect what a new colleague should read', 'Welcome to the team'],
    ['Keep the documents of a customer together', 'Customer documents'],
    ['Prepare a trip or an event', 'Event planning'],
    ['Put my most used files in one place', 'My essentials'],
    ['Save articles to read later', 'Reading list'],
  ),
};

/** For users without connected apps: nothing that the assistant would have to look up there. */
export const connectorlessPrompts: Partial<GroupedPrompts> = {
  chat: same(
    'How can I plan my week better?',
    'Explain a difficult topic in simple words',
    'Give me questions to ask in a first meeting',
    'What makes a good project plan?',
  ),
  research: same(
    'Find out what is new in my industry',
    'Research the pros and cons of a four-day week',
    'Look for ways to make meetings shorter',
  ),
  write: curatedPrompts.write,
  organize: curatedPrompts.organize,
};

/** Whose chips users see before enough is known of them. */
export const firstDayKinds: readonly SmartChipKind[] = [
  'chat',
  'prepare',
  'catch_up',
  'status',
  'write',
  'organize',
];
export const firstWeekKinds: readonly SmartChipKind[] = [
  'chat',
  'prepare',
  'catch_up',
  'insights',
  'write',
  'organize',
];
