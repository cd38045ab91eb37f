/*
 * Turns UTF-8 text with tags into letters that refer to a list of styles by number. Read walks the
 * text; at a '<', ReadTag tries pictures, amounts and then opening or closing tags, and what none
 * accepts goes on as plain text. An accepted tag leaves one entry for each of its UTF-16 units, so
 * places in the list match places in the text. The functions that return strings build on
 * ReadMarkup.
 */
#include "platform/text/markup.h"

#include <algorithm>
#include <cctype>
#include <optional>

#include "base/text.h"
#include "platform/text/amounts.h"
#include "platform/text/readable.h"

static constexpr char32_t picturePlace = 0xFFFC;

static bool TakesNoPlace(char32_t code) { return (code < 32 && code != '\n' && code != '\t') || code == 127; }

// Names match only in lower case and without '#'. They are replaced by their digits, which then
// pass the same test as written ones.
static std::optional<Color> ReadColor(std::string_view text) {
  struct Named {
    std::string_view name, color;
  };
  static constexpr Named names[] = {{"aqua", "00ffff"}, {"black", "000000"}, {"blue", "0000ff"}, {"brown", "a52a2a"},
      {"cyan", "00ffff"}, {"darkblue", "0000a0"}, {"fuchsia", "ff00ff"}, {"green", "008000"}, {"grey", "808080"},
      {"gray", "808080"}, {"lightblue", "add8e6"}, {"lime", "00ff00"}, {"magenta", "ff00ff"}, {"maroon", "800000"},
      {"navy", "000080"}, {"olive", "808000"}, {"orange", "ffa500"}, {"purple", "800080"}, {"red", "ff0000"},
      {"silver", "c0c0c0"}, {"teal", "008080"}, {"white", "ffffff"}, {"yellow", "ffff00"}};
  for (const Named& named : names)
    if (named.name == text) text = named.color;
  if (text.starts_with('#')) text.remove_prefix(1);
  // The lambda takes `uint8_t` because isxdigit is undefined for negative values, which non-ASCII
  // bytes may have as `char`.
  if ((text.size() != 6 && text.size() != 8) || !std::ranges::all_of(text, [](uint8_t c) { return std::isxdigit(c); }))
    return {};
  Color color;
  Parse(text, color);
  return color;
}

// Gives 0 to 500, where 0 counts as not set: "-3" gives 0 and "9000" gives 500.
static float ReadLength(std::string_view text) {
  double value = ParseDouble(text);
  return value > 0 ? float(std::min(value, 500.0)) : 0;  // the test also excludes "nan"
}

namespace {
class MarkupReader {
 public:
  MarkupReader(std::string_view text, MarkedText& out) : text_(text), out_(out) {}

  void Read(bool rich) {
    for (size_t at = 0; at < text_.size();) {
      if (rich && text_[at] == '<' && ReadTag(at)) continue;
      // Characters of four bytes take two UTF-16 units, so they get a second entry without a
      // glyph.
      bool large = uint8_t(text_[at]) >= 0xF0;
      char32_t code = NextCharacter(text_, at);
      Add(TakesNoPlace(code) ? 0 : code);
      if (large) Add(0);
    }
  }

 private:
  struct Open {
    std::string_view name;
    LetterStyle change;  // only what this tag sets
  };

  void Add(char32_t code) { out_.letters.push_back({.code = code, .style = style_}); }

  // Reads a tag, applies it, and adds its letters without a glyph. Returns false if it is normal text.
  bool ReadTag(size_t& at) {
    // A lone '<' takes the '>' of a later tag. That stretch is unknown as a tag, so only the '<'
    // becomes text and the later tag is still read on its own. For this, `at` must stay unchanged
    // when the result is false.
    size_t end = text_.find('>', at);
    if (end == text_.npos) return false;
    std::string_view tag = text_.substr(at + 1, end - at - 1);
    size_t first = out_.letters.size(), places = size_t(CharCount(tag)) + 2;
    if (tag.starts_with("quad ")) {
      int around = style_;
      AddStyle(ReadPicture(tag.substr(5)));
      Add(picturePlace);
      style_ = around;
    } else if (!amounts_.Read(tag, style_, places) &&
        !(tag.starts_with('/') ? CloseTag(tag.substr(1)) : OpenTag(tag))) {
      return false;
    }
    // Brings the tag to exactly `places` entries, whatever the branch above added; the picture of
    // a quad is the first of them.
    out_.letters.resize(first + places, Letter{.style = style_});
    at = end + 1;
    return true;
  }

