/*
 * Turns whatever was thrown into a JSON error response.
 */
import { CloudError } from '../cloud-error.ts';

/** What the caller learns of a failure. */
export function errorResponse(error: unknown): Response {
  if (error instanceof CloudError) {
    const { tag, status, fields, userMessage } = error;
    const body = {
      error: { '.tag': tag, ...fields },
      error_summary: tag,
      ...(userMessage && { user_message: { text: userMessage } }),
    };
    return Response.json(body, { status });
  }
  // The details stay in this log: the caller gets only the general tag, through the branch above.
  console.error(error);
  return errorResponse(new CloudError('internal_error', 500));
}
