/**
 * What a bridge script finds as `globalThis.vesk_host` while it runs, and nobody after it: the host
 * removes the object before the page's own scripts start.
 */
export interface PageBridgeHost {
  readonly arguments: readonly string[];
  readonly environment: Readonly<Record<string, string>>;
  /** Sends to `HostPage.receive` of this page's window. */
  send(channel: string, ...values: unknown[]): void;
  /** Receives from `HostPage.send`. Returns what ends it. */
  receive(channel: string, listener: (...values: unknown[]) => void): () => void;
  /**
   * A port to the main process, where `HostPage.port$` delivers the other end. Once for each load. It
   * keeps what arrives until `start` is called, and can't be handed on to other windows.
   */
  openPort(): MessagePort;
}

declare global {
  var vesk_host: PageBridgeHost | undefined;
}
