/**
 * A program for tests: writes numbers from 1 on under keys of the same names, each when the one
 * before is stored, and prints each that is. Arguments: the store's file, the namespace, the last
 * number.
 */
import { JsonFileStore } from '../node/json-file-store.ts';
import { openKvStorage } from '../node/kv-database.ts';

const [path = '', name = '', last] = process.argv.slice(2);
const namespace = path.endsWith('.json')
  ? new JsonFileStore(path).namespace(name)
  : (await openKvStorage(path))(name);

for (let number = 1; number <= Number(last); number++) {
  await namespace.set(String(number), number);
  console.log(number);
}
