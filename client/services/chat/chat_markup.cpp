/*
 * Turns raw chat texts into rich text with links. A player's message goes through Clean, which
 * strips markup except plain colours and a few permitted links, and then through FormatSpecial,
 * which replaces tokens by links. The order matters: Clean would reduce the item and place links
 * made by FormatSpecial to bare words. Server messages take another path, through SystemText,
 * which looks up a text by key and fills in its arguments.
 */
#include "services/chat/chat_markup.h"

#include <cmath>
#include <regex>

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "tables/equipment.h"
#include "tables/items.h"
#include "tables/runes.h"
#include "tables/souls.h"
#include "ui/text/ugui_rich_text.h"
#include "ui/widgets/shortcuts.h"

static constexpr const char* chatItemFormat = "<href color={0} content=3,{1}><color={2}>{3}</color></href>";
static constexpr const char* positionFormat =
    "<href color=7FFF00FF content=10,{0}_{1}_{2}><color=#7FFF00>{3}</color></href>";
using ChatMarkup::yen;

static std::string ColorOf(int quality) {
  return GameItemUtil::GetLanguage("color_" + std::to_string(std::max(quality, 1)));
}

// ---- cleaning the texts of others

// True for links that the game itself writes into this channel: to join a team, or to help a guild member's escort.
static bool MayLink(int channel, int kind) {
  constexpr int team = 4, escort = 15, guildChannel = 6, worldChannel = 7, recruiting = 8;
  return (kind == escort && channel == guildChannel) ||
      (kind == team && (channel == guildChannel || channel == worldChannel || channel == recruiting));
}

std::string ChatMarkup::Clean(std::string_view text, int channel) {
  constexpr int longest = 400;
  std::string line = SubText(text, 0, longest);
  // The cast is needed where char is signed: the bytes of a multi-byte UTF-8 character would be
  // negative there, count as less than a space, and be overwritten.
  for (char& letter : line)
    if (static_cast<unsigned char>(letter) < ' ') letter = ' ';

  // This part has no capturing group, so that in `allowed` group 1 stays the kind of link and
  // group 2 its words. A bare coloured text leaves group 1 unmatched.
  static const std::string coloured = "<color=#?[0-9A-Za-z]{1,8}>[^<>]*</color>";
  static const std::string words = "([^<>]*(?:" + coloured + "[^<>]*)*)";
  static const std::regex allowed(
      "<href color=[0-9A-Fa-f]{8} content=([0-9]{1,2}),[0-9;-]{1,40}>" + words + "</href>|" + coloured);
  std::string clean;
  std::smatch found;
  for (; std::regex_search(line, found, allowed); line = found.suffix()) {
    // A link of kind 15 stays whole in channel 6, but in channel 7 just its words remain, without
    // colours. What lies between the matches goes through PlainText, and so does the rest after
    // the last one.
    const bool stays = !found[1].matched || MayLink(channel, ParseInt(found[1].str()));
    clean += PlainText(found.prefix().str()) + (stays ? found[0].str() : PlainText(found[2].str()));
  }
  return clean + PlainText(line);
}

// The name goes into the link's content as well as into the visible text, so both are stripped of
// markup.
std::string ChatMarkup::Speaker(const std::string& name) {
  return Format(
      UGUIRichText::hrefpix, {"7FFF00FF", "1," + PlainText(name), "<color=#7FFF00>" + PlainText(name) + ":</color>"});
}

std::string ChatMarkup::SpeakerAlone(const std::string& name) {
  return Format(UGUIRichText::hrefpix, {"7FFF00FF", PlainText(name), "<color=#7FFF00>" + PlainText(name) + "</color>"});
}

// ---- item and place tokens

static std::string ItemLink(int item) {
  const std::string color = ColorOf(ParseInt(NetworkManager::World()->GetDefaultProperty(item, "Color").ToString()));
  // The link wants eight digits without the "#", the colour tag wants the text as it is: "#FF8800"
  // gives "FF8800FF" and "#FF8800". Without a colour, both become white.
  return Format(chatItemFormat,
      {(color.empty() ? "FFFFFF" : color.substr(1)) + "FF", item, color.empty() ? "white" : color,
          GameItemUtil::GetLanguage("name_" + std::to_string(item))});
}

