/*
 * Runs the service through its gRPC face, as another process would, and checks what a subscriber
 * receives. The first test asks about a document with no cloud part of its own, while the other
 * two pass in a part whose handlers record the requests and yield chosen responses. Failures reach
 * these streams as a last element with an error field, so a test collects the whole stream and
 * looks at its elements instead of catching.
 */
import { Code, ConnectError } from '@connectrpc/connect';
import { firstValueFrom, toArray } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { CloudPart } from '#cloud/cloud-part.ts';
import { requestContextOf } from '#cloud/request-context.ts';
import {
  Conversations,
  type ConversationsUserRequest,
  type QuerySuggestionsRequest,
} from '#schemas/conversation.ts';
import type { SourceDocument } from '../contract.ts';
import { type ApiRun, startApi } from '../testing/start-api.ts';

// Milliseconds, for each test, since every one of them starts an API run of its own.
vi.setConfig({ testTimeout: 60_000 });

/** As another process asks. */
function grpcOf({ main }: ApiRun) {
  // One source of overrides answers and the other rejects. The question must still go out with the
  // first, which the second test checks: the rejected attributes arrive as an empty list.
  main.provide('experimentation', {
    getServerSideFeatureOverrides: async () => [{ featureName: 'brief', value: 'V1' }],
    getServerSideAttributeOverrides: () => Promise.reject(new Error('not now')),
  });
  return main.get('hvk-api').grpc;
}

/**
 * The middle sentence of the body is the one that the answer must quote, and the uuid is what its
 * citation must name.
 */
const plan: SourceDocument = {
  uuid: 'd1',
  title: 'Offsite plan',
  url: 'https://example.com/plan',
  body: 'Lunch is at noon. The offsite begins on Tuesday. Bring boots.',
};

test('a question about a document is answered from it, in steps', async () => {
  await using run = await startApi();
  const text = 'When does the offsite begin?';
  const none = undefined;
  // Collecting works only because the stream completes; a failed question would complete too, with
  // an error record at the end.
  const answers = await firstValueFrom(
    grpcOf(run)
      .getConversationResponse(text, none, none, none, none, none, none, [plan])
      .pipe(toArray()),
  );
  const last = answers.at(-1);
  // Shows the error text when the question failed, and narrows the type so that the lines below
  // can read messages.
  if (!last || 'error' in last) throw new Error(`No answer: ${last?.error}`);
  expect(last.messages.map(({ messageType }) => messageType)).toMatchObject([
    { case: 'userMessage', value: { text } },
    {
      case: 'assistantMessage',
      value: {
        text: expect.stringContaining('The offsite begins on Tuesday. [1]'),
        cited: [{ uuid: 'd1' }],
      },
    },
  ]);
  expect(last).toMatchObject({
    title: text,
    suggestedQueries: [{ text: 'Summarize Offsite plan' }],
  });
  // An array pattern also fixes the length: the first snapshot holds exactly one message and no
  // suggestions yet, so the answer was seen growing.
  expect(answers[0]).toMatchObject({ suggestedQueries: [], messages: [{}] });
});

test('who stops listening ends the request; developers tell the assistant what they switched', async () => {
  // Resolved by the abort of the request. It both lets the handler end and tells the test that the
  // hang-up arrived.
  const hungUp = Promise.withResolvers<void>();
  const requests: ConversationsUserRequest[] = [];
  const part: CloudPart = {
    services(router) {
      router.service(Conversations, {
        async *getConversationResponse(request, context) {
          requests.push(request);
          const { signal } = requestContextOf(context);
          signal.addEventListener('abort', () => hungUp.resolve());
          yield { title: 'Thinking' };
          // Keeps the response open after its first message, so that only the listener leaving can
          // end it.
          await hungUp.promise;
        },
      });
    },
  };
  await using run = await startApi({ parts: [part] });
  // Taking the first value also unsubscribes, and that has to travel to the handler as an abort.
  // If it didn't, the wait below would run into the timeout.
  const first = await firstValueFrom(grpcOf(run).getConversationResponse('Why?'));
  expect(first).toMatchObject({ title: 'Thinking' });
  await hungUp.promise;
  expect(requests).toMatchObject([
    {
      devOverrides: {
        growthbookOverrides: [
          { featureName: 'brief', value: { kind: { case: 'stringValue', value: 'V1' } } },
        ],
        growthbookAttributeOverrides: [],
        devboxOverrides: [],
      },
    },
  ]);
});

test('suggestions come in batches, the same question always with the same id', async () => {
  const requests: QuerySuggestionsRequest[] = [];
  const part: CloudPart = {
    services(router) {
      router.service(Conversations, {
        async *genQuerySuggestions(request) {
          requests.push(request);
          const documentInfo = [{ fileTypeInfo: { id: 'pdf' } }, {}];
          yield { requestId: 'r', querySuggestions: [{ text: 'Why?', agent: 3, documentInfo }] };
          // A response without suggestions makes no batch: four steps of this handler give three
          // elements below.
          yield { requestId: 'r' };
          // The unknown agent 99 leaves the suggestion without agent fields, and the suggestion
          // with no text is dropped.
          yield { querySuggestions: [{ text: 'Why?', agent: 99 }, { text: '' }] };
          throw new ConnectError('restarting', Code.Unavailable);
        },
      });
    },
  };
  await using run = await startApi({ parts: [part] });
  const batches = await firstValueFrom(
    grpcOf(run).genQuerySuggestions('why', ['d1'], '', 'vesk', undefined, false).pipe(toArray()),
  );
  // The id isn't known beforehand, so it is read from the first batch and then demanded of the
  // second as well.
  const uuid = batches[0]?.querySuggestions[0]?.uuid;
  const common = { uuid, text: 'Why?', docIds: [], isStaticSuggestion: false, score: 0 };
  const asked = { agentIds: ['conversations'], agent: 3, fileTypeIds: ['pdf'] };
  const timestamp = expect.any(String);
  expect(batches).toEqual([
    {
      requestId: 'r',
      timestamp,
      querySuggestions: [{ ...common, ...asked, assistRequestId: 'r', predictionId: '' }],
    },
    { timestamp, querySuggestions: [{ ...common, assistRequestId: '', predictionId: '' }] },
    {
      error: 'Failed to fetch query suggestions. ConnectError: [unavailable] restarting',
      timestamp,
      querySuggestions: [],
    },
  ]);
  // Also rules out a missing id, which the comparison above would let pass in both batches.
  expect(uuid).toMatch(/^[\da-f-]{36}$/);
  expect(requests).toMatchObject([
    { userQuery: 'why', documentIds: ['d1'], source: 'vesk', debug: true },
  ]);
});
