import { isRecord } from '#mesh/is-record.ts';
import { answerLimits, limitAnswer } from './limited-answer.ts';
import { requestIdHeader } from './route.ts';

/** What the cloud says about a request that it refused. */
export interface ApiErrorBody {
  /** The route's own error: a case of its union, or a plain text. */
  error?: ({ '.tag'?: string } & Record<string, unknown>) | string;
  error_summary?: string;
  /** Written for the user, in their language. */
  user_message?: { text?: string };
  [field: string]: unknown;
}

/**
 * The cloud answered with an error status. Holds plain data only, so that it survives the way to
 * other processes; there, tell it by its fields with `isApiResponseError`.
 */
export class ApiResponseError extends Error {
  /** The error's name between processes, which bundling must not change. */
  static readonly id = 'ApiResponseError';

  readonly status: number;
  readonly error: ApiErrorBody;
  readonly havlundRequestId: string | undefined;

  constructor(path: string, status: number, error: ApiErrorBody, requestId?: string) {
    const tag = loggedErrorTag(error);
    super(`${path} answered ${status}${tag ? `: ${tag}` : ''}`);
    this.name = ApiResponseError.id;
    this.status = status;
    this.error = error;
    this.havlundRequestId = requestId;
  }

  static async from(path: string, response: Response): Promise<ApiResponseError> {
    const requestId = response.headers.get(requestIdHeader) ?? undefined;
    return new ApiResponseError(path, response.status, await errorBody(response), requestId);
  }
}

export function isApiResponseError(
  failure: unknown,
): failure is Pick<ApiResponseError, 'status' | 'error' | 'havlundRequestId'> {
  return isRecord(failure) && typeof failure.status === 'number' && isRecord(failure.error);
}

/** What was asked for is deleted, or not for the user. */
export function isOutOfReach(error: unknown): boolean {
  return isApiResponseError(error) && [403, 404].includes(error.status);
}

/** Something is wrong in the cloud, not with the request. A route that it doesn't have is no fault. */
export function isCloudFault({ status }: Pick<ApiResponseError, 'status'>): boolean {
  return status >= 500 && status !== 501;
}

/** The name of what went wrong, such as "expired_access_token". */
export function apiErrorTag({ error }: ApiErrorBody): string | undefined {
  return typeof error === 'object' ? error['.tag'] : error;
}

/** The tag, where it is a name. A text may repeat what was sent, such as a token: it stays out of logs. */
export function loggedErrorTag(error: ApiErrorBody): string | undefined {
  const tag = apiErrorTag(error);
  return tag && /^[a-z_]+$/.test(tag) ? tag : undefined;
}

async function errorBody(response: Response): Promise<ApiErrorBody> {
  let text = '';
  try {
    text = await limitAnswer(response, answerLimits.short).text();
  } catch (error) {
    // The answer is too long to be read. The status tells enough.
    if (!(error instanceof RangeError)) throw error;
  }
  try {
    const body: unknown = JSON.parse(text);
    return isRecord(body) ? { ...body } : { error: text };
  } catch {
    // A proxy's page, or nothing at all.
    return text ? { error: text } : {};
  }
}
