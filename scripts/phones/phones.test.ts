import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { cp, mkdir, mkdtemp, rm, symlink, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { ANDROID_LOOK } from '../../app/platform/notificationPlugin';
import { chosenCourse, readCourses } from '../course/sources.mjs';
import { applyChange } from './applyChange.mjs';
import type { Facebook } from './changes.mjs';
import { makeProjects } from './makeProjects.mjs';

const PAGE = '<p>Hola</p>';
const PUSH = '@capacitor/push-notifications';
const FACEBOOK = '@capacitor-community/facebook-login';
const MANIFEST = 'android/app/src/main/AndroidManifest.xml';
const RESOURCES = 'android/app/src/main/res';
const PLIST = 'ios/App/App/Info.plist';
const DELEGATE = 'ios/App/App/AppDelegate.swift';

const readPackage = (folder: string) => JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
const plugins = Object.keys(readPackage('.').dependencies).filter((name) => readPackage(`node_modules/${name}`).capacitor);
const forAndroid = plugins.filter((name) => readPackage(`node_modules/${name}`).capacitor.android);

const root = await mkdtemp(join(tmpdir(), 'phones-'));
const inProjects = (file: string) => join(root, 'phones', file);
const read = (file: string) => readFileSync(inProjects(file), 'utf8');
const androidPlugins = () => JSON.parse(read('android/app/src/main/assets/capacitor.plugins.json')).map(({ pkg }: { pkg: string }) => pkg);
const make = (facebook?: Facebook, course = 'es') =>
  makeProjects(
    root,
    chosenCourse(readCourses(), course),
    async (folder) => {
      await mkdir(folder);
      await writeFile(join(folder, 'index.html'), PAGE);
    },
    facebook,
  );

beforeAll(async () => {
  for (const file of ['package.json', 'capacitor.config.json']) await cp(file, join(root, file));
  await symlink(resolve('node_modules'), join(root, 'node_modules'));
});
afterAll(() => rm(root, { recursive: true }));

it('without a server the command makes nothing, and names the setting', () => {
  const env = { ...process.env, VITE_SYNC_HOST: '' };
  const { status, stderr } = spawnSync(process.execPath, [resolve('scripts/phones.mjs')], { cwd: root, env, encoding: 'utf8' });
  expect([status, stderr.match(/VITE_\w+/g)]).toEqual([1, ['VITE_SYNC_HOST']]);
  expect(existsSync(inProjects('.'))).toBe(false);
});

describe('the projects', () => {
  let notes: string[];
  beforeAll(async () => {
    notes = await make();
  });

  it.each([
    ['android/app/src/main/assets/public/index.html', PAGE],
    ['android/app/src/main/assets/capacitor.config.json', '"launchAutoHide": false'],
    ['android/app/build.gradle', 'applicationId "com.kavatrilo.es"'],
    ['android/app/build.gradle', /versionCode \d{8}\n/],
    ['ios/App/App.xcodeproj/project.pbxproj', /(CURRENT_PROJECT_VERSION = \d{8};.*){2}/s],
    [`${RESOURCES}/drawable/${ANDROID_LOOK.smallIcon}.xml`, '<vector'],
    ['android/variables.gradle', /minSdkVersion = 26\n/],
    [MANIFEST, /<activity.*action\.VIEW.*BROWSABLE.*scheme="app".*scheme="com\.kavatrilo\.es".*scheme="app_deeplink".*<\/activity>/s],
    [MANIFEST, /<\/application>.*permission\.RECORD_AUDIO".*permission\.MODIFY_AUDIO_SETTINGS".*<\/manifest>/s],
    ['ios/App/App/public/index.html', PAGE],
    ['ios/App/App.xcodeproj/project.pbxproj', 'PRODUCT_BUNDLE_IDENTIFIER = com.kavatrilo.es;'],
    ['ios/App/App.xcodeproj/project.pbxproj', /(CODE_SIGN_ENTITLEMENTS = App\/App\.entitlements;.*){2}/s],
    ['ios/App/App/App.entitlements', 'com.apple.developer.applesignin'],
    ['ios/App/App.xcodeproj/project.pbxproj', /PBXResourcesBuildPhase;.*PrivacyInfo\.xcprivacy in Resources \*\/,/s],
    ['ios/App/App/PrivacyInfo.xcprivacy', /FileTimestamp<.*<string>C617\.1<.*UserDefaults<.*<string>CA92\.1</s],
    [PLIST, '<key>UIBackgroundModes</key>\n\t<array><string>audio</string></array>'],
    [PLIST, '<key>CFBundleURLSchemes</key><array><string>app</string><string>com.kavatrilo.es</string></array>'],
    [PLIST, /<key>NSMicrophoneUsageDescription<\/key>\s*<string>\w/],
    [PLIST, /<key>NSUserTrackingUsageDescription<\/key>\s*<string>\w/],
    // The list has inner dictionaries too, where an entry would count for nothing.
    [PLIST, /<key>UIViewControllerBasedStatusBarAppearance<.*<key>LSApplicationQueriesSchemes<\/key>\s*<array><string>fb<.*<\/dict>/s],
    [DELEGATE, /\n {4}\}\s+func [^\n]*didRegisterForRemote[^}]*\.capacitorDidRegisterForRemoteNotifications, object: deviceToken/],
    [DELEGATE, /didFailToRegisterForRemote[^}]*\.capacitorDidFailToRegisterForRemoteNotifications, object: error\)\s+\}\s+\}\s*$/],
  ])('%s has %s', (file, expected) => {
    expect(read(file)).toMatch(expected);
  });

  it("have every plugin, but for Android's push without its file and Facebook's without an id", () => {
    const iosPlugins = [...read('ios/App/CapApp-SPM/Package.swift').matchAll(/path: ".*node_modules\/(.+)"/g)].map(([, name]) => name);
    expect(iosPlugins).toEqual(plugins.filter((name) => name !== FACEBOOK));
    expect(androidPlugins()).toEqual(forAndroid.filter((name) => name !== PUSH && name !== FACEBOOK));
    expect(notes).toEqual([expect.stringContaining(PUSH), expect.stringContaining(FACEBOOK)]);
    expect([MANIFEST, PLIST, DELEGATE].map(read).join()).not.toMatch(/facebook|FBSDK/i);
  });

  it('refuse a change whose place is missing', async () => {
    const change = { file: MANIFEST, before: /<\/service>/, text: '<meta-data />' };
    await expect(applyChange(inProjects('.'), change)).rejects.toThrow('AndroidManifest.xml has no place');
  });

  it('are made anew, with push once its file is there, and with Facebook once it has an id', async () => {
    await writeFile(inProjects('android/old.txt'), '');
    await writeFile(join(root, 'google-services.json'), '{"client":[]}');
    expect(await make({ appId: '1234', clientToken: 'abcd' })).toEqual([]);
    expect(read(MANIFEST)).toMatch(/sdk\.ApplicationId.*sdk\.AutoLogAppEventsEnabled" android:value="false".*<\/application>/s);
    expect(read(PLIST)).toMatch(/<string>fb1234<.*FacebookClientToken<\/key>\s*<string>abcd<.*AppEventsEnabled<\/key>\s*<false/s);
    expect(read(DELEGATE)).toMatch(/didFinishLaunchingWithOptions launchOptions[^}]*ApplicationDelegate\.shared[^}]*return true/);
    expect(androidPlugins()).toEqual(forAndroid);
    expect(read('android/app/google-services.json')).toBe('{"client":[]}');
    expect(existsSync(inProjects('android/old.txt'))).toBe(false);
  });

  it('are another app for another course, with its own icon', async () => {
    await make(undefined, 'fr');
    expect(read('android/app/build.gradle')).toContain('applicationId "com.kavatrilo.fr"');
    expect(read('ios/App/App.xcodeproj/project.pbxproj')).toContain('PRODUCT_BUNDLE_IDENTIFIER = com.kavatrilo.fr;');
    for (const file of [MANIFEST, PLIST]) expect(read(file).match(/com\.kavatrilo\.\w+/g)).toEqual(['com.kavatrilo.fr']);
    expect(read(`${RESOURCES}/drawable-nodpi/${ANDROID_LOOK.largeIcon}.png`)).toBe(readFileSync('public/img/zorv_fr.png', 'utf8'));
  });
});
