/*
 * Turns the cards of the brief into teammates, and teammates into list keys and stack items. Empty
 * names, emails, summaries, urls and ids are dropped on the way in, so that later code can fall
 * back with `??`.
 */
import type { StackItem } from '#api/records/stack.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import type { DailyBriefCard } from '../cards/brief-card.ts';
import { teammateNameOf } from './teammate-texts.ts';

export interface BriefTeammate {
  name?: string;
  email?: string;
  summary?: string;
  citations?: readonly BriefCitation[];
}

export interface BriefCitation {
  url?: string;
  uuid?: string;
  title?: string;
}

/** The people that the cards tell of, with what they have written. */
export function teammatesOf(cards: readonly DailyBriefCard[]): BriefTeammate[] {
  // A card either holds cards for several people or stands for one person itself. An empty
  // teammateCards yields nobody, as `??` replaces only a missing list.
  return cards
    .filter(({ type }) => type === 'teammate-docs')
    .flatMap((card) => card.teammateCards ?? [card])
    .map((card) => {
      const name = teammateNameOf(card);
      const email = card.people?.[0]?.email;
      // Spreading an empty string adds nothing: a card with the name '' gives an object without
      // the key `name`, not one with an empty name.
      return {
        ...(name && { name }),
        ...(email && { email }),
        ...(card.summary && { summary: card.summary }),
        citations: (card.items ?? []).map(({ url, id, title }) => ({
          ...(url && { url }),
          ...(id && { uuid: id }),
          title,
        })),
      };
    });
}

/** Tells a teammate from the others in the list. */
export function teammateKeyOf({ email, name }: BriefTeammate, position: number): string {
  // The email goes first because two people may share a name. The position, such as "2" for the
  // third, is left for somebody with neither, and holds only while the order does.
  return email ?? name ?? String(position);
}

/** A document as the item of a stack. */
export function toStackItem(
  { url = '', uuid, title }: BriefCitation,
  metadata?: UrlMetadata | undefined,
): StackItem {
  // The citation's own uuid wins over that of the metadata. The api_file_id below leaves the
  // metadata aside, so it stays the same once the metadata arrives.
  const itemId = uuid ?? metadata?.uuid;
  return {
    '.tag': 'shortcut',
    api_file_id: uuid ?? url,
    url,
    name: title || url,
    ...(itemId && { uuid: itemId }),
  };
}
