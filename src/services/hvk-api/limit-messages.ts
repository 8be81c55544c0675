/** Bytes. Answers come whole with each message, which still are far smaller. */
const longestMessage = 64 * 1024 * 1024;
/** One byte of flags before the four of the length. */
const headerLength = 5;

/**
 * The answer of a gRPC-web service, which ends with an error at a message that announces more than any
 * has: whoever reads it collects each whole.
 */
export function limitMessages(response: Response): Response {
  if (!response.body) return response;
  let header: number[] = [];
  let rest = 0;
  const counter = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(chunk, controller) {
      let at = 0;
      while (at < chunk.length) {
        if (rest > 0) {
          const step = Math.min(rest, chunk.length - at);
          rest -= step;
          at += step;
          continue;
        }
        header.push(chunk[at] ?? 0);
        at += 1;
        if (header.length < headerLength) continue;
        rest = header.slice(1).reduce((length, byte) => length * 256 + byte);
        header = [];
        if (rest <= longestMessage) continue;
        controller.error(new RangeError(`A message of ${rest} bytes is too long`));
        return;
      }
      controller.enqueue(chunk);
    },
  });
  const { status, statusText, headers } = response;
  return new Response(response.body.pipeThrough(counter), { status, statusText, headers });
}
