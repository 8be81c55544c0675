/*
 * Feeds one page with harmful and harmless parts through buildForeignPage and parses the result
 * again, so the checks see what a browser would make of it.
 */
import { expect, test } from 'vitest';
import { buildForeignPage } from './foreign-page.ts';

test('a page keeps its looks, and nothing that runs, loads or leads elsewhere', () => {
  const html = `<head><base href="https://a.example/"><meta http-equiv="refresh" content="0;url=https://a.example">
    <style>p { color: red }</style><link rel="stylesheet" href="a.css"><script>1</script></head>
    <p style="margin: 0">Text</p><a href="https://a.example/" target="_self">Away</a><iframe src="a"></iframe>
    <a href="#end">To the end</a>`;
  const page = new DOMParser().parseFromString(buildForeignPage(html), 'text/html');
  const names = [...page.querySelectorAll('html *')].map(({ localName }) => localName);
  // Both links, the paragraph and the style are the author's; the single base and meta are the
  // ones put in by the builder, as the originals were removed.
  expect(names.sort()).toEqual(['a', 'a', 'base', 'body', 'head', 'meta', 'p', 'style']);
  expect(page.querySelector('base')?.outerHTML).toBe('<base target="_blank">');
  expect(page.querySelector('a')?.hasAttribute('target')).toBe(false);
  // Only so does a sandboxed frame scroll to a place of its own page.
  const inside = page.querySelectorAll('a')[1];
  expect(inside?.outerHTML).toBe('<a href="about:srcdoc#end" target="_self">To the end</a>');
  // The first meta is the policy, since the refresh is gone.
  const policy = page.querySelector('meta')?.content;
  expect(policy).toContain("default-src 'none'");
});
