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

// What a question says is given as a function with its owner:
//
//   GameItemUtil::CommonMessage(
//       {this, &Shop::Buy}, {}, {this, [this] { return GetLanguageThenFormat("buy", {Price()}); }});
//
// "Yes" waits until the server has dealt with all that was asked before, and calls it once more. Does it say something
// else by then, the player is asked again, with the new words. Once it says nothing, since he has it, it is free or
// can't be done any more, the question ends by itself, and he reads why: the text `over`. So the words name what "Yes"
// does, as it is now, and the action finds the same, or is given it.
//
// Only where "Yes" costs nothing, and what is asked stays true, may the words be fixed: NothingToPay(text). Played
// scripts fail when something is paid after such a question.
struct NothingToPay {
  explicit NothingToPay(std::string text) : text(std::move(text)) {}
  std::string text;
};
class Question {
 public:
  Question() = default;
  Question(NothingToPay words) : text_(std::move(words.text)) {}
  template <class T, class F> requires std::derived_from<T, Object> && std::is_invocable_r_v<std::string, F>
  Question(T* owner, F words, const char* over = "question_void") : words_(owner, std::move(words)), owner_(owner),
        over_(over) {}
  std::string Now() const { return words_ ? words_() : text_; }
  bool IsFree() const { return !words_; }
  bool IsOver() const { return words_ && Now().empty(); }
  const char* Over() const { return over_; }

 private:
  std::string text_;
  Callback<std::string()> words_;
  Ref<Object> owner_;  // a dialog may be the only one that still knows it
  const char* over_ = "";  // a key; "": nothing is said
};

// A dialog with two buttons or one. It replaces one that is still open.
using Action = Callback<void()>;
void CommonMessage(Action confirm, Action cancel, const Question& question, UILAYER layer = UILAYER::NORMAL);
void CommonMessage(Action confirm, const Question& question);
void TellInWindow(const std::string& text);  // with a button that only closes it
}  // namespace GameItemUtil
