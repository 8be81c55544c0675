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
