/** Session ids that several owners share: a session lives while anybody holds it. */
export interface SessionsService {
  createOrGetSessionId(key: string, owner: string): Promise<string>;
  deleteSessionId(key: string, owner: string): Promise<void>;
  clearSessionIds(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    sessions: SessionsService;
  }
}
