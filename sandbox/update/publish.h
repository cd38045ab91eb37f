#pragma once
#include <string>

// Makes a patch of the packed content that has changed since the last patch: "N.zip" with the changed files and
// "0-N.zip" with all files. Also writes the list Patches.xml, and the version in clientConfig.json. Returns the
// version, which stays the same if nothing has changed.
//
//   FOLDER/clientConfig.json            the file that clients ask for first
//   FOLDER/patches/Patches.xml, N.zip, 0-N.zip
//   FOLDER/patches/SubAssets.json       names the archive that completes a small installation
int PublishPatch(const std::string& packedContent, const std::string& folder);
