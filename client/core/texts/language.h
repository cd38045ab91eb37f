#pragma once  // To get a text by key, show a message or ask the player: GetLanguage, ShowSystemMessage, CommonMessage
#include <string>
#include <vector>

#include "base/callback.h"
#include "base/variant.h"
#include "core/panels.h"

// Texts for players, by key in the language packs. Main thread.
namespace GameItemUtil {
std::string GetLanguage(std::string_view key);  // "" for an unknown key, " " while no texts are loaded

// Fills the placeholders of a text. {0} is the argument, and {0:@} the text whose key is the argument. {0:rank} is the
// text of the key "rank_" plus the argument. {0:@guild} is the guild's name, or a text for players without a guild.
std::string FormatStringByLanguage(std::string_view format, const std::vector<Variant>& args);
std::string GetLanguageThenFormat(std::string_view key, const std::vector<Variant>& args = {});
// The text for "forever" if an activity lasts more than 365 days; else "".
std::string ActivityTimeDeal(std::string_view key, const std::vector<Variant>& args);

void ShowSystemMessage(const std::string& text);  // shows a message that floats over the screen for a moment
void ShowSystemMessageByLanguage(std::string_view key, const std::vector<Variant>& args = {});

// Opens a dialog with one or two buttons. It replaces an open one.
using Action = Callback<void()>;
void CommonMessage(Action confirm, Action cancel, const std::string& text, UILAYER layer = UILAYER::NORMAL);
void CommonMessage(Action confirm, const std::string& text);
void TellInWindow(const std::string& text);  // opens a dialog whose only button closes it
}  // namespace GameItemUtil
