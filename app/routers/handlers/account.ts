import { AccountSetupView } from '../../views/account/AccountSetupView';
import { AppView } from '../../views/shell/AppView';
import type { Handlers } from '../families';

/** The router hands on the query after the last segment, where it could pass for one. */
function accountSetup(typeStr?: string, ...rest: (string | undefined)[]): void {
  const [mode, email] = rest.slice(0, -1);
  const viewOptions = { type: typeStr === 'link' ? 'link' : 'new', mode, email } as const;
  AppView.open(new AccountSetupView(viewOptions), { isConsiderOptions: true, viewOptions });
}

export const handlers: Handlers<'account'> = { accountSetup };