  bool OpenTag(std::string_view tag) {
    size_t equals = tag.find('=');
    std::string_view name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    LetterStyle change;
    if (name == "color") {
      if (std::optional<Color> color = ReadColor(value)) {
        change.colored = true;
        change.color = OnPaper(*color);
        change.light = OnCloth(*color);
      }
    } else if (name == "size") {
      change.size = ReadLength(value);
    }
    change.bold = tag == "b";
    change.italic = tag == "i";
    // Nothing has changed up to here, so a tag with an unusable value, such as a size of 0, can
    // still be shown as text. A material tag is kept open only so that its closing tag is
    // recognised.
    if (!change.colored && change.size == 0 && !change.bold && !change.italic && name != "material") return false;
    open_.push_back({name, change});
    AddStyle(Changed(out_.styles[size_t(style_)], change));
    return true;
  }

  bool CloseTag(std::string_view name) {
    auto opened = std::find_if(open_.rbegin(), open_.rend(), [&](const Open& open) { return open.name == name; });
    if (opened == open_.rend()) return false;
    // The base of a reverse iterator is one past its element. Tags may close out of order: closing
    // b while a later i is open keeps the italics.
    open_.erase(opened.base() - 1);
    // A change can't be undone by itself: with size 20 inside size 40, closing the inner tag must
    // bring back 40.
    LetterStyle style;  // built again from the tags that are still open
    for (const Open& open : open_) style = Changed(style, open.change);
    AddStyle(style);
    return true;
  }

  static LetterStyle Changed(LetterStyle style, const LetterStyle& change) {
    style.bold |= change.bold;
    style.italic |= change.italic;
    if (change.size > 0) style.size = change.size;
    if (change.colored) {
      style.colored = true;
      style.color = change.color;
      style.light = change.light;
    }
    return style;
  }
  void AddStyle(const LetterStyle& style) {
    style_ = int(out_.styles.size());
    out_.styles.push_back(style);
  }

  // Starts from a new style, so a picture takes nothing from the tags around it. Without a size it
  // keeps 0 and gets that of the text.
  static LetterStyle ReadPicture(std::string_view values) {
    if (values.ends_with('/')) values.remove_suffix(1);
    LetterStyle style{.picture = true, .cell = {0, 0, 1, 1}};
    for (std::string_view entry : Split(values, ' ')) {
      size_t equals = entry.find('=');
      if (equals == entry.npos) continue;
      std::string_view name = entry.substr(0, equals);
      float value = ReadLength(entry.substr(equals + 1));
      if (name == "size") style.size = value;
      if (name == "x") style.cell.x = value;
      if (name == "y") style.cell.y = value;
      if (name == "width") style.cell.width = value;
      if (name == "height") style.cell.height = value;
    }
    return style;
  }

  std::string_view text_;
  MarkedText& out_;
  std::vector<Open> open_;
  Amounts amounts_{out_.letters};
  int style_ = 0;
};
}  // namespace

void ReadMarkup(std::string_view text, bool rich, MarkedText& marked) {
  marked.letters.clear();
  marked.letters.reserve(text.size());
  marked.styles.assign(1, {});
  MarkupReader(text, marked).Read(rich);
}

std::string WithoutMarkup(std::string_view text) {
  if (text.find('<') == text.npos) return std::string(text);
  MarkedText marked;
  ReadMarkup(text, true, marked);
  std::string letters;
  for (const Letter& letter : marked.letters)
    if (letter.code && letter.code != picturePlace) AddCharacter(letters, letter.code);
  return letters;
}

// "9 coins" and "10 coins" both become "# coins". Digits never occur inside longer UTF-8
// characters, so single bytes can be tested.
std::string WithoutNumbers(std::string_view text) {
  std::string words;
  for (char letter : WithoutMarkup(text)) {
    const bool isDigit = letter >= '0' && letter <= '9';
    if (!isDigit) words += letter;
    else if (!words.ends_with('#')) words += '#';
  }
  return words;
}
