import { Card } from '../../app/models/Card';
import { DB } from '../../app/utils/database/DB';
import { DBSQL } from '../../app/utils/database/DBSQL';
import { addProgress } from '../../app/utils/database/dao/testProgress';
import { Localization } from '../../app/utils/localization/Localization';
import { timed } from '../ratio.mjs';

// The app without its screens: a learner who has every card of the course under review answers some of them.

const ANSWERS = 201;

await Localization.init();
await DB.init();
if (!DBSQL.database?.isKept) throw new Error('This browser stores nothing');
const ids = (await DBSQL.select<{ id: number }>('SELECT id FROM card')).map(({ id }) => id);
await addProgress(ids);

const times = [];
for (const id of ids.slice(-ANSWERS)) {
  const card = (await Card.load(id))!;
  times.push(await timed(() => card.answer(3, 2)));
}
document.body.innerHTML = `<p>${JSON.stringify(times)}</p>`;
