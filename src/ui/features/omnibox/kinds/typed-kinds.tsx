/*
 * Describes rows that carry a query: to search for it, ask it in a chat, draft from it or name a
 * new stack with it. What is launched comes from `result.query`, not from the text in the field.
 * Searches go to `submitQuery`, chats to the helpers of `open-chat.ts`, and a new stack to its
 * page by navigation. `ending` tells the omnibox where each of these leaves the user.
 */
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { Clock, Edit, Sparkles, Stack } from '#ui/design/icons/glyphs.ts';
import { fullResultsPreview, queryPreview } from '#ui/features/results/entry.ts';
import { askInChat, openChat } from '../launch/open-chat.ts';
import { namedRow, typedRow } from './display-parts.tsx';
import type { RowKind } from './row-kind.ts';

/** All results of the typed text. */
export const suggestedQuery: RowKind<'suggested-query'> = {
  // This is the one row here that passes on the filters, which narrow the search that it starts.
  display: ({ result }, { filters }) =>
    typedRow(Search, result.query, t('search_vesk_byline'), filters),
  // The tagline is left out when the preview stands in a card of its own.
  preview: (_, { isTooltip }) =>
    fullResultsPreview(isTooltip ? undefined : t('search_preview_tagline_serp_in_launcher')),
  callToAction: (_, hasPressEnterWording) =>
    t(hasPressEnterWording ? 'search_vesk_byline_press_enter' : 'search_vesk_byline'),
  launch: ({ result }, { submitQuery }) => submitQuery(result.query),
  ending: 'results',
};

export const previousQuery: RowKind<'previous-query'> = {
  display: ({ result }, { query }) => namedRow(Clock, result.query, query),
  preview: () => fullResultsPreview(t('search_preview_tagline_serp_in_launcher')),
  callToAction: () => t('search_vesk_byline'),
  launch: ({ result }, { submitQuery }) => submitQuery(result.query),
  ending: 'results',
  // Earlier queries are stored, so this kind can be removed; the service gets the result rather
  // than the whole row.
  remove: ({ result }) => getp('typeahead-search').remove(result),
};

export const askUserQuery: RowKind<'ask-user-query'> = {
  display: ({ result }) => typedRow(Sparkles, result.query, t('omnibox_subtitle_ask_vesk')),
  // The preview follows the text exactly as typed, blanks included, while `launch` sends
  // `result.query`.
  preview: (_, { text }) => queryPreview(text, t('omnibox_subtitle_ask_vesk')),
  callToAction: (_, hasPressEnterWording) =>
    t(hasPressEnterWording ? 'ask_vesk_byline_press_enter' : 'omnibox_subtitle_ask_vesk'),
  // `askInChat` adds the attached sources and search ids to the message. The draft row below calls
  // `openChat` directly and passes the message alone.
  launch: ({ result }, context) => askInChat(result.query, context),
  ending: 'chat',
};

export const writeUserQuery: RowKind<'write-user-query'> = {
  display: ({ result }) => typedRow(Edit, result.query, t('omnibox_subtitle_draft_vesk')),
  preview: (_, { text }) => queryPreview(text, t('omnibox_subtitle_draft_vesk')),
  callToAction: () => t('omnibox_subtitle_draft_vesk'),
  launch: ({ result }, context) =>
    openChat('omnibox_draft_with_message', { message: result.query }, context),
  ending: 'chat',
};

/** A new stack of that name. */
export const organizeUserQuery: RowKind<'organize-user-query'> = {
  // With an empty query there is no name to show, so the row gets a fixed title and nothing to
  // highlight. The page still receives the empty name in its state.
  display: ({ result }) =>
    result.query
      ? typedRow(Stack, result.query, t('omnibox_cta_create'))
      : namedRow(Stack, t('omnibox_title_organize_vesk_null_state'), ''),
  callToAction: () => t('omnibox_cta_create'),
  launch: ({ result }, { navigate }) =>
    void navigate('/stacks/new', { state: { name: result.query } }),
  ending: 'opened',
};
