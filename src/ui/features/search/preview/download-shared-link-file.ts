import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service-downloads');

/** Saves a file that was shared by a link. Never fails: the caller tells the user. */
export async function downloadSharedLinkFile(
  linkUrl: string,
  fileName = 'download',
): Promise<{ success: boolean }> {
  try {
    const { download_url } = await getp('hvk-api').callApiV2(
      'sharingReceivingGenerateDownloadUrl',
      { link_url: linkUrl },
    );
    if (!download_url) throw new Error('No download URL found in Havlund API response');
    const link = document.createElement('a');
    link.href = download_url;
    link.download = fileName;
    link.click();
    return { success: true };
  } catch (error) {
    log.errorRemoteNoPii('Failed to download file', error);
    return { success: false };
  }
}
