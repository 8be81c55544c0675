/** What users read when a part of the application doesn't start. */
type FailureText =
  'failed_to_start_critical_service' | 'failed_to_start_service' | 'failed_to_start_worker';

type Translate = (key: FailureText, values?: { serviceName: string }) => string;

/** Texts in English until the catalogs are there: a failure may come before them. */
let translate: Translate = (key, { serviceName } = { serviceName: '' }) => {
  switch (key) {
    case 'failed_to_start_critical_service':
      return `Something went wrong with the ${serviceName} service and Vesk is unlikely to function.`;
    case 'failed_to_start_service':
      return `Something went wrong with the ${serviceName} service`;
    case 'failed_to_start_worker':
      return 'Failed to start worker';
  }
};

export const failureText: Translate = (key, values) => translate(key, values);

/** The catalogs call it when they load. */
export function setFailureTexts(newTranslate: Translate): void {
  translate = newTranslate;
}
