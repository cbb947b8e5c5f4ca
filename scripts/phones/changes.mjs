/** @typedef {import('./applyChange.mjs').Change} Change */

const MANIFEST = 'android/app/src/main/AndroidManifest.xml';
const GRADLE = 'android/app/build.gradle';
const VARIABLES = 'android/variables.gradle';
const PLIST = 'ios/App/App/Info.plist';
const DELEGATE = 'ios/App/App/AppDelegate.swift';
const SCENE = 'ios/App/App/SceneDelegate.swift';
const PROJECT = 'ios/App/App.xcodeproj/project.pbxproj';
const STRINGS = 'android/app/src/main/res/values/strings.xml';

/** @typedef {{ appId: string, clientToken: string }} Facebook */

/**
 * What the app needs beyond the projects that Capacitor makes.
 * @param {{ appId: string, appName: string }} config
 * @param {Facebook} [facebook]
 * @returns {Change[]}
 */
export const changes = ({ appId, appName }, facebook) => [
  // "app_deeplink" is no valid scheme, and only Android takes it.
  androidSchemes(['app', appId, 'app_deeplink']),
  androidPermission('RECORD_AUDIO'),
  androidPermission('MODIFY_AUDIO_SETTINGS'),
  // The in-app browser needs it.
  { file: VARIABLES, instead: /minSdkVersion = \d+/, text: 'minSdkVersion = 26' },
  { file: GRADLE, instead: /versionCode \d+/, text: `versionCode ${buildNumber()}` },

  iosSchemes(['app', appId, ...(facebook ? [`fb${facebook.appId}`] : [])]),
  iosEntry('NSMicrophoneUsageDescription', string('Record your voice to compare your pronunciation with that of a card.')),
  iosEntry('NSUserTrackingUsageDescription', string('This tells us which advertisement brought you to the app.')),
  iosEntry('LSApplicationQueriesSchemes', strings(['fb', ...(facebook ? ['fbapi', 'fbauth', 'fbauth2'] : [])])),
  { file: PROJECT, instead: /CURRENT_PROJECT_VERSION = \d+/g, text: `CURRENT_PROJECT_VERSION = ${buildNumber()}` },
  // Hands-free goes on while the phone is locked.
  iosEntry('UIBackgroundModes', strings(['audio'])),
  ...privacyManifest({
    // Of the plugin for files, and of that for the badge.
    NSPrivacyAccessedAPICategoryFileTimestamp: 'C617.1',
    NSPrivacyAccessedAPICategoryUserDefaults: 'CA92.1',
  }),
  iosCallback(
    'didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data',
    'NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)',
  ),
  iosCallback(
    'didFailToRegisterForRemoteNotificationsWithError error: Error',
    'NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)',
  ),

  ...appleSignIn(),
  ...(facebook ? [...facebookOnAndroid(facebook), ...facebookOnIOS(facebook, appName)] : []),
];

/** In minutes: the stores take only a build with a higher number than the one before. */
const buildNumber = () => Math.floor(Date.now() / 60_000);

/** @returns {Change[]} */
const appleSignIn = () => [
  {
    file: 'ios/App/App/App.entitlements',
    isNew: true,
    text: plist('com.apple.developer.applesignin', strings(['Default'])),
  },
  {
    file: PROJECT,
    before: /\t+CODE_SIGN_STYLE/g,
    text: '\t\t\t\tCODE_SIGN_ENTITLEMENTS = App/App.entitlements;',
  },
];

/**
 * Apple wants to know why an app asks the phone for certain things. Each plugin that does so names its reason in its README.
 * @param {Record<string, string>} reasons by the category of what is asked
 * @returns {Change[]}
 */
function privacyManifest(reasons) {
  const name = 'PrivacyInfo.xcprivacy';
  const [file, resource] = ['7D3A51C42E8F4B0600A1B2C3', '7D3A51C52E8F4B0600A1B2C3'];
  const entries = Object.entries(reasons).map(
    ([type, reason]) => `
\t\t<dict>
\t\t\t<key>NSPrivacyAccessedAPIType</key>
\t\t\t${string(type)}
\t\t\t<key>NSPrivacyAccessedAPITypeReasons</key>
\t\t\t${strings([reason])}
\t\t</dict>`,
  );
  /** @param {RegExp} before @param {string} text */
  const inProject = (before, text) => ({ file: PROJECT, before, text });
  return [
    { file: `ios/App/App/${name}`, isNew: true, text: plist('NSPrivacyAccessedAPITypes', `<array>${entries.join('')}\n\t</array>`) },
    // The app carries only what the project lists as its resources.
    inProject(
      /\/\* End PBXFileReference/,
      `\t\t${file} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = ${name}; sourceTree = "<group>"; };`,
    ),
    inProject(/\t+\w+ \/\* public \*\/,/, `\t\t\t\t${file} /* ${name} */,`),
    inProject(
      /\/\* End PBXBuildFile/,
      `\t\t${resource} /* ${name} in Resources */ = {isa = PBXBuildFile; fileRef = ${file} /* ${name} */; };`,
    ),
    inProject(/\t+\w+ \/\* public in Resources \*\/,/, `\t\t\t\t${resource} /* ${name} in Resources */,`),
  ];
}

