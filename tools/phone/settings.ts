/*
 * Describes as data what the Android and iOS projects get, file by file; projects.ts does the
 * writing. It applies a platform's settings, lets Capacitor sync, then applies afterSync. An array
 * holds edits that run in order on the file as it stands, each on the result of the one before,
 * while a string or a Buffer replaces the whole file. Version, build number and hosts come from
 * the app's own configuration, so the phones follow the web app at the next run.
 */
import { readFileSync } from 'node:fs';
import { environment } from '@environments/environment';
import { domainJurisdictions } from '@environments/static-urls';
import identityCheck from '@sumsub/cordova-idensic-mobile-sdk-plugin/package.json' with { type: 'json' };
import { type Settings, above, property, section, set } from './edits';
import { crashSymbolsPhase, resource } from './xcode-project';

// All that our phone projects have beyond Capacitor's templates. Capacitor itself adds what the two Cordova plugins
// (identity check, text messages) declare.

const { appVersion, buildNumber } = environment;
/**
 * Both the Android app links and the iOS associated domains are made from this list, so a host
 * added to domainJurisdictions is claimed on both platforms.
 */
const hosts = Object.keys(domainJurisdictions);
/**
 * Found relative to this module, not to the working directory. The files are read as the module
 * loads, so an absent one stops the run before any project is touched. The bytes stay as they are,
 * which the pictures need.
 */
const own = (file: string) => readFileSync(new URL(`files/${file}`, import.meta.url));
/**
 * No newline follows the last line: the text or the edit around it brings its own.
 */
const each = <Item>(items: Item[], line: (item: Item) => string) => items.map(line).join('\n');

/**
 * A permission for hardware makes the store assume that the phone must have it, so the camera and
 * the microphone have their counterparts in the features section below.
 */
const permissions = [
  'android.permission.CAMERA',
  'android.permission.RECORD_AUDIO',
  'android.permission.POST_NOTIFICATIONS',
  'com.google.android.gms.permission.AD_ID',
];

/**
 * iOS shows these texts when it asks for access, and ends an app that reaches for the camera
 * without one. They go into the XML unescaped, so they can't contain "<" or "&".
 */
const usageTexts = {
  NSCameraUsageDescription:
    'Orvexa uses the camera for your profile picture, to verify your identity and to scan codes.',
  NSPhotoLibraryUsageDescription:
    'Orvexa lets you choose your profile picture and documents from your photos.',
  NSPhotoLibraryAddUsageDescription: 'Orvexa saves a picture to your photos when you ask it to.',
  NSMicrophoneUsageDescription: 'Orvexa records a short video with sound to verify your identity.',
  NSLocationWhenInUseUsageDescription: 'Orvexa may ask where you are to verify your address.',
  NFCReaderUsageDescription: 'Orvexa reads the chip of your identity document to verify it.',
  NSUserTrackingUsageDescription: 'This tells Orvexa which advertisement brought you here.',
};

const res = 'app/src/main/res';

/**
 * Every pattern given to set also has to match its own result. So the one for allowBackup takes in
 * an optional dataExtractionRules: without that part, a second run would replace allowBackup alone
 * and leave the attribute behind it there twice. The pattern in styles.xml likewise accepts the
 * template's item or the new one. Section names have to differ within a file, since a section with
 * a name already present overwrites that block; a renamed one would leave its old block standing.
 */
