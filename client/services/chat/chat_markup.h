#pragma once
#include <string>
#include <vector>

#include "base/variant.h"

// What stands in chat texts besides words. Players write tokens: "¥cit_20210001¥" is a thing,
// "¥psi_1001_1_12.00_0.00_40.00¥"
// a place. They become links here, where the text is read.
namespace ChatMarkup {
constexpr std::string_view yen = "¥";

// A text as a player may have sent it: one line, of bounded length, without any markup but the links that the game
// itself writes into that channel, such as a call for help of the guild.
std::string Clean(std::string_view text, int channel);

std::string FormatSpecial(std::string_view content);  // its tokens as links; of a clean text
std::string SystemText(const std::string& key, const std::vector<std::string>& args);  // what the server says by a key
std::string Speaker(const std::string& name);  // a link to him, with a colon
std::string SpeakerAlone(const std::string& name);  // without one, as the old main screen has it

// A voice message: what was understood of it, how many seconds it takes, where it can be fetched.
std::string Voice(std::string_view text, int seconds, std::string_view address);
}  // namespace ChatMarkup
