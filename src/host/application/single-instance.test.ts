import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { becomeInstance } from './single-instance.ts';

const start = (name: string) => ({ arguments: [name], workingDirectory: '/' });

test('of eight starts at once one is first and hears of the others', async () => {
  await using folder = await temporaryFolder();
  const heard: unknown[] = [];
  const names = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h'];
  const instances = await Promise.all(
    names.map((name) =>
      becomeInstance(folder.path, start(name), ({ arguments: [other] }) => {
        heard.push(other);
        return `hello ${other}`;
      }),
    ),
  );
  const first = instances.findIndex((instance) => instance.isFirst);
  const others = names.filter((_, index) => index !== first);
  expect(instances.filter((instance) => instance.isFirst)).toHaveLength(1);
  expect(heard.sort()).toEqual(others);
  expect(instances.flatMap((instance) => (instance.isFirst ? [] : [instance.answer]))).toEqual(
    others.map((name) => `hello ${name}`),
  );
  for (const instance of instances) if (instance.isFirst) await instance.release();
});
