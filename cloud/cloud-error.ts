/**
 * A request that the cloud refuses: thrown by whoever notices, told to the caller as the status and
 * `{error: {".tag": tag}}`.
 */
export class CloudError extends Error {
  readonly tag: string;
  readonly status: number;
  /** Stand beside the tag. */
  readonly fields: Readonly<Record<string, unknown>>;
  /** Shown to the user as it is. */
  readonly userMessage: string | undefined;

  /** 409 is for what only this route can say; 400, 401, 403 and 429 mean the same everywhere. */
  constructor(
    tag: string,
    status = 409,
    fields: Readonly<Record<string, unknown>> = {},
    userMessage?: string,
  ) {
    super(`${status} ${tag}`);
    this.name = 'CloudError';
    this.tag = tag;
    this.status = status;
    this.fields = fields;
    this.userMessage = userMessage;
  }
}

/** For arguments that would do harm further on. `expected` tells the caller what was wrong. */
export function checkArgument(condition: unknown, expected: string): asserts condition {
  if (!condition) throw new CloudError('bad_request', 400, { reason: expected });
}
