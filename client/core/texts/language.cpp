/*
 * Looks up texts by key, fills in their placeholders and shows the results in panels.
 * GetLanguageThenFormat joins the first two steps, and ShowSystemMessageByLanguage adds the third.
 * Dialogs take finished text and pass their callbacks to the panel as boxed objects.
 */
#include "core/texts/language.h"

#include "base/log.h"
#include "base/text.h"
#include "core/config/language_pack.h"
#include "core/config/own_tables.h"
#include "core/open_with.h"
#include "core/panels.h"

namespace GameItemUtil {

std::string GetLanguage(std::string_view key) {
  if (key.empty()) return "";
  Ref<LanguagePackLoader> texts = ConfigManager::Get<LanguagePackLoader>();
  // While this is false the answer is a space, which isn't empty, so ShowSystemMessageByLanguage
  // doesn't report the key as unknown.
  const bool isLoaded = TableGate::IsOpen() && (ConfigManager::Existing() || OwnTables::OfThisThread());
  return texts && isLoaded ? texts->GetConfig(key) : " ";
}

// An argument of 3 in the form "rank" looks up "rank_3". If that finds no text, the argument
// itself appears.
static std::string FormatOne(std::string_view form, const Variant& value) {
  const std::string argument = value.ToString();
  std::string text;
  // Comes before the general test for '@', which would take the guild's name for a key. A name
  // that isn't empty leaves the text empty, and the last line then returns the name.
  if (form == "@guild") text = argument.empty() ? GetLanguage("system_91000313") : "";
  else if (!form.empty()) text = GetLanguage(form.starts_with('@') ? argument : std::string(form) + "_" + argument);
  return text.empty() ? argument : text;
}

// Returns the text's key in brackets, for the log.
static std::string NameOf(std::string_view text) {
  Ref<LanguagePackLoader> texts = ConfigManager::Get<LanguagePackLoader>();
  // Goes through the texts one by one, which is acceptable only because it runs for errors. If
  // several keys share a text, the first one is named.
  for (const std::string& key : texts ? texts->GetKeys() : std::vector<std::string>())
    if (texts->GetConfig(key) == text) return " (" + key + ")";
  return "";
}

std::string FormatStringByLanguage(std::string_view format, const std::vector<Variant>& args) {
  if (args.empty()) return std::string(format);
  return FormatItems(format, [&](int index, std::string_view form) {
    // The cast turns a negative index into a huge one, so this test rejects it too.
    if (size_t(index) < args.size()) return FormatOne(form, args[index]);
    LogError("nothing is given for {" + std::to_string(index) + "} in the text \"" + std::string(format) + "\"" +
        NameOf(format));
    return std::string();
  });
}

std::string ActivityTimeDeal(std::string_view key, const std::vector<Variant>& args) {
  // 366 days give the special text, 365 do not.
  const bool forever = key.find("activity_Cumulative_04") != key.npos && !args.empty() && args[0].GetInt() > 365;
  return forever ? GetLanguage("text_ui_acitvity_10") : "";
}

std::string GetLanguageThenFormat(std::string_view key, const std::vector<Variant>& args) {
  std::string special = ActivityTimeDeal(key, args);
  return special.empty() ? FormatStringByLanguage(GetLanguage(key), args) : special;
}

void ShowSystemMessage(const std::string& text) {
  if (OpenPanel("SystemMessagePanel", UILAYER::HIGH))  // also shows the panel if it is open but hidden
    CallPanel("SystemMessagePanel", "ShowSystemMessage", {text});
}
void ShowSystemMessageByLanguage(std::string_view key, const std::vector<Variant>& args) {
  const std::string text = GetLanguageThenFormat(key, args);
  if (text.empty() && !key.empty())
    LogError(Format("content/texts has no \"{0}\", so nobody reads it", {std::string(key)}));
  ShowSystemMessage(text);
}

void CommonMessage(Action confirm, Action cancel, const std::string& text, UILAYER layer) {
  if (OpenPanel("CommonMessagePanel", layer))
    CallPanel("CommonMessagePanel", "Ask", {New<Box<Action>>(confirm), New<Box<Action>>(cancel), text});
}
void CommonMessage(Action confirm, const std::string& text) {
  OpenWith("CommonMessagePanel", "Tell", {New<Box<Action>>(confirm), text});
}
void TellInWindow(const std::string& text) { CommonMessage({}, text); }

}  // namespace GameItemUtil
