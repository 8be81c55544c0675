import { showModal } from '#ui/design/modal/show-modal.ts';

/** The dialog is loaded when it is first wanted: the navigation stands on every page. */
export async function showHistory(): Promise<void> {
  const { HistoryDialog } = await import('./history-dialog.tsx');
  showModal(<HistoryDialog />);
}
