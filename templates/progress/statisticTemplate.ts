import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { type Link, linkListTemplate } from './linkListTemplate';

export const statisticLinks = (): (Link | false)[] => [
  {
    icon: 'icon-graph',
    title: STR.statMenuGraphProgressTitle,
    description: STR.statMenuGraphProgressSubtitle,
    href: '#statistic/graphProgress',
  },
  { icon: 'icon-levels', title: STR.byLevel, description: STR.byLevelDesc, href: '#statistic/byLevel' },
  !Localization.isMonoLingual() && {
    icon: 'icon-categories',
    title: STR.byCategory,
    description: STR.byCategoryDesc,
    href: '#statistic/byCategory',
  },
];

export const statisticTemplate = () => linkListTemplate(statisticLinks());
