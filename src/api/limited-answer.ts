/** Bytes that an answer may have, by its kind. Far more than any should; without end is none. */
export const answerLimits = {
  /** Tokens, and what is said of a refusal. */
  short: 1024 * 1024,
  /** Results of routes, definitions of flags. */
  record: 64 * 1024 * 1024,
  /** Pictures that are shown. */
  image: 128 * 1024 * 1024,
  /** Whole files, which callers get in memory. */
  file: 2 * 1024 * 1024 * 1024,
};

/**
 * The answer, of which at most so many bytes can be read: reading fails at the first one beyond. Servers
 * that send without end would otherwise fill the memory.
 */
export function limitAnswer(response: Response, limit: number): Response {
  if (!response.body) return response;
  if (Number(response.headers.get('content-length')) > limit) {
    void response.body.cancel();
    throw tooLong(limit);
  }
  let length = 0;
  const counter = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(chunk, controller) {
      length += chunk.length;
      if (length > limit) controller.error(tooLong(limit));
      else controller.enqueue(chunk);
    },
  });
  const { status, statusText, headers } = response;
  return new Response(response.body.pipeThrough(counter), { status, statusText, headers });
}

function tooLong(limit: number): Error {
  return new RangeError(`The answer is longer than ${limit} bytes`);
}
