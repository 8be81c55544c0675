import type { NavigateFunction } from 'react-router';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { getp } from '#mesh/services.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { buildSearchPageUrl } from '#typeahead/search-filters/search-page-url.ts';
import { openDocument } from './open-document.ts';

/** Opens what a row stands for. */
export async function launchRow(row: TypeaheadResult, navigate: NavigateFunction): Promise<void> {
  void getp('typeahead-search').registerHit(row.uuid);
  switch (row.type) {
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
    case 'desktop-file':
    case 'desktop-application':
      return openDocument(row.result);
    case 'stack-item':
      return getp('result-actions').openURL(row.result.url);
    case 'url-shortcut':
      if (!row.result.parameters.url) return;
      void getp('typeahead-search').addURLShortcutToCache(row.result);
      return getp('result-actions').openURL(row.result.parameters.url);
    case 'suggested-query':
    case 'previous-query':
      return void navigate(buildSearchPageUrl(row.result.query));
    case 'ask-user-query': {
      const message = row.result.query;
      return void navigate('/chat', {
        state: createChatLaunchRequest('omnibox_ask_query', { message }),
      });
    }
    default:
      throw new Error(`Nothing opens rows of this type: ${row.type}`);
  }
}
