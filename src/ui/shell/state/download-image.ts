import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service-downloads');

/** Saves an image of another site among the user's downloads. */
export async function downloadImage(url: string, fileName: string): Promise<{ success: boolean }> {
  try {
    const response = await fetch(url);
    // Otherwise the site's error page would be saved as the image.
    if (!response.ok) throw new Error(`The site answered ${response.status}`);
    const address = URL.createObjectURL(await response.blob());
    const link = document.createElement('a');
    link.href = address;
    link.download = fileName;
    link.click();
    URL.revokeObjectURL(address);
    return { success: true };
  } catch (error) {
    log.errorRemoteNoPii('Failed to download non-Havlund image', error);
    return { success: false };
  }
}
