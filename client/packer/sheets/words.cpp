/*
 * Turns a name into a text for players in steps, from the most exact to the least: the look's word
 * for all parts together, its word for the parts that tell something, then each of those parts by
 * itself. PartsOf supplies the parts in lower case and without digits, and has CutEnds split off
 * the endings that no capital marks.
 */
#include "packer/sheets/words.h"

#include <algorithm>

#include "base/join.h"
#include "base/text.h"
#include "packer/sheets/look.h"

namespace {
// These words only tell the kind of widget, so they are left out.
constexpr std::string_view kindWords =
    "m,ui,btn,btns,button,txt,text,label,lable,lbl,img,image,icon,photo,pic,panel,obj,object,go,tra,trans,transform,"
    "node,parent,root,"
    "slider,toggle,input,on,do,click,event,handler,cell,view,scroll,scrollview,lvsv,lhsv,loop,vertical,horizontal,tab,"
    "tabs,value,values,val,show,"
    "hint,group,content";

// Some names have no capitals, such as "loginbtn". These endings are split off.
constexpr std::string_view ends[] = {"button", "btn", "label", "txt", "text", "name", "panel", "img", "image", "icon",
    "view", "value", "level", "num", "lvsv"};
// These end like one of the endings above but are single words: without this list, "context" would
// become "con" and "text".
constexpr std::string_view wholes =
    "context,nickname,surname,filename,rename,preview,overview,review,interview,username";

// Splits at most one ending off a part, the first in the list that fits, and only if three letters
// or more stay in front of it: "loginbtn" gives "login" and "btn", but "hicon" stays whole.
void CutEnds(std::vector<std::string>& parts) {
  for (size_t i = 0; i < parts.size(); ++i)
    for (std::string_view end : ends)
      if (parts[i].size() >= end.size() + 3 && parts[i].ends_with(end) && !IsAny(parts[i], wholes)) {
        parts.insert(parts.begin() + int(i) + 1, std::string(end));
        parts[i].resize(parts[i].size() - end.size());
        break;
      }
}
}  // namespace

bool IsAny(std::string_view word, std::string_view list) {
  for (std::string_view each : Split(list, ','))
    if (each == word) return true;
  return false;
}

std::vector<std::string> PartsOf(std::string_view name) {
  std::vector<std::string> parts(1);
  for (size_t i = 0; i < name.size(); ++i) {
    const char c = name[i];
    const bool upper = c >= 'A' && c <= 'Z', lowerBefore = i > 0 && name[i - 1] >= 'a' && name[i - 1] <= 'z';
    // A capital begins a word after a small letter or before one, so "HPBar" gives "hp" and "bar"
    // instead of single letters.
    const bool wordBegins =
        upper && i > 0 && (lowerBefore || (i + 1 < name.size() && name[i + 1] >= 'a' && name[i + 1] <= 'z'));
    if (wordBegins || c == '_' || c == ' ' || c == '/' || (c >= '0' && c <= '9')) parts.emplace_back();
    if ((c >= 'a' && c <= 'z') || upper || uint8_t(c) >= 128) parts.back() += upper ? char(c + 'a' - 'A') : c;
  }
  std::erase(parts, "");
  CutEnds(parts);
  return parts;
}

std::string WordsOf(std::string_view name, const Look& look) {
  std::vector<std::string> parts = PartsOf(name), telling = parts;
  if (const std::string* known = look.FindWord(Joined(parts, "_"))) return *known;
  std::erase_if(telling, [](auto& part) { return IsAny(part, kindWords); });
  // If all parts are kind words, one is kept so that the text isn't empty: "m_btn" gives "Btn".
  if (telling.empty() && !parts.empty()) telling = {parts[0] == "m" && parts.size() > 1 ? parts[1] : parts[0]};
  if (const std::string* known = look.FindWord(Joined(telling, "_"))) return *known;
  // A defined word may land in the middle of the text, so it loses its capital here. The first
  // letter of the whole gets one at the end.
  for (auto& part : telling)
    if (const std::string* known = look.FindWord(part)) part = LowerCase(*known);
  std::string words = Joined(telling, " ");
  if (!words.empty() && words[0] >= 'a' && words[0] <= 'z') words[0] += 'A' - 'a';
  return words;
}
