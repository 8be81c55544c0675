/*
 * Plugs the assistant into the cloud: the streaming service for chats and suggestions, the plain
 * routes, and two pages for browsers. Both streaming methods turn the handler's context into the
 * request context first, and leave the work to streamAnswer and suggestQuestions.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { HandlerContext } from '@connectrpc/connect';
import {
  Conversations,
  type QuerySuggestionsRequest,
  type QuerySuggestionsStreamResponseSchema,
} from '#schemas/conversation.ts';
import { beginTask, saysOnlyStart } from '../agents/begin-task.ts';
import type { CloudPart } from '../cloud-part.ts';
import { requestContextOf } from '../request-context.ts';
import { streamAnswer } from './answer-stream.ts';
import { briefRoutes } from './brief/brief-routes.ts';
import { composeRoutes } from './compose-routes.ts';
import { conversationRoutes } from './conversation-routes.ts';
import { documentRoutes, showSavedDocument } from './document-routes.ts';
import { createSampleConversations } from './sample-conversations.ts';
import { showSharedChat } from './shared-chat-page.ts';
import { suggestQuestions } from './suggest-questions.ts';
import { forgetUploads } from './uploads/receive-chunk.ts';
import { userDataRoutes } from './user-data-routes.ts';

/** The assistant: its chats, and what it writes on its own. */
export const assistant: CloudPart = {
  prepare(store) {
    createSampleConversations(store);
    forgetUploads(store);
  },
  services(router) {
    // A message that saysOnlyStart accepts is answered by beginTask in place of the skills.
    // Passing undefined otherwise matters: it lets answerQuestion fall back to its default, which
    // also turns on pasted text and the check of follow-ups.
    router.service(Conversations, {
      getConversationResponse: (request, context) =>
        streamAnswer(
          request,
          requestContextOf(context),
          saysOnlyStart(request.userMessage?.text ?? '') ? beginTask : undefined,
        ),
      genQuerySuggestions,
    });
  },
  routes: {
    ...conversationRoutes,
    ...composeRoutes,
    ...userDataRoutes,
    ...documentRoutes,
    ...briefRoutes,
  },
  pages: { '/documents/': showSavedDocument, '/chat': showSharedChat },
};

/**
 * Yields a single response, though the method is a stream.
 */
async function* genQuerySuggestions(
  request: QuerySuggestionsRequest,
  handlerContext: HandlerContext,
): AsyncIterable<MessageInitShape<typeof QuerySuggestionsStreamResponseSchema>> {
  const context = requestContextOf(handlerContext);
  const suggestions = await suggestQuestions(request, context);
  // An unset maximum arrives as 0 and means no limit. With 5 suggestions, a maximum of 3 gives the
  // first 3, and one of 9 gives all 5.
  const count = request.maxSuggestions > 0 ? request.maxSuggestions : suggestions.length;
  yield { requestId: context.requestId, querySuggestions: suggestions.slice(0, count) };
}
