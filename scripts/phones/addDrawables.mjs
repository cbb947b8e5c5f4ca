import { cp } from 'node:fs/promises';
import { join } from 'node:path';

const RESOURCES = 'android/app/src/main/res';

/**
 * The two pictures of Android's notifications, under the names by which the app asks for them.
 * @param {string} folder @param {string} courseId
 */
export async function addDrawables(folder, courseId) {
  await cp(new URL('ic_stat_ic_launcher.xml', import.meta.url), join(folder, RESOURCES, 'drawable/ic_stat_ic_launcher.xml'));
  await cp(new URL(`../../public/img/zorv_${courseId}.png`, import.meta.url), join(folder, RESOURCES, 'drawable-nodpi/icon.png'));
}
