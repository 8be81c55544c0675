/** The part of the package "x11" that `connection.ts` uses; it comes without types. */
declare module 'x11' {
  import type { EventEmitter } from 'node:events';
  import type { Duplex } from 'node:stream';

  /** Answers true when it took care of the error itself. */
  export type Callback = (error: unknown, result?: unknown) => boolean;

  export interface Client extends EventEmitter {
    readonly stream: Duplex;
    AllocID(): number;
    /** Sends what is still buffered and closes the socket. */
    terminate(): void;
    require(extension: string, callback: (error: unknown, extension?: object) => void): void;
  }

  export interface Screen {
    readonly root: number;
    readonly root_visual: number;
    readonly root_depth: number;
    readonly pixel_width: number;
    readonly pixel_height: number;
  }

  export interface Display {
    readonly client: Client;
    readonly screen: readonly Screen[];
    readonly min_keycode: number;
    readonly max_keycode: number;
  }

  const x11: {
    createClient(
      options: { display: string; shm?: boolean },
      callback: (error: unknown, display?: Display) => void,
    ): Client;
    readonly keySyms: Readonly<Record<string, { code: number; description: string | null }>>;
  };
  export default x11;
}
