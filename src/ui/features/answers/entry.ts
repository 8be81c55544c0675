/** What the assistant says, drawn: its text with sources, and its cards. */

export type { AnswerCard, AnswerCardRenderer } from './answer-card.ts';
