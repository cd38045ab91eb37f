#pragma once
#include <string>
#include <vector>

#include "base/variant.h"

// Special parts of chat texts. Players send tokens: "¥cit_20210001¥" is an item, and "¥psi_1001_1_12.00_0.00_40.00¥" is
// a place. The reader's client turns them into links.
namespace ChatMarkup {
constexpr std::string_view yen = "¥";

// Makes a received text safe. Returns one line of limited length without markup. Only links that the game itself writes
// into that channel stay, such as a guild member's call for help.
std::string Clean(std::string_view text, int channel);

std::string FormatSpecial(std::string_view content);  // turns tokens into links; `content` must be cleaned first
// A message of the server, by its key.
std::string SystemText(const std::string& key, const std::vector<std::string>& args);
std::string Speaker(const std::string& name);  // a link to the player, followed by a colon
std::string SpeakerAlone(const std::string& name);  // without the colon, for the old main screen

// A voice message: the recognised text, its length, and the address to download it.
std::string Voice(std::string_view text, int seconds, std::string_view address);
}  // namespace ChatMarkup
