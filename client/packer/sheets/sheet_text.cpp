/*
 * Reads indented text into a tree of SheetLine. Each source line is split into tokens, which are
 * then sorted into name, part, styles, caption and values by their form rather than their
 * position. A stack of open levels, one for each indent, decides to which list a line is added.
 * Whether parts, styles or values exist isn't checked here; only quotes and indents can fail, with
 * the number of the source line.
 */
#include "packer/sheets/sheet_text.h"

#include "base/text.h"
#include "packer/maker.h"

namespace {
struct Token {
  std::string text;
  size_t equals = std::string::npos;  // its position outside quotes
  bool quoted = false, isName = false;
};

// Splits a line into tokens. "a=\"b c\"" is one token, without its quotes.
class Tokens {
 public:
  Tokens(std::string_view text, const SheetLine& line) : text_(text), line_(line) {}

  std::vector<Token> Read() {
    std::vector<Token> tokens;
    ReadName(tokens);
    while (SkipSpaces()) {
      // "# " starts a note, but "#A83325" is a colour
      if (text_[at_] == '#' && (at_ + 1 == text_.size() || text_[at_ + 1] == ' ')) break;
      tokens.push_back(ReadToken());
    }
    return tokens;
  }

 private:
  bool SkipSpaces() {
    while (at_ < text_.size() && text_[at_] == ' ') ++at_;
    return at_ < text_.size();
  }

  // Reads a name. It can't contain quotes or "=", and ends with a colon and a space: "Fill Area: image".
  void ReadName(std::vector<Token>& tokens) {
    // A colon after a quote, "=" or "#" is no name's end, so the one in text "Price: 5" stays in
    // the caption.
    size_t end = text_.find_first_of("\"=#");
    size_t colon = text_.find(": ");
    if (colon == text_.npos && text_.ends_with(':')) colon = text_.size() - 1;
    if (colon == text_.npos || colon > end) return;
    tokens.push_back({.text = std::string(Trim(text_.substr(0, colon))), .isName = true});
    at_ = colon + 1;
  }

  Token ReadToken() {
    Token token;
    token.quoted = text_[at_] == '"';
    for (bool inside = false; at_ < text_.size(); ++at_) {
      char c = text_[at_];
      if (c == '"') {
        inside = !inside;
        // Checked at the opening quote, because the loop would otherwise take the rest of the line
        // as text.
        if (inside && text_.find('"', at_ + 1) == text_.npos) line_.Fail("the quotes do not end");
      } else if (c == '\\' && inside && at_ + 1 < text_.size()) {
        c = text_[++at_];
        token.text += c == 'n' ? '\n' : c;
      } else if (c == ' ' && !inside) {
        break;
      } else {
        // Only the first "=" counts, and its position is that in the text without quotes: a="b=c"
        // gives the text a=b=c with 1 here. A token that starts with a quote has none, so "x=1" in
        // quotes is a caption.
        if (c == '=' && !inside && !token.quoted && token.equals == std::string::npos) token.equals = token.text.size();
        token.text += c;
      }
    }
    return token;
  }

  std::string_view text_;
  const SheetLine& line_;
  size_t at_ = 0;
};

// Also adds to a line that is already filled, when the next one continues it. Its part is set by
// then, so further plain words become styles. Another caption replaces the first.
void Take(SheetLine& line, std::vector<Token> tokens) {
  for (Token& token : tokens) {
    if (token.isName) line.name = std::move(token.text);
    else if (token.quoted) line.caption = std::move(token.text);
    else if (token.equals != std::string::npos)
      line.values.push_back({token.text.substr(0, token.equals), token.text.substr(token.equals + 1)});
    else if (line.part.empty()) line.part = std::move(token.text);
    else line.words.push_back(std::move(token.text));
  }
}

// The indents rise strictly from the bottom of the stack to its top. Each entry above the first
// points to the `below` of the last line in the entry under it.
struct OpenLine {
  size_t indent;
  std::vector<SheetLine>* lines;
};
}  // namespace

const std::string* SheetLine::Find(std::string_view value) const {
  // If a name is given twice, this finds the first one.
  for (auto& each : values)
    if (each.name == value) return &each.text;
  return nullptr;
}

void SheetLine::Fail(const std::string& sentence) const { throw ContentError(file, number, sentence); }

std::vector<SheetLine> ReadSheetText(const std::string& file, std::string_view text) {
  std::vector<SheetLine> top;
  std::vector<OpenLine> open{{0, &top}};
  int number = 0;
  for (std::string_view source : Split(text, '\n')) {
    SheetLine line{.file = file, .number = ++number};
    while (source.ends_with('\r') || source.ends_with(' ')) source.remove_suffix(1);
    size_t indent = source.find_first_not_of(' ');
    if (indent == source.npos || source[indent] == '#') continue;
    if (source[indent] == '\t') line.Fail("lines are indented with spaces, not with tabs");

    std::vector<Token> tokens = Tokens(source.substr(indent), line).Read();
    // The indent of such a line doesn't matter: the top of the stack always ends with the line
    // read last.
    if (!tokens.empty() && tokens[0].equals != std::string::npos) {  // it continues the line before
      if (open.back().lines->empty()) line.Fail("these values belong to no line: put them below one");
      Take(open.back().lines->back(), std::move(tokens));
      continue;
    }
    if (indent > open.back().indent) {
      if (open.back().lines->empty()) line.Fail("the first line is indented");
      open.push_back({indent, &open.back().lines->back().below});
    }
    while (indent < open.back().indent) open.pop_back();
    // After indents of 0, 2 and 4, an indent of 2 closes one level and fits. An indent of 3 also
    // closes the level of 4, but then differs from 2 and fails.
    if (indent != open.back().indent) line.Fail("indent this like the line before it, or like one above that");
    Take(line, std::move(tokens));
    // This may move the lines of this level in memory. No entry points into them any more, because
    // the deeper levels were closed above.
    open.back().lines->push_back(std::move(line));
  }
  return top;
}
