import { createHash } from 'node:crypto';
import { type Edit, above } from './edits';

// Xcode's project file lists objects under ids of 24 digits, and refers to them from other lists.

const idOf = (name: string) => createHash('sha1').update(name).digest('hex').slice(0, 24).toUpperCase();
const entry = (id: string, name: string) => `\t\t\t\t${id} /* ${name} */,`;

/** Makes a file of the folder App a part of the built app. */
export function resource(name: string): Edit[] {
  const copy = `${name} in Resources`;
  const [fileId, copyId] = [idOf(name), idOf(copy)];
  return [
    above(
      /\/\* End PBXFileReference/,
      `\t\t${fileId} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = "${name}"; sourceTree = "<group>"; };`,
    ),
    above(
      /\/\* End PBXBuildFile/,
      `\t\t${copyId} /* ${copy} */ = {isa = PBXBuildFile; fileRef = ${fileId} /* ${name} */; };`,
    ),
    above(/\w+ \/\* config\.xml \*\/,/, entry(fileId, name)),
    above(/\w+ \/\* config\.xml in Resources \*\/,/, entry(copyId, copy)),
  ];
}

const phase = 'Upload crash symbols';
const symbols = '${DWARF_DSYM_FOLDER_PATH}/${DWARF_DSYM_FILE_NAME}';
const inputs = [
  symbols,
  `${symbols}/Contents/Resources/DWARF/\${PRODUCT_NAME}`,
  `${symbols}/Contents/Info.plist`,
  '$(TARGET_BUILD_DIR)/$(UNLOCALIZED_RESOURCES_FOLDER_PATH)/GoogleService-Info.plist',
  '$(TARGET_BUILD_DIR)/$(EXECUTABLE_PATH)',
];
const script = '"${BUILD_DIR%/Build/*}/SourcePackages/checkouts/firebase-ios-sdk/Crashlytics/run"';

/** The last step of a build, without which nobody can read a crash report. */
export const crashSymbolsPhase: Edit[] = [
  above(
    /\/\* Begin PBXSourcesBuildPhase/,
    `/* Begin PBXShellScriptBuildPhase section */
		${idOf(phase)} /* ${phase} */ = {
			isa = PBXShellScriptBuildPhase;
			buildActionMask = 2147483647;
			files = ();
			inputPaths = (${inputs.map((path) => `"${path}",`).join(' ')});
			name = "${phase}";
			outputPaths = ();
			runOnlyForDeploymentPostprocessing = 0;
			shellPath = /bin/sh;
			shellScript = ${JSON.stringify(script)};
		};
/* End PBXShellScriptBuildPhase section */
`,
  ),
  above(/\);\s+buildRules/, entry(idOf(phase), phase)),
];
