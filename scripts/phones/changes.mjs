/** @typedef {import('./applyChange.mjs').Change} Change */

const MANIFEST = 'android/app/src/main/AndroidManifest.xml';
const VARIABLES = 'android/variables.gradle';
const PLIST = 'ios/App/App/Info.plist';
const DELEGATE = 'ios/App/App/AppDelegate.swift';

/**
 * What the app needs beyond the projects that Capacitor makes.
 * @param {{ appId: string }} config
 * @returns {Change[]}
 */
export const changes = ({ appId }) => [
  // "app_deeplink" is no valid scheme, and only Android takes it.
  androidSchemes(['app', appId, 'app_deeplink']),
  androidPermission('RECORD_AUDIO'),
  androidPermission('MODIFY_AUDIO_SETTINGS'),
  // The in-app browser needs it.
  { file: VARIABLES, instead: /minSdkVersion = \d+/, text: 'minSdkVersion = 26' },

  iosSchemes(['app', appId]),
  iosEntry('NSMicrophoneUsageDescription', string('Record your voice to compare your pronunciation with that of a card.')),
  iosEntry('LSApplicationQueriesSchemes', strings(['fb'])),
  iosCallback(
    'didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data',
    'NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)',
  ),
  iosCallback(
    'didFailToRegisterForRemoteNotificationsWithError error: Error',
    'NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)',
  ),
];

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
