/*
 * Parses the .json and .xml documents of two folders and reports mistakes with file and line.
 * CheckDocuments gathers the known steps once, then takes the files one by one. A file that can't
 * be parsed is reported through an exception and gets no further checks. Readable XML is searched
 * for impossible dates, and files below documents/rule/ are also walked step by step for misspelt
 * names and for text where a number belongs.
 */
#include "packer/documents/check_document.h"

#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <set>
#include <tuple>

#include "base/text.h"
#include "packer/documents/steps.h"
#include "packer/naming/values.h"

namespace {
bool IsNumber(std::string_view value) {
  return !value.empty() && value.find_first_not_of("+-0123456789.") == value.npos;
}

// Finds impossible dates such as "2026-02-30" anywhere in the text.
void CheckDays(const std::string& file, const std::string& text, NewBundle& bundle) {
  constexpr std::string_view form = "0000-00-00", digits = "0123456789";
  for (size_t dash = 0; (dash = text.find('-', dash)) != text.npos; ++dash) {
    // A day needs four characters before its first dash and six from that dash on. In "2026-02-30"
    // the dash is at 4, and 4 + 6 is the whole length. The second dash, at 7, is tried too but
    // doesn't fit the form, so a day is reported once.
    if (dash < 4 || dash + 6 > text.size()) continue;
    const std::string_view day = std::string_view(text).substr(dash - 4, form.size());
    const bool isDay = std::ranges::equal(day, form,
        [&](char letter, char like) { return like == '-' ? letter == '-' : digits.find(letter) != digits.npos; });
    if (isDay && !Values::IsDate(day)) bundle.Complain(file, LineAt(text, dash), Format("there is no day {0}", {day}));
  }
}

// Returns the word of `known` that `word` probably means, or "". Servers may have steps of their own, so only words
// that differ by a letter or two count as misspelt.
template <class Words>
std::string Misspelt(std::string_view word, const Words& known) {
  std::set<std::string, std::less<>> words;
  for (auto& [each, what] : known) words.insert(each);
  // Words of one or two letters are never called misspelt, words of three to five may differ by
  // one letter, and longer ones by two.
  const size_t letters = std::min<size_t>(2, word.size() / 3);
  return letters == 0 ? "" : Nearest(word, words, letters);
}

using TellOfStep = std::function<void(const pugi::xml_node& step, const std::string& sentence)>;
void CheckSteps(const pugi::xml_node& parent, const RuleSteps& steps, const TellOfStep& tell) {
  for (const pugi::xml_node& step : parent.children()) {
    // Text between elements is a child node too, but has no name to look up.
    if (step.type() != pugi::node_element) continue;
    const auto known = steps.find(std::string_view(step.name()));
    if (known == steps.end()) {
      // An unknown step with no similar name passes without a complaint, and its values aren't
      // checked.
      if (const std::string meant = Misspelt(step.name(), steps); !meant.empty())
        tell(step, Format("there is no step {0}; the nearest is \"{1}\"", {step.name(), meant}));
    } else {
      for (const pugi::xml_attribute& value : step.attributes()) {
        const auto kind = known->second.find(std::string_view(value.name()));
        if (kind != known->second.end()) {
          if (kind->second.isNumber && !IsNumber(value.value()))
            tell(step, Format("{0}: \"{1}\" is not a number", {value.name(), value.value()}));
        } else if (const std::string meant = Misspelt(value.name(), known->second); !meant.empty()) {
          tell(step, Format("{0} has no value {1}; the nearest is \"{2}\"", {step.name(), value.name(), meant}));
        }
      }
    }
    // Steps nest, so the children are checked even if this step is unknown.
    CheckSteps(step, steps, tell);
  }
}

void CheckXml(const std::string& file, const std::string& text, const RuleSteps& steps, NewBundle& bundle) {
  pugi::xml_document document;
  // The result isn't tested here, because CheckReadable has parsed the same text before and would
  // have thrown.
  document.load_buffer(text.data(), text.size());
  CheckDays(file, text, bundle);
  if (file.starts_with("documents/rule/"))
    CheckSteps(document, steps, [&](const pugi::xml_node& step, const std::string& sentence) {
      bundle.Complain(file, LineAt(text, size_t(step.offset_debug())), sentence);
    });
}
}  // namespace

void CheckReadable(const std::string& file, const std::string& text) {
  auto fail = [](ContentError mistake) {
    mistake.isCause = true;
    throw mistake;
  };
  if (file.ends_with(".json")) {
    try {
      // Only the exception matters; the parsed value is dropped.
      std::ignore = nlohmann::json::parse(text);
    } catch (const nlohmann::json::parse_error& error) { fail(MistakeInJson(file, text, error.byte, error.what())); }
  } else if (file.ends_with(".xml")) {
    pugi::xml_document document;
    const pugi::xml_parse_result read = document.load_buffer(text.data(), text.size());
    // The parser notices an unclosed element at a later closing tag that doesn't fit, so the
    // sentence points upwards from that line.
    const bool isOpen = read.status == pugi::status_end_element_mismatch;
    if (!read)
      fail({file, LineAt(text, size_t(read.offset)),
          isOpen ? "an element above this isn't closed" : read.description()});
  }
}

void CheckDocuments(NewBundle& bundle) {
  const RuleSteps steps = KnownSteps(bundle);
  for (const char* folder : {"packaged", "documents"})
    for (const char* ending : {".json", ".xml"})
      for (const std::string& file : bundle.Files(folder, ending)) {
        const std::string text = bundle.Read(file);
        // Caught for each file, so that one broken document doesn't hide the mistakes in the
        // others.
        try {
          CheckReadable(file, text);
          if (file.ends_with(".xml")) CheckXml(file, text, steps, bundle);
        } catch (const ContentError& mistake) { bundle.ComplainOfCause(mistake.file, mistake.line, mistake.sentence); }
      }
}
