import { cloudHosts } from '#api/cloud-hosts.ts';
import { buildSettings } from '#runtime/build-settings.ts';

/** The share id of the stack that a link leads to. Undefined for all other links. */
export function stackIdOfLink(url: string): string | undefined {
  const { origin, pathname = '' } = URL.parse(url) ?? {};
  const [, id] = /^\/stacks\/([^/]+)$/.exec(pathname) ?? [];
  return id && origin === (buildSettings.webOrigin || cloudHosts().api) ? id : undefined;
}
