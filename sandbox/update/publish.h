#pragma once
#include <string>

// Makes a patch of what has changed in the packed content since the last one: "N.zip" with these files
// and "0-N.zip" with all of them, the list Patches.xml, and the version in clientConfig.json. Returns
// the version; without a change it stays.
//
//   FOLDER/clientConfig.json            what the client asks first
//   FOLDER/patches/Patches.xml, N.zip, 0-N.zip
//   FOLDER/patches/SubAssets.json         names what completes a small installation
int PublishPatch(const std::string& packedContent, const std::string& folder);
