/*
 * Checks how the transport words its lines, when it sends them and what it keeps when it can't.
 * The fake `send` records each batch that got through, so `requests` shows both the contents and
 * the sizes of batches. The tests set off sending with `flush` and look at `requests` once it has
 * resolved.
 */
import { expect, test } from 'vitest';
import { serialize } from '#mesh/errors.ts';
import type { LogRecord } from '#runtime/logging/log-record.ts';
import { RemoteLogTransport } from './remote-log-transport.ts';

const date = new Date('2026-03-04T05:06:07.008Z');
const record = (fields: Partial<LogRecord>): LogRecord => ({
  date,
  level: 'info',
  label: '',
  extra: [],
  ...fields,
});

/** The transport's cloud is away for the request with this number, counted from 1. */
function createTransport(context: Record<string, unknown>, offlineAt?: number) {
  const requests: string[][] = [];
  let count = 0;
  const transport = new RemoteLogTransport({
    async send(messages) {
      count += 1;
      // Thrown before the batch is recorded: a failed request leaves no trace in `requests`.
      if (count === offlineAt) throw new Error('offline');
      requests.push(messages);
    },
    logStream: 'desktop',
    environment: 'production',
    context,
  });
  return { transport, requests };
}

test('lines say who and what they are about', async () => {
  const context: Record<string, unknown> = { version: '1.2.3', platform: 'linux', sessionId: 's' };
  const { transport, requests } = createTransport(context);
  // Nobody is signed in yet.
  transport.log([record({ level: 'warn', extra: ['more', { size: 1n, token: 'secret' }] })]);
  await transport.flush();
  // Without an account the line is held back. It goes out later with the others, but as worded
  // when it was logged, so without `account_id`.
  expect(requests).toEqual([]);
  Object.assign(context, { account_id: 'a', team_id: 't', uid: '7' });
  const error = serialize(new Error("ENOENT, open '/home/ann/a.txt'"));
  transport.log([record({ label: 'search', message: 'found' }), record({ extra: [error] })]);
  await transport.flush();
  // The second flush finds nothing to send, and the batch below stays the only one.
  await transport.flush();

  const application = '[env:production] [service:desktop] [version:1.2.3] [platform:linux]';
  expect(requests).toEqual([
    [
      `[2026-03-04T05:06:07.008Z] [warn] more {"size":"1","token":"[hidden]"} ${application} [sessionId:s]`,
      `[2026-03-04T05:06:07.008Z] [info] [search] found ${application} [account_id:a] [team_id:t] [sessionId:s]`,
      expect.stringMatching(
        /open '\[path\]'.*\(?src\/services\/logging\/remote-log-transport\.test\.ts:\d/,
      ),
    ],
  ]);
  expect(requests.join()).not.toMatch(/home|file:|[( ]\//);
});

test('what cannot be sent waits, and the oldest lines go when there are too many', async () => {
  const { transport, requests } = createTransport({ account_id: 'a' }, 2);
  const log = (from: number, to: number) => {
    const messages = Array.from({ length: to - from }, (_, index) => String(from + index));
    transport.log(messages.map((message) => record({ message })));
    return messages;
  };
  // The third word is the message, as these records have no label.
  const sent = () => requests.flat().map((line) => line.split(' ')[2]);

  const messages = log(0, 500);
  await transport.flush();
  // Requests take 200 lines: the first got through, the second failed, and 300 lines wait.
  expect(sent()).toEqual(messages.slice(0, 200));
  messages.push(...log(500, 501));
  await transport.flush();
  expect(sent()).toEqual(messages);

  requests.length = 0;
  const many = log(0, 5001);
  await transport.flush();
  // 5000 lines are kept, so of 5001 the first goes.
  expect(sent()).toEqual(many.slice(1));
});
