import { buildSettings } from '#runtime/build-settings.ts';

/** How people get access to a stack, and to what is in it. */
export function sharingArticleUrl(): string {
  return `${buildSettings.helpArticlesUrl}/share-stacks`;
}

/** What stacks are good for. */
export function stacksArticleUrl(): string {
  return `${buildSettings.helpArticlesUrl}/stacks`;
}
