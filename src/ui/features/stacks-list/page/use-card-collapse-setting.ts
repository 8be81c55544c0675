import { useSettings } from '#ui/page/settings/settings-store.ts';

/**
 * Whether the user has folded a card, `initially` as long as they haven't said so, and undefined
 * until the settings have arrived.
 */
export function useCardCollapseSetting(settingId: string, initially: boolean) {
  const { settings, set } = useSettings('collapsedCards');
  const cards = settings?.collapsedCards ?? {};
  const isCollapsed = settings ? (cards[settingId] ?? initially) : undefined;
  const setIsCollapsed = (next: boolean) => set('collapsedCards', { ...cards, [settingId]: next });
  return [isCollapsed, setIsCollapsed] as const;
}
