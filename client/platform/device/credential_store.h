#pragma once
#include <string>
#include <string_view>

// Texts that must not be read by others: "user", "password". An absent one reads as empty.
//
// They lie encrypted in one file of the settings folder, with a random key in a second file; only
// the player's own account may read either. That keeps them out of logs, searches, backups of the
// one file, and other people's accounts. It does not keep them from programs that run as the player.
// A damaged store, or one whose key is lost, is empty, with a line in the log. Any thread.
class CredentialStore {
 public:
  static std::string Get(std::string_view name);
  static void Set(std::string_view name, std::string_view text);  // at once on the disk; an empty text deletes it
};
