/**
 * A program for tests: writes 1 to 1000 under keys of the same names, each when the one before is
 * stored, and prints each that is. Arguments: the store's file and the namespace.
 */
import { JsonFileStore } from '../node/json-file-store.ts';
import { openKvStorage } from '../node/kv-database.ts';

const [path = '', name = ''] = process.argv.slice(2);
const namespace = path.endsWith('.json')
  ? new JsonFileStore(path).namespace(name)
  : (await openKvStorage(path))(name);

for (let number = 1; number <= 1000; number++) {
  await namespace.set(String(number), number);
  console.log(number);
}
