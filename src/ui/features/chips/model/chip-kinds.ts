import {
  CalendarClock,
  ChartLine,
  CircleDot,
  Clock3,
  FileSearch,
  Lightbulb,
  PenLine,
} from 'lucide-react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Message, Stack } from '#ui/design/icons/glyphs.ts';

export interface ChipKindInfo {
  label: PlainMessageKey;
  icon: Glyph;
  /** Words that speak for the kind when they stand in a user's question. */
  keywords: readonly string[];
  /** The prompts of the chip are for the agent that writes documents. */
  useWriteAgent?: true;
  /** The omnibox has it too, and a sign for it that moves. New users are shown these three first. */
  mode?: 'ask' | 'write' | 'organize';
}

/** Kinds of work, in the order of their chips. */
export const smartChipKinds = [
  'chat',
  'prepare',
  'analyze',
  'catch_up',
  'status',
  'insights',
  'research',
  'write',
  'organize',
] as const;

export type SmartChipKind = (typeof smartChipKinds)[number];

export const chipKinds: Readonly<Record<SmartChipKind, ChipKindInfo>> = {
  chat: { label: 'omnibox_chip_ask', icon: Message, keywords: [], mode: 'ask' },
  prepare: {
    label: 'omnibox_chip_prepare',
    icon: createGlyph(CalendarClock),
    keywords: [
      ...['prep', 'prepare', 'meeting', 'agenda', 'brief', 'before', 'upcoming'],
      ...['plan for', 'ready for'],
    ],
  },
  analyze: {
    label: 'omnibox_chip_analyze',
    icon: createGlyph(ChartLine),
    keywords: [
      ...['analyze', 'analysis', 'compare', 'trend', 'performance', 'metric', 'evaluate'],
      ...['assess', 'data'],
    ],
  },
  catch_up: {
    label: 'omnibox_chip_catch_up',
    icon: createGlyph(Clock3),
    keywords: [
      ...['catch up', 'what changed', 'what happened', 'what I missed', 'missed', 'recap'],
      'recent',
    ],
  },
  status: {
    label: 'omnibox_chip_status',
    icon: createGlyph(CircleDot),
    keywords: [
      ...['status', 'update', 'progress', 'latest', 'where are we', 'how is', 'standing'],
      'tracking',
    ],
  },
  insights: {
    label: 'omnibox_chip_insights',
    icon: createGlyph(Lightbulb),
    keywords: [
      ...['insight', 'summarize', 'summary', 'key points', 'takeaways', 'highlights'],
      ...['overview', 'distill', 'theme', 'pattern'],
    ],
  },
  research: {
    label: 'omnibox_chip_research',
    icon: createGlyph(FileSearch),
    keywords: [
      ...['find', 'search', 'look for', 'research', 'explore', 'discover', 'past', 'similar'],
      ...['example', 'reuse', 'related'],
    ],
  },
  write: {
    label: 'omnibox_chip_write',
    icon: createGlyph(PenLine),
    keywords: [
      ...['write', 'draft', 'compose', 'create', 'email', 'document', 'outline', 'proposal'],
      ...['template', 'brainstorm'],
    ],
    useWriteAgent: true,
    mode: 'write',
  },
  organize: {
    label: 'omnibox_chip_organize',
    icon: Stack,
    keywords: [
      ...['organize', 'sort', 'clean', 'stack', 'folder', 'group', 'categorize', 'arrange'],
      ...['tidy', 'manage files'],
    ],
    mode: 'organize',
  },
};

const border = '[\\s,.\\-;:!?/]';

const patterns = smartChipKinds
  .filter((kind) => chipKinds[kind].keywords.length > 0)
  .map((kind) => ({
    kind,
    pattern: new RegExp(
      `(?:^|${border})(?:${chipKinds[kind].keywords.join('|')})(?=$|${border})`,
      'i',
    ),
  }));

/** The first word that speaks for a kind decides: people begin with what they want. */
export function classifyChipPrompt(prompt: string): SmartChipKind {
  const places = patterns
    .map(({ kind, pattern }) => ({ kind, place: prompt.search(pattern) }))
    .filter(({ place }) => place >= 0)
    .toSorted((a, b) => a.place - b.place);
  return places[0]?.kind ?? 'chat';
}
