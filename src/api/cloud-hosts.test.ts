/*
 * Checks which origins a configured domain leads to, and that plain HTTP is accepted for loopback
 * hosts only.
 */
import { expect, test } from 'vitest';
import { cloudHosts } from './cloud-hosts.ts';

test.each([
  ['example.com', 'https://api.example.com', 'https://content.example.com'],
  ['https://cloud.example.com/', 'https://cloud.example.com', 'https://cloud.example.com'],
  ['http://127.0.0.1:4000', 'http://127.0.0.1:4000', 'http://127.0.0.1:4000'],
  ['http://localhost:4000', 'http://localhost:4000', 'http://localhost:4000'],
])('%s', (domain, api, content) => {
  expect(cloudHosts(domain)).toEqual({ api, content });
});

// The second merely begins like a loopback address; the third is one, but its protocol is neither
// HTTPS nor HTTP.
test.each(['http://example.com', 'http://127.0.0.1.example.com', 'ftp://127.0.0.1'])(
  'tokens are never sent to %s',
  (domain) => {
    expect(() => cloudHosts(domain)).toThrow('needs HTTPS');
  },
);
