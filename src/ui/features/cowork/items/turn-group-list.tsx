import { parseFileContextPrefix } from '#chat-model/cowork/file-context.ts';
import { MarkdownResponse } from '#ui/features/answers/entry.ts';
import { Answer } from '#ui/thread/messages/answer.tsx';
import { Question } from '#ui/thread/messages/question.tsx';
import type { TurnItemGroup } from './group-items.ts';

export function TurnGroupList({
  groups,
  firstShown,
}: {
  groups: readonly TurnItemGroup[];
  firstShown: number;
}) {
  return (
    <div role="log">
      {groups.slice(firstShown).map((group) => (
        <Group key={group.key} group={group} />
      ))}
    </div>
  );
}

function Group({ group }: { group: TurnItemGroup }) {
  if (group.kind !== 'message') return null;
  const { item } = group;
  if (item.type === 'userMessage') {
    const text = item.content.map((part) => part.text).join('\n');
    return <Question text={parseFileContextPrefix(text).userMessage} />;
  }
  return (
    <Answer>
      <MarkdownResponse text={item.text} />
    </Answer>
  );
}
