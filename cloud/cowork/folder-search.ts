import type { ClientRequests, FoundFile } from '#api/cowork-protocol/client-requests.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import type { RequestContext } from '../request-context.ts';
import { agentWords } from './agent-words.ts';
import { filesIn } from './folder-contents.ts';

const mostFound = 50;

type Params = Record<string, unknown>;

/** What the agent can do in each folder; there are no files that tell it more. */
export function listSkills(
  { cwds }: Params,
  { user }: RequestContext,
): ClientRequests['skills/list']['result'] {
  const skills = agentWords(user.locale).suggestions.map(({ label, prompt }) => ({
    name: label,
    description: prompt,
    path: '',
  }));
  return { data: textsIn(cwds).map((cwd) => ({ cwd, skills })) };
}

/** Files whose path has the letters of the query, in this order. Those where they stand closest come first. */
export function findFiles(
  { query, roots }: Params,
  { store }: RequestContext,
): ClientRequests['fuzzyFileSearch']['result'] {
  const letters = [...String(query).toLowerCase()].filter((letter) => letter.trim());
  const files = new CloudFiles(store);
  const found = textsIn(roots).flatMap((root) =>
    filesIn(root === '/' ? '' : root, files).flatMap((entry): FoundFile[] => {
      const path = entry.path_display.slice(root === '/' ? 1 : root.length + 1);
      const span = spanOf(letters, path.toLowerCase());
      if (span === undefined) return [];
      const score = Math.round((100 * letters.length) / (span || 1));
      return [{ root, path, file_name: entry.name, score }];
    }),
  );
  return { files: found.sort((one, other) => other.score - one.score).slice(0, mostFound) };
}

/** How many characters lie between the first of the letters and the last, in this order. */
function spanOf(letters: readonly string[], text: string): number | undefined {
  const [first = ''] = letters;
  const start = text.indexOf(first);
  let end = start;
  for (const letter of letters) {
    const place = text.indexOf(letter, end);
    if (place < 0) return undefined;
    end = place + 1;
  }
  return end - start;
}

function textsIn(value: unknown): string[] {
  return Array.isArray(value) ? value.filter((item) => typeof item === 'string') : [];
}
