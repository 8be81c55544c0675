/*
 * Turns the assistant's tool calls into checked file operations and carries them out through the
 * files API. Reading comes first and is strict: arguments arrive as untyped JSON, and whatever is
 * unclear throws before any file is touched. The same reader serves for display, so what the user
 * sees is what will run. Running gives a text for the assistant, while failed API calls reject.
 */
import { getAccountPathContext } from '#api/account-path-context.ts';
import { isApiResponseError } from '#api/api-response-error.ts';
import type { RouteArgument, RouteName, RouteResult } from '#api/route-table.ts';
import type { ToolCall } from '#chat-model/conversation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';

export interface FilePair {
  from_path: string;
  to_path: string;
}

/** What the assistant asks to be done, as far as its arguments make sense. */
export type FileOperation =
  | { name: 'create_folder'; path: string }
  | { name: 'move_files' | 'copy_files'; files: FilePair[] }
  | { name: 'rename_file'; path: string; newName: string }
  | { name: 'delete_files'; paths: string[] }
  | { name: 'ask_clarification'; question: string }
  | { name: 'suggest_file_operations'; operations: FileOperation[] };

/** Fails for tools that nobody knows and for arguments that could mean something else. */
export function readFileOperation({ function: call }: ToolCall): FileOperation {
  // Missing arguments count as an empty object. Broken JSON throws here.
  const given: unknown = JSON.parse(call.arguments || '{}');
  // The name is set after the spread, so a `name` among the arguments can't turn the call into
  // another tool. Given `{"name":"delete_files","path":"/a"}`, a `create_folder` call still
  // creates a folder.
  return readOperation({ ...(isRecord(given) && given), name: call.name });
}

function readOperation(values: Readonly<Record<string, unknown>>): FileOperation {
  const { name } = values;
  switch (name) {
    case 'create_folder':
      return { name, path: readPath(values.path) };
    case 'move_files':
    case 'copy_files':
      return { name, files: readList(values.files).map(readPair) };
    case 'rename_file': {
      const newName = values.new_name;
      // With a slash it would be moved.
      if (typeof newName !== 'string' || !newName.trim() || newName.includes('/')) {
        throw new Error('The new name is no name of a file');
      }
      return { name, path: readPath(values.path), newName };
    }
    case 'delete_files':
      return { name, paths: readList(values.paths).map(readPath) };
    case 'ask_clarification':
      return { name, question: String(values.question ?? '') };
    case 'suggest_file_operations':
      // One unreadable suggestion makes the whole call fail, so a list is never carried out with
      // gaps.
      return { name, operations: readList(values.operations).map(readSuggestion) };
    default:
      throw new Error(`Unknown tool: ${String(name)}`);
  }
}

/** Does in the user's cloud folder what the user has agreed to. Gives what the assistant is told. */
export function runFileOperationToolCall(toolCall: ToolCall): Promise<string> {
  // Reading happens before there is a promise: bad arguments throw directly, whereas a failed
  // operation rejects. Callers have to be ready for both.
  return run(readFileOperation(toolCall));
}

/**
 * Works through files one at a time. The first failure ends the operation, but what was done
 * before it stays done, and the error takes the place of the summary.
 */
async function run(operation: FileOperation): Promise<string> {
  switch (operation.name) {
    case 'create_folder': {
      const { path } = operation;
      try {
        await callFiles('filesCreateFolder', { path });
      } catch (error) {
        // A folder that is there already fulfils the request, so the assistant gets a normal
        // answer. Other errors go on to the caller.
        if (!isFolderThere(error)) throw error;
        return `Folder exists already at path: ${path}`;
      }
      return `Folder created at path: ${path}`;
    }
    case 'move_files':
      for (const pair of operation.files) await callFiles('filesMove', pair);
      return `Moved: ${describePairs(operation.files)}`;
    case 'copy_files':
      for (const pair of operation.files) await callFiles('filesCopy', pair);
      return `Copied: ${describePairs(operation.files)}`;
    case 'rename_file': {
      const { path, newName } = operation;
      // Renaming is a move within the same folder.
      const pair = { from_path: path, to_path: renamedPath(path, newName) };
      await callFiles('filesMove', pair);
      return `Renamed: ${describePairs([pair])}`;
    }
    case 'delete_files':
      for (const path of operation.paths) await callFiles('filesDelete', { path });
      return `Deleted: ${operation.paths.join(', ')}`;
    case 'suggest_file_operations': {
      const results: string[] = [];
      // In the given order, since a later step may need an earlier one, such as a move into a
      // folder that has just been created. The nesting ends here, because suggestions can't
      // contain suggestions.
      for (const suggested of operation.operations) results.push(await run(suggested));
      return results.join('\n');
    }
    case 'ask_clarification':
      throw new Error('Only the user can answer');
    default:
      // Stops compiling when an operation is added to the type without a case above.
      return operation satisfies never;
  }
}

/**
 * Keeps everything up to the last slash: `/a/b.txt` with `c.txt` becomes `/a/c.txt`, and `/b.txt`
 * becomes `/c.txt`. The card uses it as well, to show the path that the run will produce.
 */
export function renamedPath(path: string, newName: string): string {
  return `${path.slice(0, path.lastIndexOf('/') + 1)}${newName}`;
}

async function callFiles<Name extends RouteName>(
  route: Name,
  argument: RouteArgument<Name>,
): Promise<RouteResult<Name>> {
  // Asked for at each call, so paths are resolved against the current root of the account. Without
  // a root the option is left out.
  const { pathRoot } = await getAccountPathContext();
  return getp('hvk-api').callApiV2(route, argument, 'user', pathRoot ? { pathRoot } : {});
}

/** Another folder is there, which is as good; a file isn't. */
function isFolderThere(error: unknown): boolean {
  if (!isApiResponseError(error) || error.status !== 409) return false;
  const { error: reason } = error.error;
  // The reason has no fixed type, so each level is checked before it is read. An unexpected shape
  // ends as an empty object and counts as no folder.
  const path = isRecord(reason) && isRecord(reason.path) ? reason.path : {};
  return isRecord(path.conflict) && path.conflict['.tag'] === 'folder';
}

function readPath(path: unknown): string {
  // The bare root is refused, so no operation can take the entire cloud folder as its target.
  // Relative paths are refused because it would be unclear where they start.
  if (typeof path !== 'string' || !path.startsWith('/') || path === '/') {
    throw new Error('There is no path to a file or folder');
  }
  return path;
}

/** Each is one of the other tools with its arguments. */
function readSuggestion(suggestion: unknown): FileOperation {
  // Something that isn't an object is read as an empty one. It then has no name and fails as an
  // unknown tool.
  const operation = readOperation(isRecord(suggestion) ? suggestion : {});
  if (operation.name === 'ask_clarification' || operation.name === 'suggest_file_operations') {
    throw new Error('This can’t be suggested');
  }
  return operation;
}

function readPair(pair: unknown): FilePair {
  const { from_path, to_path } = isRecord(pair) ? pair : {};
  return { from_path: readPath(from_path), to_path: readPath(to_path) };
}

function readList(list: unknown): unknown[] {
  // An empty list is an error, too; otherwise the assistant would be told of success although
  // nothing was done.
  if (!Array.isArray(list) || list.length === 0) throw new Error('There are no files');
  return list;
}

function describePairs(pairs: readonly FilePair[]): string {
  return pairs.map(({ from_path, to_path }) => `${from_path} → ${to_path}`).join(', ');
}
