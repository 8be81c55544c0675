/*
 * Draws the bar that appears while results are selected, and carries out what it offers. The
 * selection is read from shared state and split twice: into results that a chat can read, and into
 * those that have a link for a stack. Either action ends by clearing the selection silently and
 * reporting itself, so that one act isn't counted as a clearing too. Only the close button calls
 * for a clearing that is reported as such.
 */
import { useLocation, useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { Badge } from '#ui/design/badge/badge.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { FloatingBar } from '#ui/design/floating-bar/floating-bar.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Message, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { isSummarizableResult, SearchResultIcon } from '#ui/features/results/entry.ts';
import { useIsHere } from '#ui/page/use-is-here.ts';
import { useSearchQueryId } from '#ui/shell/state/search-query-id.ts';
import { useEndOnEscape } from '#ui/shell/state/use-end-on-escape.ts';
import { useAskForStack } from '../actions/add-to-stack.ts';
import { toChatSources } from '../actions/to-chat-sources.ts';
import { toStackLink } from '../actions/use-result-handlers.ts';
import type { PageResult } from '../driver/page-result.ts';
import { resultsSelectionActionEvent } from '../search-page-events.ts';
import { useResultSelection, useSelectedSearchResults } from './selected-search-results.ts';
import * as styles from './selection.css.ts';

export interface ResultsShoppingCartProps {
  /** What was searched for; offered as the name of a new stack. */
  searchTerm: string;
}

/** Of more only the number is told. */
const shownIcons = 4;

/** What can be done with the selected results: ask about them, or keep them in a stack. */
export function ResultsShoppingCart({ searchTerm }: ResultsShoppingCartProps) {
  // The map keeps the order of selection, so icons, chat sources and links follow it too.
  const results = [...useSelectedSearchResults().values()];
  // Cart is mounted only while something is selected, and with it everything its hooks set up.
  return results.length > 0 && <Cart searchTerm={searchTerm} results={results} />;
}

function Cart({ searchTerm, results }: ResultsShoppingCartProps & { results: PageResult[] }) {
  const { t } = useTranslation();
  const { clear } = useResultSelection();
  const navigate = useNavigate();
  const isHere = useIsHere();
  const { search } = useLocation();
  const { searchQueryUuid } = useSearchQueryId();
  const askForStack = useAskForStack();
  const { reportQepEvent, searchSessionManager } = useAnalytics();
  const { surface, veskExperience } = useEnvironmentContext();
  // Stands here and not in the parent, so that Escape is taken up only while there is a selection
  // to clear.
  useEndOnEscape(clear);

  const searchSessionId = searchSessionManager.getSessionIdOrUndefined();
  // Counts the results of the render it was made in. It can therefore be called after clear and
  // still report the full number, for instance 3.
  const report = (veskActionType: string) =>
    reportQepEvent(
      resultsSelectionActionEvent({
        selectionLength: results.length,
        veskActionType,
        veskSurface: surface,
        veskActionSurface: 'search_result_page',
        featureLine: 'search',
        veskExperience,
        searchSessionId,
      }),
    );

  // With A, B and C selected and only B unreadable, two go into the chat and unreadableCount is 1.
  const readable = results.filter(isSummarizableResult);
  const unreadableCount = results.length - readable.length;
  // One unreadable result has a text of its own, without a number. For zero the hint is worked out
  // as well, but the tooltip that would show it isn't drawn.
  const hint =
    unreadableCount === 1
      ? t('item_not_summarizable')
      : t('items_not_summarizable', { count: unreadableCount });
  // Collecting the sources takes time, so the state of the page is looked at again afterwards.
  // With no sources, or when the user has left meanwhile, nothing happens: no navigation, no
  // clearing and no report.
  async function startChat() {
    const chatSources = await toChatSources(readable);
    if (chatSources.length === 0 || !isHere.current) return;
    // The query is the search part of the address, such as "?q=plan", and not the bare search
    // term.
    const request = createChatLaunchRequest('serp_page_results_chat', {
      chatSources,
      scenarioMeta: { type: 'search', searchQueryUuid, searchSessionId, query: search },
    });
    // The request travels as the state of the new location, not in its address.
    void navigate('/chat', { state: request });
    clear({ isSilent: true });
    report('chat');
  }

  // Results without a link drop out here, and the button is missing when none is left. The
  // reported selectionLength still counts the whole selection.
  const links = results.flatMap((result) => toStackLink(result) ?? []);
  const saveStack = () =>
    askForStack?.({
      links,
      searchTerm,
      // Otherwise they would go into the next stack as well, unseen among results of another search.
      onNewStack: () => clear({ isSilent: true }),
      // Called with a stack when the links were kept, and without one when the chooser was closed;
      // then the selection stays. After onNewStack the second clear finds nothing selected and
      // returns at once.
      onEnd(stack) {
        if (stack) clear({ isSilent: true });
        report(stack ? 'add_to_stack' : 'close_stack_chooser');
      },
    });
  const chat = (
    <Button variant="primary" size="small" onClick={() => void startChat()}>
      <UIIcon src={Message} size="small" />
      {t('chat')}
      {/* Blue, as for other things that want attention, couldn't be seen here. */}
      {unreadableCount > 0 && <Badge tone="warning" />}
    </Button>
  );

  // With six results selected, four icons are drawn and the text says six. The chat button
  // disappears when no result is readable, while the clear button stays in any case.
  return (
    <div className={styles.barPlace}>
      <FloatingBar aria-label={t('selected_sources_count', { count: results.length })}>
        <span className={styles.selectedIcons}>
          {results.slice(0, shownIcons).map((result) => (
            <SearchResultIcon key={result.uuid} result={result} size="small" hidePopover />
          ))}
        </span>
        <span className={styles.selected}>
          {searchTerm && (
            <Tooltip title={searchTerm} openHoverDelay={400}>
              <strong className={styles.term}>{searchTerm}</strong>
            </Tooltip>
          )}
          <span className={styles.count}>
            {t('selected_sources_count', { count: results.length })}
          </span>
        </span>
        {readable.length > 0 &&
          (unreadableCount > 0 ? (
            <Tooltip title={hint} openHoverDelay={400}>
              {chat}
            </Tooltip>
          ) : (
            chat
          ))}
        {askForStack && links.length > 0 && (
          <Button variant="opacity" size="small" onClick={saveStack}>
            <UIIcon src={Stack} size="small" />
            {t('shopping_cart_save_stack')}
          </Button>
        )}
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t('clear_selection')}
          onClick={() => clear()}
        >
          <UIIcon src={Close} size="small" />
        </IconButton>
      </FloatingBar>
    </div>
  );
}