const android: Settings = {
  'build.gradle': [
    above(
      /classpath 'com.google.gms/,
      `        classpath 'com.google.firebase:firebase-crashlytics-gradle:3.0.6'`,
    ),
  ],
  'app/build.gradle': [
    set(/versionCode \d+/, `versionCode ${buildNumber}`),
    set(/versionName ".*"/, `versionName "${appVersion}"`),
    // like Google's services, only where the installation's file is
    above(/\}\n\} catch/, `        apply plugin: 'com.google.firebase.crashlytics'`),
  ],
  'app/src/main/AndroidManifest.xml': [
    section(
      'permissions',
      /<\/manifest>/,
      each(permissions, (name) => `    <uses-permission android:name="${name}" />`),
    ),
    // or phones without them would not be offered the app
    section(
      'features',
      /<\/manifest>/,
      each(
        ['camera', 'microphone'],
        (name) => `    <uses-feature android:name="android.hardware.${name}" android:required="false" />`,
      ),
    ),
    section(
      'app links',
      /<\/activity>/,
      `            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="https" android:pathPrefix="/deep" />
${each(hosts, (host) => `                <data android:host="${host}" />`)}
            </intent-filter>`,
    ),
    section(
      'pushes',
      /<\/application>/,
      `        <meta-data android:name="com.google.firebase.messaging.default_notification_icon" android:resource="@drawable/ic_notification" />`,
    ),
    set(
      /android:allowBackup="\w+"( android:dataExtractionRules="[^"]*")?/,
      'android:allowBackup="false" android:dataExtractionRules="@xml/backup_rules"',
    ),
    set(/android:icon="[^"]*"/, 'android:icon="@drawable/ic_app"'),
    set(/android:roundIcon="[^"]*"/, 'android:roundIcon="@drawable/ic_app"'),
  ],
  [`${res}/values/styles.xml`]: [
    set(
      /<item name="(android:background">@drawable\/splash|windowSplashScreenAnimatedIcon">[^<]*)/,
      '<item name="windowSplashScreenAnimatedIcon">@drawable/ic_app',
    ),
  ],
  [`${res}/xml/backup_rules.xml`]: own('backup_rules.xml'),
  [`${res}/drawable/ic_app.xml`]: own('ic_app.xml'),
  [`${res}/drawable-anydpi-v26/ic_app.xml`]: own('ic_app_adaptive.xml'),
  [`${res}/drawable/ic_notification.xml`]: own('ic_notification.xml'),
};

/**
 * In each Contents.json the edit replaces every file name, so all entries point to the one picture
 * that is written beside it.
 */
const pictures = 'App/App/Assets.xcassets';

/**
 * Since set replaces every match, all build configurations in the project file get the same
 * version and build number. The CODE_SIGN_ENTITLEMENTS line is what makes signing use
 * App.entitlements; that file is written whole, so a change made to it in Xcode is lost at the
 * next run.
 */
const ios: Settings = {
  'App/App.xcodeproj/project.pbxproj': [
    set(/MARKETING_VERSION = .*;/, `MARKETING_VERSION = ${appVersion};`),
    set(/CURRENT_PROJECT_VERSION = .*;/, `CURRENT_PROJECT_VERSION = ${buildNumber};`),
    above(/CODE_SIGN_STYLE =/, '\t\t\t\tCODE_SIGN_ENTITLEMENTS = App/App.entitlements;'),
    ...resource('GoogleService-Info.plist'),
    ...resource('PrivacyInfo.xcprivacy'),
    ...crashSymbolsPhase,
  ],
  'App/App/Info.plist': Object.entries(usageTexts).map(([key, text]) => property(key, text)),
  'App/App/AppDelegate.swift': [
    above(/func applicationWillResignActive/, own('push-registration.swift').toString()),
  ],
  // the tool that signs for the store turns "development" into "production"
  'App/App/App.entitlements': `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>aps-environment</key>
	<string>development</string>
	<key>com.apple.developer.associated-domains</key>
	<array>
${each(hosts, (host) => `\t\t<string>applinks:${host}</string>`)}
	</array>
</dict>
</plist>
`,
  'App/App/PrivacyInfo.xcprivacy': own('PrivacyInfo.xcprivacy'),
  [`${pictures}/AppIcon.appiconset/Contents.json`]: [set(/"filename" : ".*"/, '"filename" : "icon.png"')],
  [`${pictures}/AppIcon.appiconset/icon.png`]: own('icon.png'),
  [`${pictures}/Splash.imageset/Contents.json`]: [set(/"filename" : ".*"/, '"filename" : "launch.png"')],
  [`${pictures}/Splash.imageset/launch.png`]: own('launch.png'),
};

/**
 * Written anew by each sync. The identity check names its library only for CocoaPods, so the Swift package's
 * address, product and tag are unverified: see the README.
 */
const iosPlugins: Settings = {
  'capacitor-cordova-ios-plugins/sources/SumsubCordovaIdensicMobileSdkPlugin/Package.swift': [
    above(
      /\.package\(url: "https:\/\/github.com\/ionic-team/,
      `        .package(url: "https://github.com/SumSubstance/IdensicMobileSDK-iOS", exact: "${identityCheck.version}"),`,
    ),
    above(
      /\.product\(name: "Cordova"/,
      '                .product(name: "IdensicMobileSDK", package: "IdensicMobileSDK-iOS"),',
    ),
  ],
};

/**
 * The platform is both the argument for Capacitor's command and the project's folder, so it can't
 * be named freely. An empty afterSync changes nothing; the iOS one has to wait, because a sync
 * would wipe out its edits.
 */
export const projects = [
  { platform: 'android', settings: android, afterSync: {} },
  { platform: 'ios', settings: ios, afterSync: iosPlugins },
];
