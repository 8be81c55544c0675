import { join } from 'node:path';
import { cloudHosts } from '#api/cloud-hosts.ts';
import { buildSettings, setCloudOrigin } from '#runtime/build-settings.ts';
import { userDataFiles } from '#runtime/user-data-files.ts';

let found: Promise<readonly string[]> | undefined;
let wasDamaged = false;

/**
 * The hosts of the cloud, and those of previews, of the icons of sites and of crash reports. Where no
 * cloud is configured, the small one that comes with the application runs beside it, keeps its data in the
 * user-data folder and ends with this process. Before that is there, neither workers nor pages can start.
 */
export function findCloudHosts(userDataPath: string): Promise<readonly string[]> {
  found ??= find(userDataPath);
  return found;
}

/** Whether the small cloud had to begin anew, without what users had stored there. */
export function wasCloudDamaged(): boolean {
  return wasDamaged;
}

async function find(userDataPath: string): Promise<readonly string[]> {
  if (!buildSettings.cloudOrigin) {
    const { startCloudProcess } = await import('#cloud/start-cloud.ts');
    const cloud = await startCloudProcess({ file: join(userDataPath, userDataFiles.cloud) });
    setCloudOrigin(cloud.origin);
    wasDamaged = cloud.wasDamaged;
  }
  const { crashReportDsn, faviconOrigin, previewHost } = buildSettings;
  const others = [faviconOrigin, crashReportDsn].filter(Boolean);
  const origins = [...Object.values(cloudHosts()), ...others];
  const previewHosts = previewHost ? [previewHost, `*.${previewHost}`] : [];
  return [...new Set([...origins.map((origin) => new URL(origin).host), ...previewHosts])];
}
