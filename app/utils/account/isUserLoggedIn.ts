import { DynSTR } from '../placeholders/DynSTR';

/** An e-mail address is enough; the password may be missing. */
export const isUserLoggedIn = (): boolean => DynSTR.get_UserEmail() !== '';
