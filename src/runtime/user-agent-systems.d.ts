/** The library has no types for its parts. */
declare module 'bowser/src/parser-os.js' {
  interface UserAgent {
    getUA(): string;
    test(pattern: RegExp): boolean;
  }
  /** The first one that fits counts. */
  const systems: readonly {
    test: readonly RegExp[] | ((userAgent: UserAgent) => boolean);
    describe(userAgent: string): { name?: string; version?: string };
  }[];
  export default systems;
}
