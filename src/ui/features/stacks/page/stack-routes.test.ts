import { expect, test } from 'vitest';
import {
  isStacksPath,
  newStackPath,
  routeContextOf,
  stackPath,
  stacksPath,
} from './stack-routes.ts';

test.each([
  ['/home', 'vesk', '/stacks'],
  ['/stacks/abc', 'vesk', '/stacks'],
  ['/e/stacks/abc', 'orvell', '/e/stacks'],
  ['/e/stacksabc', 'vesk', '/stacks'],
  ['/embed/stacks', 'iframe', '/embed/stacks'],
])('on %s', (path, surface, list) => {
  const context = routeContextOf(path);
  expect([context.surface, stacksPath(context)]).toEqual([surface, list]);
  expect(stackPath('id', context)).toBe(`${list}/id`);
  expect(newStackPath(context)).toBe(`${list}/new`);
});

test('prefixes may be written in any way', () => {
  const pathFor = (routePrefix: string) => stacksPath({ routePrefix, surface: 'vesk' });
  expect(['stacks/', '/', '/a/b/'].map(pathFor)).toEqual(['/stacks', '/', '/a/b']);
  expect(['/stacks', '/e/stacks/a', '/stacksy', '/chat/stacks'].map(isStacksPath)).toEqual([
    ...[true, true, false, false],
  ]);
});
