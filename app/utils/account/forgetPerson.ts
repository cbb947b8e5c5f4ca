import { DBSQL } from '../database/DBSQL';
import { withdrawVariables } from '../database/sync/withdrawVariables';
import { CachedVariable } from '../variables/CachedVariable';
import { VariableScope } from '../variables/VariableScope';

/** Removes from the open course what its last account said about the learner, so that it is not taken for the next one's. */
export async function forgetPerson(): Promise<void> {
  const { PERSONAL_VARIABLES } = VariableScope;
  await DBSQL.transaction((run) => withdrawVariables(run, PERSONAL_VARIABLES));
  CachedVariable.forget(PERSONAL_VARIABLES);
}