using Fields = std::vector<std::string_view>;
static bool IsThing(const Fields& token) { return token.size() == 2 && token[0] == "cit"; }
static bool IsPlace(const Fields& token) {
  if (token.size() != 6 || token[0] != "psi") return false;
  // LinkFor copies these three fields into the link as written, so they must be finite numbers.
  // The two before them go through ParseInt instead.
  return std::all_of(token.begin() + 3, token.end(), [](auto field) {
    auto number = ToNumber<double>(field);
    return number && std::isfinite(*number);
  });
}

static std::string LinkFor(std::string_view token) {  // "" if the token is unknown
  const Fields fields = Split(token, '_');
  if (IsThing(fields)) return ItemLink(ParseInt(fields[1]));
  if (!IsPlace(fields)) return "";
  const std::string x(fields[3]), y(fields[4]), z(fields[5]);
  // "psi_1001_1_12.00_0.00_40.00" gives the content "10,1001_1_12.00_0.00_40.00" and shows the
  // map's name with "(12.00,40.00)"; the height is left out.
  return Format(positionFormat,
      {ParseInt(fields[1]), ParseInt(fields[2]), x + "_" + y + "_" + z,
          GameItemUtil::GetLanguage(Format("minmap_name_{0}", {ParseInt(fields[1])})) + "(" + x + "," + z + ")"});
}

std::string ChatMarkup::FormatSpecial(std::string_view content) {
  std::string text;
  for (size_t at = 0; at < content.size();) {
    const size_t first = content.find(yen, at),
                 end = first == content.npos ? content.npos : content.find(yen, first + yen.size());
    // A ¥ without a partner is ordinary text, so the rest is appended unchanged.
    if (end == content.npos) return text.append(content.substr(at));
    const std::string link = LinkFor(content.substr(first + yen.size(), end - first - yen.size()));
    text += content.substr(at, first - at);
    // An unknown token is kept together with both of its ¥.
    text += link.empty() ? content.substr(first, end + yen.size() - first) : std::string_view(link);
    at = end + yen.size();
  }
  return text;
}

// Underscores separate the fields, so those in the text become spaces. The address comes last and
// may contain some: "go_now", 5 and "a_b" give "pvif_go now_5_a_b", which FormatSpecialChatdata
// takes apart again.
std::string ChatMarkup::Voice(std::string_view text, int seconds, std::string_view address) {
  return Format("pvif_{0}_{1}_{2}", {ReplaceAll(std::string(text), "_", " "), seconds, address});
}

// ---- messages of the server

// Sets the item's quality if the table has it. Later tables override earlier ones.
template <class Table>
static void ReadQuality(int thing, int& quality) {
  if (auto row = ConfigManager::Get<Table>()->GetConfig(thing)) quality = row->Color;
}

// An argument can be an item's ID, the key of a text, or plain words, and is tried in this order.
// "20210001" is looked up as "name_20210001" first; if no text is found at all, the value itself
// is shown.
static std::string SystemArgument(const std::string& value) {
  int quality = 0;
  if (auto id = ToNumber<int>(value)) {
    ReadQuality<ItemMainCfgLoader>(*id, quality);
    ReadQuality<EquipMainCfgLoader>(*id, quality);
    ReadQuality<SoulMainCfgLoader>(*id, quality);
    ReadQuality<RuneMainCfgLoader>(*id, quality);
  }
  std::string text = GameItemUtil::GetLanguage("name_" + value);
  if (text.empty()) text = GameItemUtil::GetLanguage(value);
  if (text.empty()) text = value;
  // The check matters because ColorOf raises 0 to 1, which would colour plain words too.
  const std::string color = quality > 0 ? ColorOf(quality) : "";
  return color.empty() ? text : "<color=" + color + ">" + text + "</color>";
}
std::string ChatMarkup::SystemText(const std::string& key, const std::vector<std::string>& args) {
  std::vector<Variant> values;
  for (auto& value : args) values.push_back(SystemArgument(value));
  return GameItemUtil::FormatStringByLanguage(GameItemUtil::GetLanguage(key), values);
}
