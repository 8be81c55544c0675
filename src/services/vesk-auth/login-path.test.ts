/*
 * Checks the way to the sign-in page: the root path adds no return parameter, while another page
 * is passed on whole and encoded, after its own parameters.
 */
import { expect, test } from 'vitest';
import { loginPathWithReturn } from './login-path.ts';

const config = {
  rootRoutePath: '/',
  loginRoutePath: '/login',
  redirectToPathURLParam: 'to',
};

test.each([
  ['/', undefined, '/login'],
  ['/', { plan: 'a b' }, '/login?plan=a+b'],
  ['/stacks?id=1#top', undefined, '/login?id=1&to=%2Fstacks%3Fid%3D1%23top'],
])('from %s with %o the sign-in is at %s', (present, parameters, path) => {
  const page = new URL(present, 'https://web.example');
  expect(loginPathWithReturn(config, page, parameters)).toBe(path);
});
