import { Localization } from '../localization/Localization';
import { DynSTR } from '../placeholders/DynSTR';
import type { CourseChoice } from '../placeholders/dynstr/choices';
import { isBuilt, isLiteBuild } from './editions';

/** The courses that the build has and the learner may see, each group under its heading. */
export function getAvailableAppsInfoWithLabels(isLite = isLiteBuild()): (CourseChoice & { label: string })[] {
  const rows = DynSTR.getSupportedAppsWithLabel(isLite).filter((row) => row.isOptGroup || (isInBuild(row) && maySee(row)));
  const hasCourse = (place: number) => rows[place + 1]?.isOptGroup === false;
  return rows.filter(({ isOptGroup }, place) => !isOptGroup || hasCourse(place)).map((row) => ({ ...row, label: row.label ?? row.name }));
}

const isInBuild = ({ name }: CourseChoice) => isBuilt(name) || isBuilt(`${name}-lite`);

function maySee({ conditional_display: domains }: CourseChoice): boolean {
  if (!domains?.length || !Localization.getOriginallyShippedLocalized().LITE_VERSION) return true;
  return Localization.isOfDomains(DynSTR.get_UserEmail(), domains);
}
