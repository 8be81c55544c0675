/** Lists the routes that the application can call and this cloud can't answer yet. */
import { apiV2Routes } from '#api/route-table.ts';
import { partsOf } from './cloud-parts.ts';
import { createCloudState } from './cloud-state.ts';
import { collectHandlers } from './server/json-routes.ts';

const handlers = collectHandlers(partsOf(createCloudState({})));
const missing = [...apiV2Routes.keys()].filter((name) => !handlers.has(name)).sort();
if (missing.length > 0) console.log(missing.join('\n'));
console.log(`${missing.length} of ${apiV2Routes.size} routes are not implemented here.`);
