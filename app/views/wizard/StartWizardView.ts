import { nothing, render } from 'lit-html';
import { startWizardPageTemplate } from '../../../templates/wizard/startWizardPageTemplate';
import { startWizardTemplate } from '../../../templates/wizard/startWizardTemplate';
import { Content } from '../../models/Content';
import { hashHistory } from '../../platform/hashHistory';
import { panels } from '../../platform/panels';
import { splashScreen } from '../../platform/splashScreen';
import { navigate } from '../../routers/navigate';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { Session } from '../../utils/learning/Session';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { AppsFlyer } from '../../utils/native/AppsFlyer';
import { wizardShown } from '../../utils/variables/wizardShown';
import { showCurrentLevel } from '../commons/showCurrentLevel';
import { DialogBox } from '../shell/DialogBox';
import { checkIfForceChangeUITranslation } from './askForLanguage';
import { DynamicMixinView } from './DynamicMixinView';
import { pageMixins } from './pageMixins';
import { LocalNotificationsViewMixin, switchRemindersOn } from './pages/LocalNotificationsViewMixin';
import { activeConditions, memorizedScreen, nextLevel, type Range, routeAfter, screenAfterRetake } from './wizardPath';

export type WizardOptions = Range & {
  /** "link" asks the account page for its form to log in. */
  type?: string;
  /** Id of a text to show in place of a step, such as the terms of use. */
  page?: string;
};

const PANELS = ['wizard-even', 'wizard-odd'];
const otherPanel = (id?: string) => PANELS.find((panel) => panel !== id)!;

/** One page of the start wizard. The pages are the course's; each is read anew whenever it comes, and slides in over the one before. */
export class StartWizardView extends DynamicMixinView<WizardOptions> {
  static override readonly panel = PANELS[0]!;
  override readonly showAfterRender = true;

  stepContent!: Content;

  constructor(options: WizardOptions) {
    super(options, otherPanel(panels.active()?.id));
  }

  async prepare(): Promise<void> {
    Session.isKeepSplashScreen = true;
    try {
      await ZORV.course.when();
      const page = await this.#fetch();
      if (this.hasEnded) return;
      await (page ? this.#present(page) : this.#end({ isComplete: true, replace: true }));
    } finally {
      Session.isKeepSplashScreen = false;
      void splashScreen.hide();
    }
  }

  #fetch(): Promise<Content | null> {
    const { page, step = 0, end } = this.options;
    return Content.fetch(
      page ? { page } : { genre: 'START_WIZARD', afterLevel: step, beforeLevel: end, conditionsList: activeConditions() },
    );
  }

  async #present(page: Content): Promise<void> {
    const { content, tags } = page.attributes;
    this.stepContent = page;
    // Those of a try that failed.
    this.closeMixins();
    this.mixins = pageMixins().flatMap((Mixin) => (Mixin.isActive(content, tags ?? '') ? new Mixin(this) : []));
    switchRemindersOn();
    await this.invokeSpecific('prepare');
    if (this.hasEnded) return;
    render(nothing, this.el);
    if (this.options.page) this.draw(startWizardPageTemplate(this));
    else if (!page.containsTag('fixed_page')) this.draw(startWizardTemplate(this));
    await this.invokeSpecific('render');
  }

  override takePlace(): void {
    super.takePlace();
    showCurrentLevel(this.el);
  }

  /** Two pages of one kind would have the same ids, so the one that has left goes. */
  override onAnimationEnd(): void {
    render(nothing, document.getElementById(otherPanel(this.el.id))!);
    void this.invokeSpecific('shown');
  }

  get isLastItem(): boolean {
    return !!this.stepContent.attributes.isLastItem;
  }
  get isPiece(): boolean {
    return !!this.options.end;
  }
  get canSkip(): boolean {
    return !this.stepContent.containsTag('no-skip');
  }
  get canGoNext(): boolean {
    return !this.stepContent.containsTag('no-next') && !this.isLastItem;
  }
  /** The last page has at least its way back. */
  get hasBottomButtons(): boolean {
    return this.canGoNext || this.canSkip || this.isLastItem;
  }
  /** The page asks for the permission to notify: its two answers take the place of Skip and Next. */
  get isIOSNotificationsStep(): boolean {
    return this.stepContent.containsTag('IOS-notif') && this.mixins.some((mixin) => mixin instanceof LocalNotificationsViewMixin);
  }

  /** The frame's controls, which the page's text may have too. */
  readonly onTap = (tap: Event): void => {
    const controls = {
      '.btn-next-wizard-step': () => this.nextStep(),
      '.btn-exit-wizard': () => this.exitWizard(),
      '.skip-wizard': () => this.skipWizard(),
      '.btn-back': () => this.goBackToApp(),
      '.back-wizard': hashHistory.back,
    };
    const found = Object.entries(controls).find(([selector]) => (tap.target as Element).closest(selector));
    if (!found) return;
    tap.preventDefault();
    if (!this.hasEnded) void found[1]();
  };

  async nextStep(): Promise<void> {
    const screen = screenAfterRetake(this.options.step);
    if (screen) return this.#returnTo(screen);
    const level = nextLevel(this.stepContent);
    if (level === undefined) return this.exitWizard();
    for (const mixin of this.mixins) if ((await mixin.beforeNext?.()) === false) return;
    if (Device.isIOS) await checkIfForceChangeUITranslation();
    this.goTo(routeAfter(level, this.options));
  }

  async skipWizard(): Promise<void> {
    const answer = await DialogBox.show({ message: STR.skipWizardWarning, btnOK: STR.Yes, btnNO: STR.No });
    if (answer === 'ok') await this.exitWizard(routeAfter(CONST.WIZARD_STEPS.WIZARD_STEP_ACCOUNT_SETUP_LEVEL - 1));
  }

  exitWizard = (route?: string): Promise<void> => this.#end({ route, isComplete: this.isLastItem });

  /** A wizard that is left before its last page comes again at the next start, except in the companion site's frame. */
  async #end({ route = 'index', isComplete = false, replace = false }): Promise<void> {
    if (this.hasEnded) return;
    if (isComplete || Device.isWebPlatform) {
      // The store has logged a failure, which must not keep the learner here.
      await wizardShown.set().catch(() => {});
      if (Device.isIOS && !Localization.LOCALIZED.B2B && AppsFlyer.hasPluginInstalled()) void AppsFlyer.init();
    }
    if (this.options.url) this.#returnTo(this.options.url);
    else this.goTo(route, { replace });
    if (Device.isWebPlatform) ZORV.trigger('exitWizard');
  }

  /** `replace` is for a route that only leads on: Back must not come to it again. */
  goTo(route: string, { replace = false } = {}): void {
    if (!this.hasEnded) navigate(route, { direction: 'forward' }, { replace });
  }

  goBackToApp(): void {
    const isRetakeOnIOS = Device.isIOS && wizardShown.get() && !this.options.page;
    if (isRetakeOnIOS) this.#returnTo(memorizedScreen() ?? 'config');
    else hashHistory.back();
  }

  /** To where the learner was before this piece of the wizard. A second entry for that screen would make its Back lead in here again. */
  #returnTo(route: string): void {
    if (!this.hasEnded) hashHistory.backTo(route);
  }

  override navigateAway(route: string): void {
    if (!route.includes('startwizard')) LocalParams.setParam(CONST.PARAM_PREVIOUS_MEMORIZED_SCREEN, false);
  }
}
