import { Emitter } from '../../platform/Emitter';

type SwitchEvents = {
  /** The switch is done, and the strings are those of the new course. */
  APPChangeRefreshUI: void;
  /** It has failed, though not for want of a connection alone. The learner is being told. */
  AppSwitchFailure: void;
  /** It has failed, for whatever reason. */
  AppSwitchGenericFailure: void;
  /** The account screen raises it when the learner has signed in after a "No" to the account question. */
  finished: void;
};

/** The events of `SwitchAppUtils`, which is this very object. */
export const switchEvents = new Emitter<SwitchEvents>();