/** On both systems its logging of events stays off until the learner has consented. @param {Facebook} facebook */
const facebookOnAndroid = ({ appId, clientToken }) => [
  // In the manifest itself, the id would be read as a number.
  { file: STRINGS, before: /<\/resources>/, text: `    <string name="facebook_app_id">${appId}</string>` },
  { file: STRINGS, before: /<\/resources>/, text: `    <string name="facebook_client_token">${clientToken}</string>` },
  androidMetaData('com.facebook.sdk.ApplicationId', '@string/facebook_app_id'),
  androidMetaData('com.facebook.sdk.ClientToken', '@string/facebook_client_token'),
  androidMetaData('com.facebook.sdk.AutoLogAppEventsEnabled', 'false'),
];

/** @param {Facebook} facebook @param {string} appName */
const facebookOnIOS = ({ appId, clientToken }, appName) => [
  iosEntry('FacebookAppID', string(appId)),
  iosEntry('FacebookClientToken', string(clientToken)),
  iosEntry('FacebookDisplayName', string(appName)),
  iosEntry('FacebookAutoLogAppEventsEnabled', '<false/>'),
  ...[DELEGATE, SCENE].map((file) => ({ file, before: /import Capacitor/, text: 'import FBSDKCoreKit' })),
  {
    file: DELEGATE,
    before: / +return true/,
    text: '        ApplicationDelegate.shared.application(application, didFinishLaunchingWithOptions: launchOptions)',
  },
  {
    file: SCENE,
    before: / +SceneDelegateProxy\.shared\.scene\(scene, openURLContexts/,
    text: `        for context in URLContexts {
            ApplicationDelegate.shared.application(UIApplication.shared, open: context.url, sourceApplication: nil, annotation: nil)
        }`,
  },
];

/** @param {string} name @param {string} value */
const androidMetaData = (name, value) => ({
  file: MANIFEST,
  before: / *<\/application>/,
  text: `        <meta-data android:name="${name}" android:value="${value}" />`,
});

/** @param {string[]} schemes */
const androidSchemes = (schemes) => ({
  file: MANIFEST,
  before: / *<\/activity>/,
  text: `            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
${schemes.map((scheme) => `                <data android:scheme="${scheme}" />`).join('\n')}
            </intent-filter>`,
});

/** @param {string} name */
const androidPermission = (name) => ({
  file: MANIFEST,
  before: /<\/manifest>/,
  text: `    <uses-permission android:name="android.permission.${name}" />`,
});

/** @param {string} text */
const string = (text) => `<string>${text}</string>`;
/** @param {string[]} texts */
const strings = (texts) => `<array>${texts.map(string).join('')}</array>`;

/** A file with one entry. @param {string} key @param {string} valueXml */
const plist = (key, valueXml) => `<?xml version="1.0" encoding="UTF-8"?>
<plist version="1.0">
<dict>
\t<key>${key}</key>
\t${valueXml}
</dict>
</plist>
`;

/** @param {string} key @param {string} valueXml */
const iosEntry = (key, valueXml) => ({ file: PLIST, before: /<\/dict>\s*<\/plist>/, text: `\t<key>${key}</key>\n\t${valueXml}` });

/** @param {string[]} schemes */
const iosSchemes = (schemes) =>
  iosEntry('CFBundleURLTypes', `<array><dict><key>CFBundleURLSchemes</key>${strings(schemes)}</dict></array>`);

/** A method at the end of the app's delegate. @param {string} parameter @param {string} statement */
const iosCallback = (parameter, statement) => ({
  file: DELEGATE,
  before: /\}\s*$/,
  text: `
    func application(_ application: UIApplication, ${parameter}) {
        ${statement}
    }`,
});
