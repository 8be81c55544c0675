const knownRecordTypes = [
  'unknown_record_type',
  'document',
  'contact',
  'event',
  'file',
  'cloud_app',
  'workspace',
  'vesk_desktop_application',
  'vesk_desktop_local_file',
  'vesk_desktop_slack',
  'webpage',
  'browser_tab',
  'other',
] as const;

/** What a search can find. */
export type RecordType = (typeof knownRecordTypes)[number];

/** The cloud may know more kinds than this version. */
export function isKnownRecordType(type: string): type is RecordType {
  return knownRecordTypes.some((known) => known === type);
}
