/*
 * Reads the current account, dropping named fields of the wrong type at each level instead of
 * failing.
 */
import type { Account } from '#services/vesk-auth/contract.ts';
import { number, recordOf, text } from './fields.ts';

/** Every later request depends on some of it. */
export const readCurrentAccount = recordOf<Account>({
  account_id: text,
  // A number is taken as its decimal text, 7 as '7'.
  uid: (value) => text(value) ?? number(value)?.toString(),
  public_account_id: text,
  email: text,
  name: recordOf({
    display_name: text,
    given_name: text,
    surname: text,
    familiar_name: text,
    abbreviated_name: text,
  }),
  locale: text,
  country: text,
  profile_photo_url: text,
  team: recordOf({ id: text, name: text, public_id: text }),
});
