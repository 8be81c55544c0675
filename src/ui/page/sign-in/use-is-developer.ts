import { isDevelopmentRun } from '#runtime/environment.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { useAccount } from './sign-in.ts';

/** Whether the user works on the product: one of the maker's own people, or whoever runs it from its sources. */
export function useIsDeveloper(): boolean {
  return isEmployeeAccount(useAccount()) === true || isDevelopmentRun();
}
