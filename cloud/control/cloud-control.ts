import type { FlagDefinition } from '../flags/flags.ts';
import type { ChannelId, ChannelState } from '../notifications/channels.ts';
import type { Fault, FaultTarget } from './fault.ts';

/**
 * What tests and developer tools can do to a cloud while it runs. Users are named by their e-mail
 * address.
 */
export interface CloudControl {
  /** The fault lasts until it has happened as often as it should, or until `clearFaults`. */
  setFault(target: FaultTarget, fault: Fault): Promise<void>;
  clearFaults(): Promise<void>;

  setFlag(name: string, value: unknown, rules?: FlagDefinition['rules']): Promise<void>;
  /** Back to what the flag is in every new cloud. */
  resetFlag(name: string): Promise<void>;
  /** Without a ring, the user has the one that everybody has. */
  setFeatureRing(email: string, ring?: string): Promise<void>;

  /** Whether the team lets stacks have public links. */
  setPublicStackLinks(isAllowed: boolean): Promise<void>;

  /** How long access tokens are good that the cloud gives from now on. */
  setTokenLifetime(seconds: number): Promise<void>;
  /** Ends the access tokens that the user's applications have now. They can be refreshed. */
  expireTokens(email: string): Promise<void>;
  setSuspended(email: string, isSuspended: boolean): Promise<void>;

  /** Lets the user's connections of a type end, until they are connected again. */
  expireConnections(email: string, connectorType: string): Promise<void>;

  /**
   * How fast cowork agents work: milliseconds between two pieces of a text, and eight times as long
   * between two steps. The usual pace without them. With the method of a message, such as
   * "item/agentMessage/delta", agents stop right after one, until the pace is set again.
   */
  setCoworkPace(milliseconds?: number, stopAfter?: string): Promise<void>;

  /** Changes the text of the document at an address, as if a colleague had written it anew. */
  rewriteDocument(url: string, text: string): Promise<void>;

  /** How long the first brief of a day takes, in milliseconds: 12 s unless told. Others are quicker. */
  setBriefDelay(milliseconds: number): Promise<void>;

  /**
   * As if the time of all the user's schedules had come, but for those that are paused. Answers how many
   * have started something.
   */
  makeSchedulesDue(email: string): Promise<number>;

  /** As if someone else had changed what is behind the channel. */
  advanceChannel(channel: ChannelId): Promise<ChannelState>;

  publishRelease(release: {
    version: string;
    /** "latest" unless told. */
    channel?: string;
    /** The file in Base64. */
    contents: string;
    /** A hash in Base64 to announce instead of the file's own, as for one that was tampered with. */
    sha512?: string;
  }): Promise<void>;

  /**
   * What the cloud holds of a kind, oldest first, such as "log-line", "event", "metrics-report",
   * "feedback", "audit-event", "stack-invitation" or "access-request". Without an address, what belongs
   * to nobody.
   */
  readRecords(kind: string, email?: string): Promise<unknown[]>;

  /** Numbers that grow when something leaks. */
  measure(): Promise<{ openRequests: number; followers: number; heapBytes: number }>;
}
