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

// What a question says. One that names a price, a thing or a number is given as a function with its owner:
//
//   GameItemUtil::CommonMessage(
//       {this, &Shop::Buy}, {}, {this, [this] { return GetLanguageThenFormat("buy", {Price()}); }});
//
// "Yes" calls it once more. Does it say something else by then, the player is asked again, with the new words. Does it
// say nothing, this has become impossible, and he reads so. The action then finds what the words have named, or is
// given it.
class Question {
 public:
  Question(std::string text = "") : text_(std::move(text)) {}
  Question(const char* text) : text_(text) {}
  template <class T, class F> requires std::derived_from<T, Object> && std::is_invocable_r_v<std::string, F>
  Question(T* owner, F words) : words_(owner, std::move(words)), owner_(owner) {}
  std::string Now() const { return words_ ? words_() : text_; }

 private:
  std::string text_;
  Callback<std::string()> words_;
  Ref<Object> owner_;  // a dialog may be the only one that still knows it
};

// A dialog with two buttons or one. It replaces one that is still open.
using Action = Callback<void()>;
void CommonMessage(Action confirm, Action cancel, const Question& question, UILAYER layer = UILAYER::NORMAL);
void CommonMessage(Action confirm, const Question& question);
}  // namespace GameItemUtil
