import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

/** Whether a stack is loaded and changed by its share id. */
export function useStacksV2Apis(): boolean {
  return useFeatureEnabled('stacks_2026_06_04_stacks_detail_page_v2_apis');
}

/** Whether the list of stacks comes from the cloud page by page. */
export function useStacksListV2Enabled(): boolean {
  return useFeatureEnabled('stacks_2026_06_04_stacks_page_v2_apis');
}

/** Whether sections have keys for their order, which stand before those of their items. */
export function useSectionSortKeysEnabled(): boolean {
  return useFeatureEnabled('vesk_2026_06_15_stacks_composite_sort_keys');
}
