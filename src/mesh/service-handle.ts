import type { Observable } from 'rxjs';

/**
 * A service as its callers see it with `get`: the same methods, each answering with a stream. A
 * member that is no function is read by calling it without arguments.
 */
export type StreamHandle<Member> = [Member] extends [(...args: never[]) => Observable<unknown>]
  ? Member // As it is, because a mapped copy would lose the method's own type parameters.
  : [Member] extends [(...args: infer Args) => infer Result]
    ? (...args: Args) => Observable<Answer<Result>>
    : [Member] extends [Group]
      ? { readonly [Name in keyof Member]: StreamHandle<Member[Name]> }
      : () => Observable<Member>;

/** The same with `getp`: each method answers with a promise of its first value. */
export type PromiseHandle<Member> = [Member] extends [(...args: never[]) => Promise<unknown>]
  ? Member
  : [Member] extends [(...args: infer Args) => infer Result]
    ? (...args: Args) => Promise<Answer<Result>>
    : [Member] extends [Group]
      ? { readonly [Name in keyof Member]: PromiseHandle<Member[Name]> }
      : () => Promise<Member>;

/** Methods may answer with a stream, a promise or a plain value: what they give in the end. */
type Answer<Result> = Result extends Observable<infer Value> ? Value : Awaited<Result>;

/** A nested record of methods. Lists are values. */
type Group = object & { readonly length?: never };

/**
 * Names that other code reads to find out what it has before it: with an answer, awaiting a handle
 * would call the service and never end, and a component could be taken for a class.
 */
const DISALLOWED_PROPERTIES = new Set([
  'then',
  'catch',
  'finally',
  'constructor',
  'isReactComponent',
]);

/** Any name read from the handle leads further along the path; calling it calls the method there. */
export function createHandle<Handle>(
  call: (path: readonly string[], args: readonly unknown[]) => unknown,
  path?: readonly string[],
): Handle;
export function createHandle(
  call: (path: readonly string[], args: readonly unknown[]) => unknown,
  path: readonly string[] = [],
): unknown {
  // Kept, so that a method of a handle is the same function each time it is read.
  const members = new Map<string, unknown>();
  return new Proxy(() => {}, {
    apply: (_target, _this, args) => call(path, args),
    get(_target, name) {
      if (typeof name === 'symbol' || DISALLOWED_PROPERTIES.has(name)) return undefined;
      if (name === 'apply') return (_this: unknown, args: unknown[] = []) => call(path, args);
      if (!members.has(name)) members.set(name, createHandle(call, [...path, name]));
      return members.get(name);
    },
  });
}
