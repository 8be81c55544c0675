import { randomBytes } from 'node:crypto';

/**
 * How the page in the user's own browser finds the next run of the application, after it has started
 * itself again. Between the two runs other users of the machine can listen at the same port. So the next
 * run first shows that it is ours, by `proof`, and only then does the page show it `key`.
 */
export interface VisitorReturn {
  readonly port: number;
  readonly host: string;
  readonly proof: string;
  readonly key: string;
}

/** Read by no other user of the machine, unlike the arguments of a program. */
const variable = 'VESK_VISITOR_RETURN';

export function createVisitorReturn(port: number, host: string): VisitorReturn {
  const secret = () => randomBytes(16).toString('base64url');
  return { port, host, proof: secret(), key: secret() };
}

/** For the program that starts in the place of this one. */
export function leaveVisitorReturn({ port, host, proof, key }: VisitorReturn): void {
  process.env[variable] = [port, host, proof, key].join(' ');
}

/** What the run before this one has left, if there was one. Programs that we start don't get it. */
export function takeVisitorReturn(): VisitorReturn | undefined {
  const [port, host, proof, key] = process.env[variable]?.split(' ') ?? [];
  delete process.env[variable];
  return host && proof && key ? { port: Number(port), host, proof, key } : undefined;
}
