/*
 * Feeds framed messages through `limitMessages`, cut at various places, and compares the bytes.
 */
import { expect, test } from 'vitest';
import { limitMessages } from './limit-messages.ts';

/**
 * `length` is what the header announces, `content` how many bytes really follow: `message(2 ** 32
 * - 1, 10)` announces almost 4 GiB in 15 bytes.
 */
const message = (length: number, content = length) => {
  const bytes = Buffer.alloc(5 + content, 'x');
  bytes[0] = 0;
  bytes.writeUInt32BE(length, 1);
  return bytes;
};

/** Read in parts that end anywhere. */
const read = (bytes: Buffer, partLength: number) => {
  const parts = Array.from({ length: Math.ceil(bytes.length / partLength) }, (_, index) =>
    bytes.subarray(index * partLength, (index + 1) * partLength),
  );
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      for (const part of parts) controller.enqueue(part);
      controller.close();
    },
  });
  return limitMessages(new Response(body)).bytes();
};

test('messages pass as they are, until one is too long', async () => {
  const usual = Buffer.concat([message(300), message(0), message(7)]);
  // Parts of 1 or 3 bytes split the five-byte header, while 1000 holds all 322 bytes at once.
  for (const partLength of [1, 3, 7, 1000]) {
    expect(Buffer.from(await read(usual, partLength))).toEqual(usual);
    const tooLong = Buffer.concat([usual, message(2 ** 32 - 1, 10)]);
    await expect(read(tooLong, partLength)).rejects.toThrow('too long');
  }
});
