/** Ends the application. Both answer once that has begun. */
export interface ExitService {
  exit(): Promise<void>;
  /** Ends the application and starts it again. */
  restart(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-exit': ExitService;
  }
}
