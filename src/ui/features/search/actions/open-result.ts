import { getp } from '#mesh/services.ts';
import {
  isDesktopApplicationResult,
  isDesktopLocalFileResult,
  type ShownResult,
} from '#ui/features/results/entry.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';

/** Opens a found thing where it belongs: in its app, in the browser or in this machine's programs. */
export async function openResult(result: ShownResult): Promise<void> {
  if (!isLauncherWindow) return open(result);
  // It makes room at once, and comes back when nothing opens.
  const windows = getp('pelloc-window');
  await windows.hide('pelloc-launcher', 'open_result');
  try {
    await open(result);
  } catch (error) {
    await windows.show('pelloc-launcher', 'open_failed');
    throw error;
  }
}

async function open(result: ShownResult): Promise<void> {
  const { url, connectorInfo, fileTypeInfo } = result;
  if (!url) throw new Error('The result has no address');
  if (isDesktopLocalFileResult(result) || isDesktopApplicationResult(result)) {
    await getp('result-actions').openLocalPath(url);
    return;
  }
  const connectorType = connectorInfo?.connectorType;
  await getp('result-actions').openResult({
    url,
    ...(typeof connectorType === 'object' && { connectorInfo: { connectorType } }),
    ...(fileTypeInfo && { fileTypeInfo: { id: fileTypeInfo.id } }),
  });
}
