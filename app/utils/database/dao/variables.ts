import { clock } from '../../../platform/clock';
import type { VariableValue } from '../../variables/CachedVariable';
import { DBSQL } from '../DBSQL';

// The stored side of `CachedVariable`, which is the one to read and write variables with. Every value is stored as its text.

/** A name that exists keeps its value. */
export async function createVariable(name: string, value: VariableValue): Promise<void> {
  if (value === null) return;
  await DBSQL.run('INSERT OR IGNORE INTO variable (name, value) VALUES (?, ?)', [name, `${value}`]);
}

export async function createUserVariable(name: string, value: VariableValue): Promise<void> {
  if (value === null) return;
  const sql = 'INSERT OR IGNORE INTO user_variable (name, value, last_modified_date) VALUES (?, ?, ?)';
  await DBSQL.run(sql, [name, `${value}`, clock.now()]);
}

/** A name that does not exist stays away. */
export async function updateVariable(name: string, value: VariableValue): Promise<void> {
  if (value === null) return;
  await DBSQL.run('UPDATE variable SET value = ? WHERE name = ?', [`${value}`, name]);
}

export async function updateUserVariable(name: string, value: VariableValue): Promise<void> {
  if (value === null) return;
  await DBSQL.run('UPDATE user_variable SET value = ?, last_modified_date = ? WHERE name = ?', [`${value}`, clock.now(), name]);
}

export async function removeVariable(name: string): Promise<void> {
  await DBSQL.run('DELETE FROM variable WHERE name = ?', [name]);
}

export async function removeUserVariable(name: string): Promise<void> {
  await DBSQL.run('DELETE FROM user_variable WHERE name = ?', [name]);
}

export const getAllVariables = () =>
  DBSQL.select<{ name: string; value: string }>('SELECT name, value FROM user_variable UNION SELECT name, value FROM variable');
