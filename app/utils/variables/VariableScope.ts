import { CONST } from '../constants/Constants';

const { VARIABLE } = CONST;

const ABOUT_THE_PERSON = [
  VARIABLE.LEADERBOARD_NAME,
  VARIABLE.FIRST_NAME,
  VARIABLE.FULL_NAME,
  VARIABLE.GENDER,
  VARIABLE.AGE_RANGE,
  VARIABLE.CHANGE_EMAIL_PROCEDURE,
];

/** Whom a variable belongs to. Each name keeps one scope: a write in the other one changes no stored row. */
export const VariableScope = {
  /** To the course. */
  APP_SCOPE: 'App',
  /** To the learner, in all courses. */
  USER_SCOPE: 'User',
  USER_SCOPE_VARIABLES: [...ABOUT_THE_PERSON, VARIABLE.FIRST_EVALUATION, VARIABLE.USER_APPS],
  /** To nobody else: unlike progress, they do not go from one account to the next. */
  PERSONAL_VARIABLES: [...ABOUT_THE_PERSON, CONST.PARAM_NEWSLETTER_CONSENT],
  /** Belongs to the course, and still goes along to the next one. */
  USER_ACCOUNT_VARIABLE: VARIABLE.USER_EMAIL,
} as const;

export type Scope = typeof VariableScope.APP_SCOPE | typeof VariableScope.USER_SCOPE;
