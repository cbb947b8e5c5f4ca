import { CONST } from '../../constants/Constants';
import { USER_ID_DELIMITER } from '../schema';
import type { RowId } from './notes';
import { isVariableTable, type UserTable } from './wire';

const { USER_EMAIL, USER_ID, ALREADY_SYNC } = CONST.VARIABLE;
const DEVICE_VARIABLES: RowId[] = [USER_EMAIL, USER_ID, ALREADY_SYNC];

/** Whether a row is about this device alone: it is neither sent nor received. */
export const staysHere = (table: UserTable, id: RowId): boolean =>
  isVariableTable(table) ? DEVICE_VARIABLES.includes(id) : table === 'user_card' && id === USER_ID_DELIMITER;
