/*
 * Fetches the survey attributes from the cloud and reduces one of them to the status that the
 * checklist decision uses. A failure becomes the value 'error'.
 */
import { catchError, defer, map, of } from 'rxjs';
import type { RouteResult } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { followed } from '#ui/page/followed.ts';
import type { CsmStatus } from './decide-checklist.ts';

const log = tagged('csm-status');

/** The cloud tells it among what surveys are chosen by. Undefined until it has. */
export const csmStatusAtom = followed(() =>
  defer(() => getp('hvk-api').callApiV2('jvqeGetSurveyAttributeList', {})).pipe(
    map(readCsmStatus),
    catchError((error: unknown) => {
      // Reached as well when reading the answer throws, since the catch comes after the map.
      log.warnRemoteNoPii('The cloud did not say who looks after the customer', error);
      return of<CsmStatus>('error');
    }),
  ),
);

/**
 * A missing list, a missing attribute, a value of another type and any other string all count as
 * 'notCsm'.
 */
function readCsmStatus(answer: RouteResult<'jvqeGetSurveyAttributeList'>): CsmStatus {
  const { attributes = [] } = answer.survey_attribute_list ?? {};
  const value = attributes.find(({ name }) => name === 'csmStatus')?.value?.value;
  return value?.['.tag'] === 'string_value' && value.string_value === 'isCsm' ? 'isCsm' : 'notCsm';
}
