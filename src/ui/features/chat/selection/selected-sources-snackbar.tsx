/*
 * Draws a floating bar while results from the chat's answers are picked, and hands them to the
 * chat's attachments or to a stack. Each of the two buttons is there only when its target is
 * available. Adding to the chat empties the selection at once, while adding to a stack leaves that
 * to the callbacks given along.
 */
import { useAtomValue } from 'jotai';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { FloatingBar } from '#ui/design/floating-bar/floating-bar.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { addLinkToStackAtom } from '#ui/features/omnibox/entry.ts';
import { SearchResultIcon, type ShownResult } from '#ui/features/results/entry.ts';
import { chatAttachments } from '../assistant/chat-parts.ts';
import { resultsSelectionActionEvent } from '../chat-events.ts';
import type { Chat } from '../chat-part.ts';
import { useSelectedAnswerResults } from './selected-answer-results.ts';
import * as styles from './selected-sources-snackbar.css.ts';

/** Of more only the number is told. */
const shownIcons = 4;

/** What can be done with results that the user has picked from the answers. */
export function SelectedSourcesSnackbar({ chat }: { chat: Chat }) {
  const { t } = useTranslation();
  const { conversationId, conversation } = chat;
  const { selected, clear } = useSelectedAnswerResults(conversationId);
  const stacks = useAtomValue(addLinkToStackAtom);
  const { reportQepEvent } = useAnalytics();
  // Comes after the hooks, which have to run in the same order in each render.
  if (selected.length === 0) return null;

  // Results without a URL give no link, so there may be fewer links than picked results: of three
  // with one lacking it, the label counts three and the stack gets two. With no links at all the
  // stack button isn't drawn.
  const links = selected.flatMap(toStackLink);
  const label = t('selected_sources_count', { count: selected.length });
  // The event and the attachments use the results of this render, so clearing afterwards takes
  // nothing from them. The focus then goes to the field, where the user can write about the
  // sources.
  const addToChat = () => {
    reportQepEvent(
      resultsSelectionActionEvent({
        assistRequestId: conversation?.assistRequestId,
        conversationId,
        veskActionType: 'chat',
        selectionLength: selected.length,
      }),
    );
    chatAttachments?.addSources(
      conversationId,
      selected.map((searchResult) => ({
        type: 'tessel_search_result',
        searchResult: toSearchResult(searchResult),
      })),
      'message',
    );
    clear();
    chat.focusInput();
  };
  const addToStack = () => {
    // The first link gives the URL and title for the whole request, while all of them go along as
    // items. The check also assures the compiler that there is one.
    const [first] = links;
    if (!first) return;
    stacks?.ask({
      url: first.url,
      metadataTitle: first.metadata_title,
      items: links,
      searchTerm: conversation?.title ?? '',
      onNewStack: clear,
      // Ending without a stack keeps the selection, so the user doesn't have to pick the results
      // again.
      onEnd: (stack) => stack && clear(),
    });
  };
  return (
    <div className={styles.place}>
      <FloatingBar aria-label={label}>
        <span className={styles.icons}>
          {selected.slice(0, shownIcons).map((result) => (
            <SearchResultIcon key={result.uuid} result={result} size="small" hidePopover />
          ))}
        </span>
        {label}
        {chatAttachments && (
          <Button variant="primary" size="small" onClick={addToChat}>
            {t('add_to_chat')}
          </Button>
        )}
        {stacks && links.length > 0 && (
          <Button variant="opacity" size="small" onClick={addToStack}>
            <UIIcon src={Stack} size="small" />
            {t('add_to_stack')}
          </Button>
        )}
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t('clear_selection')}
          onClick={clear}
        >
          <UIIcon src={Close} size="small" />
        </IconButton>
      </FloatingBar>
    </div>
  );
}

/** Without what only lists say of it. */
function toSearchResult({ score: _, logicalType, ...result }: ShownResult) {
  // The score is dropped, and the logical type is put back only when it has a value, so the key is
  // otherwise missing instead of undefined.
  return { ...result, ...(logicalType && { logicalType }) };
}

/**
 * Made for flatMap: an empty array adds nothing, and a single object is taken as one item. The
 * type and the id are likewise left out as keys when empty.
 */
function toStackLink({ url, title, brandedType, id3p }: ShownResult) {
  if (!url) return [];
  return {
    url,
    metadata_title: title,
    ...(brandedType && { branded_type: brandedType }),
    ...(id3p && { id_3p: id3p }),
  };
}
