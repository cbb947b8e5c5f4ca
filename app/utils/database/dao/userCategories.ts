import { isNotKept } from '../../../platform/sql/DatabaseError';
import { DBSQL } from '../DBSQL';
import { USER_ID_DELIMITER } from '../schema';

/** Answers the id under which the new category is listed. */
export async function insertUserCategory({ name, parentCategoryId }: { name: string; parentCategoryId: string }): Promise<string> {
  const sql = 'INSERT INTO user_category (name, father_cat_id) VALUES (?, ?)';
  let insertId = 0;
  try {
    await DBSQL.transaction(async (run) => ({ insertId } = await run(sql, [name, parentCategoryId])));
  } catch (error) {
    // The category stands in the open database: whoever tries again would find its name taken.
    if (isNotKept(error)) await DBSQL.run('DELETE FROM user_category WHERE id = ?', [insertId]);
    throw error;
  }
  if (!insertId) throw new Error('The new category has no id');
  return `${USER_ID_DELIMITER + insertId}`;
}

/** Takes the id of the list as well as the row's own. */
export async function updateUserCategory({ id, name }: { id: number | string; name: string }): Promise<void> {
  await DBSQL.run('UPDATE user_category SET name = ? WHERE id = ?', [name, Number(id) % USER_ID_DELIMITER]);
}
