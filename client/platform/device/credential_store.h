#pragma once
#include <string>
#include <string_view>

// Stores secret texts, such as "user" and "password". A missing text reads as empty.
//
// The texts are encrypted in one file of the settings folder. Their random key is in a second file. Only the player's
// own account may read either file. So the texts don't show up in logs, searches, other accounts, or backups of one
// file. Programs that the player runs can still read them.
//
// If the store is damaged or its key is lost, it is empty, and the log says so. Any thread.
class CredentialStore {
 public:
  static std::string Get(std::string_view name);
  // Written to disk at once; an empty text deletes the entry.
  static void Set(std::string_view name, std::string_view text);
  static void Flush();  // tries again to write what the disk has refused, such as while it was full
};
