import { tagged } from './logging/logger.ts';

const log = tagged('machine-proxy');

/** The way out of this machine, as its environment tells all programs. Addresses may contain a password. */
export interface MachineProxy {
  /** Empty where http needs none. */
  httpProxy: string;
  httpsProxy: string;
  /** Hosts that are reached without it, with commas between. */
  noProxy: string;
}

/** The pages and the small cloud are on this machine, where no proxy finds them. */
const localHosts = ['localhost', '127.0.0.1', '[::1]'];

/** Undefined where the network needs none. */
export function readMachineProxy(
  environment: NodeJS.ProcessEnv = process.env,
): MachineProxy | undefined {
  const read = (name: string) => environment[name] || environment[name.toUpperCase()] || '';
  const exempt = read('no_proxy')
    .split(/[\s,]+/)
    .filter(Boolean);
  const httpProxy = readAddress(read('http_proxy'));
  const httpsProxy = readAddress(read('https_proxy')) || httpProxy;
  if (!httpsProxy || exempt.includes('*')) return undefined;
  return { httpProxy, httpsProxy, noProxy: [...exempt, ...localHosts].join() };
}

/** Many leave out the protocol. Other kinds of proxies speak another language. */
function readAddress(text: string): string {
  if (!text) return '';
  const address = withReadableSigns(text);
  const url = URL.parse(address.includes('://') ? address : `http://${address}`);
  if (url && /^https?:$/.test(url.protocol)) return url.href;
  log.warnLocal('A proxy of this machine is left out: it isn’t one for http');
  return '';
}

/** Passwords may have a plain "%". Whoever decodes them later would fail, and nothing would start. */
function withReadableSigns(text: string): string {
  try {
    decodeURIComponent(text);
    return text;
  } catch {
    return text.replaceAll('%', '%25');
  }
}

/** Lets all requests of this thread take the machine's proxy. Comes before the first one. */
export async function followMachineProxy(): Promise<void> {
  const proxy = readMachineProxy();
  if (!proxy) return;
  const { setGlobalProxyFromEnv } = await import('node:http');
  const { httpProxy, httpsProxy, noProxy } = proxy;
  setGlobalProxyFromEnv({ http_proxy: httpProxy, https_proxy: httpsProxy, no_proxy: noProxy });
}

/** For who makes encrypted connections without `fetch`. */
export function findProxyTo(host: string, port: number): URL | undefined {
  const proxy = readMachineProxy();
  const isExempt = proxy?.noProxy.split(',').some((entry) => {
    const [, name = '', onlyPort] = /^(?:\*?\.)?(.+?)(?::(\d+))?$/.exec(entry.toLowerCase()) ?? [];
    const isMeant = host === name || host.endsWith(`.${name}`);
    return isMeant && (!onlyPort || Number(onlyPort) === port);
  });
  return proxy && !isExempt ? new URL(proxy.httpsProxy) : undefined;
}
