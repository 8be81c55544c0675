/** For callers who are to wait for ever. */
export const neverSettles = new Promise<never>(() => {});

/** Settles like the promise, unless that takes longer. What was begun goes on all the same. */
export async function withTimeLimit<Value>(
  promise: PromiseLike<Value>,
  timeoutMs: number,
  message = `Time limit exceeded: timeoutMs=${timeoutMs}`,
): Promise<Value> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error(message)), timeoutMs);
  });
  try {
    return await Promise.race([promise, limit]);
  } finally {
    clearTimeout(timer);
  }
}
