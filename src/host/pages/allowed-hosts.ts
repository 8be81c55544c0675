/** The hosts that pages may reach beside our own server. */
export interface AllowedHosts {
  allows(host: string, port: number): boolean;
  /** The hosts as sources of a content security policy. */
  readonly sources: readonly string[];
}

/**
 * Reads entries such as "api.example.com", "*.example.com" (any host below it) and
 * "127.0.0.1:8080". Without a port an entry stands for the usual ones, 80 and 443.
 */
export function parseAllowedHosts(entries: readonly string[]): AllowedHosts {
  const rules = entries.map((entry) => {
    const { hostname, port } = new URL(`http://${entry.replace(/^\*\./, '')}`);
    return { hostname, ports: port ? [Number(port)] : [80, 443], below: entry.startsWith('*.') };
  });

  return {
    allows(host, port) {
      const name = host.toLowerCase();
      return rules.some(
        (rule) =>
          rule.ports.includes(port) &&
          (rule.below ? name.endsWith(`.${rule.hostname}`) : name === rule.hostname),
      );
    },
    sources: entries.flatMap((entry) => [`http://${entry}`, `https://${entry}`]),
  };
}
