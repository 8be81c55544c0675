import { timedFetch } from '#api/timed-fetch.ts';
import { isRecord } from '#mesh/is-record.ts';

export type FetchOutcome<Data> =
  { data: Data; error?: undefined } | { data?: undefined; error: PreviewFetchError };

/** Statuses that callers tell apart, beside those of HTTP. */
export const PreviewFetchStatus = {
  /** The document is locked, or the password was wrong. */
  PasswordProtected: 4031,
  /** No server answered. */
  NoResponse: 400,
} as const;

export class PreviewFetchError extends Error {
  override readonly name = 'PreviewFetchError';
  /** The status of the answer, or one of `PreviewFetchStatus`. */
  readonly statusCode: number;
  /** What the cloud says about the file beside its answer. */
  readonly metadata: Readonly<Record<string, unknown>>;

  constructor(statusCode: number, metadata: Readonly<Record<string, unknown>> = {}) {
    super(`The content couldn't be fetched: ${statusCode}`);
    this.statusCode = statusCode;
    this.metadata = metadata;
  }
}

/** Milliseconds until an answer has to begin. The cloud may have to draw a long document first. */
const patience = 60_000;

/** Never fails, nor waits for ever: what goes wrong is in the outcome. */
export async function fetchWithPreviewHeaders<Data>(
  parse: (response: Response) => Promise<Data | undefined>,
  address: string,
  init?: RequestInit,
): Promise<FetchOutcome<Data>> {
  const response = await timedFetch(patience)(address, init).catch(() => undefined);
  const data = response && (await parse(response).catch(() => undefined));
  if (response?.ok && data !== undefined) return { data };
  const needsPassword = response?.headers.get('x-havlund-pdf-password-needed') === '1';
  const status = needsPassword
    ? PreviewFetchStatus.PasswordProtected
    : (response?.status ?? PreviewFetchStatus.NoResponse);
  return { error: new PreviewFetchError(status, readMetadata(response)) };
}

/** For queries, which fail instead. */
export function dataOf<Data>({ data, error }: FetchOutcome<Data>): Data {
  if (error) throw error;
  return data;
}

function readMetadata(response: Response | undefined): Record<string, unknown> {
  try {
    const metadata: unknown = JSON.parse(response?.headers.get('x-havlund-metadata') ?? '');
    return isRecord(metadata) ? metadata : {};
  } catch {
    return {};
  }
}
