#pragma once  // To have a text by its key, a message that floats, a question: GameItemUtil::GetLanguage, ShowSystemMessageByLanguage, CommonMessage
#include <string>
#include <vector>

#include "base/callback.h"
#include "base/variant.h"
#include "core/panels.h"

// Texts for the player, by their key in the language packs. Main thread.
namespace GameItemUtil {
std::string GetLanguage(std::string_view key);  // "" for an unknown key, " " while no texts are loaded

// Fills the items of a text. {0} is an argument as it is, {0:@} its translation, {0:rank} the text of
// the key "rank_" and the argument, {0:@guild} the guild's name or the text for having none.
std::string FormatStringByLanguage(std::string_view format, const std::vector<Variant>& args);
std::string GetLanguageThenFormat(std::string_view key, const std::vector<Variant>& args = {});
std::string ActivityTimeDeal(std::string_view key, const std::vector<Variant>& args);  // more than 365 days; else ""

void ShowSystemMessage(const std::string& text);  // floats over the screen for a moment
void ShowSystemMessageByLanguage(std::string_view key, const std::vector<Variant>& args = {});

// A dialog with two buttons or one. It replaces one that is still open.
using Action = Callback<void()>;
void CommonMessage(Action confirm, Action cancel, const std::string& text, UILAYER layer = UILAYER::NORMAL);
void CommonMessage(Action confirm, const std::string& text);
void TellInWindow(const std::string& text);  // with a button that only closes it
}  // namespace GameItemUtil
