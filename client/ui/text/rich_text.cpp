#include "ui/text/rich_text.h"

#include "base/text.h"

REGISTER(RichText);

namespace {
struct Span {
  size_t first, end;     // the whole span, with its tags
  std::string_view name;  // the name of an anchor; empty for an underline
  std::string_view content;
};
}  // namespace

// Returns the first span from `from` on: an opening tag with the nearest closing tag.
static std::optional<Span> FindSpan(std::string_view text, size_t from, bool acrossLines) {
  bool ends[] = {true, true};  // whether there may be more </u> and </a>
  for (size_t at = text.find('<', from); at != text.npos; at = text.find('<', at + 1)) {
    std::string_view rest = text.substr(at), close = "</u>", name;
    size_t content = 3;
    if (rest.starts_with("<a href=")) {
      size_t end = rest.find_first_of("> \t\r\n\f\v", 8);
      if (end == rest.npos || end == 8 || rest[end] != '>') continue;
      name = rest.substr(8, end - 8);
      content = end + 1;
      close = "</a>";
    } else if (!rest.starts_with("<u>")) {
      continue;
    }
    bool& more = ends[close == "</a>"];
    size_t end = more ? rest.find(close, content) : rest.npos;
    more = end != rest.npos;
    if (!more || (!acrossLines && rest.substr(content, end - content).find('\n') != rest.npos)) continue;
    return Span{at, at + end + close.size(), name, rest.substr(content, end - content)};
  }
  return std::nullopt;
}

// Text inside nested spans gets the marks of all of them.
void RichText::Append(std::string_view value, const RHref& outer, bool acrossLines, std::string& shown, int& letter) {
  auto add = [&](std::string_view part) {
    if (part.empty()) return;
    RHref link = outer;
    link.first = letter;
    link.end = letter += CharCount(part);
    shown += part;
    if (link.clickable || link.underlined) hrefList_.push_back(link);
  };
  size_t at = 0;
  while (std::optional<Span> span = FindSpan(value, at, acrossLines)) {
    add(value.substr(at, span->first - at));
    RHref inner = outer;
    if (span->name.empty()) inner.underlined = true;
    else {
      inner.clickable = true;
      inner.content = span->name;
    }
    Append(span->content, inner, false, shown, letter);
    at = span->end;
  }
  add(value.substr(at));
}

std::string RichText::Read(std::string_view source) {
  std::string shown;
  int letter = 0;
  RHref none{.color = "7FFF00FF", .clickable = false, .underlined = false};
  // If no span fits on one line, the text is shown as it is, tags included.
  bool anyInOneLine = FindSpan(source, 0, false).has_value();
  if (!anyInOneLine) return std::string(source);
  Append(source, none, true, shown, letter);
  return shown;
}

void RichText::OnCreate() {
  tight = true;
  marked.Add({this, &RichText::RefreshRelRect});
  RefreshRelRect();
}

void RichText::RefreshRelRect() {
  if (!relRect) return;
  relRect->SetWidth(std::min(PreferredWidth(), maxSize.x - offset.x) + offset.x);
  // Must follow SetWidth, because the text may be in relRect itself.
  relRect->SetHeight(PreferredHeight() - 2 + offset.y);
}
