import { getLanguageCode } from '#i18n/i18n.ts';
import type { DailyBriefCard } from '../cards/brief-card.ts';

/** Stands for somebody whose name the cloud may not tell. */
const unavailable = 'teammate_unavailable';

/** Empty when the name isn't known. */
export function teammateNameOf({ footer }: DailyBriefCard): string {
  const name = footer?.avatarName ?? '';
  return name === unavailable ? '' : name;
}

/**
 * "Working on the plan" of Tomás Rivera is "Tomás is working on the plan". In other languages it stays as it is:
 * the card has the name above it.
 */
export function teammateNarrative(card: DailyBriefCard): string {
  const { summary = '' } = card;
  const [firstName = ''] = teammateNameOf(card).split(' ');
  if (!summary || !firstName || !getLanguageCode().startsWith('en')) return summary;
  if (summary.toLowerCase().startsWith(firstName.toLowerCase())) return summary;
  return `${firstName} is ${summary.charAt(0).toLowerCase()}${summary.slice(1)}`;
}
