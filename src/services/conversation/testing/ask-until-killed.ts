import { linesOf } from './start-conversations.ts';
import { startWithCloud } from './start-with-cloud.ts';

// A process that is killed in the middle of an answer. Its arguments are the cloud's origin, the path
// of the database and a question. It prints the conversation's id and messages whenever they change.
const [, , origin = '', database = '', message = ''] = process.argv;
const { conversations, window } = await startWithCloud({ origin }, database);
const { id } = await conversations.createNewConversation();
window
  .get('conversation')
  .observeConversation(id)
  .subscribe((conversation) => {
    console.log(JSON.stringify({ id, lines: linesOf(conversation) }));
  });
await conversations.postUserMessage({ conversationId: id, message });
