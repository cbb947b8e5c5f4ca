import { DBSQL } from '../DBSQL';
import { USER_ID_DELIMITER } from '../schema';

/** Answers the id under which the new category is listed. */
export async function insertUserCategory({ name, parentCategoryId }: { name: string; parentCategoryId: string }): Promise<string> {
  const sql = 'INSERT INTO user_category (name, father_cat_id) VALUES (?, ?)';
  const { insertId } = await DBSQL.run(sql, [name, parentCategoryId]);
  if (!insertId) throw new Error('The new category has no id');
  return `${USER_ID_DELIMITER + insertId}`;
}

/** Takes the id of the list as well as the row's own. */
export async function updateUserCategory({ id, name }: { id: number | string; name: string }): Promise<void> {
  await DBSQL.run('UPDATE user_category SET name = ? WHERE id = ?', [name, Number(id) % USER_ID_DELIMITER]);
}
