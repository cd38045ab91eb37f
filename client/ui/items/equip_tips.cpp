#include "ui/items/equip_tips.h"

#include "base/join.h"
#include "core/ask.h"
#include "core/config/document.h"
#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/things_in.h"
#include "records/equipment.h"
#include "tables/companion_gear.h"
#include "tables/equipment.h"
#include "tables/forge.h"
#include "tables/formula_parser.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "tables/wing_making.h"
#include "things/equip_check.h"
#include "things/worn_things.h"
#include "ui/text/time_left.h"
#include "ui/widgets/shortcuts.h"

REGISTER(EquipTips);

using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

namespace {
constexpr int vipGroove = 3, anybody = 99;
enum Shade { good = 1, bad, quiet };  // of the keys "words_color_1" ...

std::string Tinted(std::string_view color, const std::string& text) {
  return Format("<color={0}>{1}</color>", {std::string(color), text});
}
std::string Tinted(Shade shade, const std::string& text) {
  return Tinted(GetLanguage("words_color_" + std::to_string(shade)), text);
}
std::string OfQuality(int quality, const std::string& text) {
  return Tinted(GetLanguage("color_" + std::to_string(std::max(1, quality))), text);
}
std::string Bonus(int64_t packed, std::string_view format = "{0}+{1}") {
  return packed > 0 ? GameItemUtil::GetPropertyFullFormat(packed, format, 1).value_or("") : "";
}

// Of another player's things all values are texts.
int64_t Number(const Variant& value) {
  return value.type() == VariantType::STRING ? ParseLong(value.GetString()) : value.GetInt64();
}
int64_t Prop(const Ref<NetObject>& object, const std::string& name) { return Number(object->GetProp(name)); }

class Description {
 public:
  Description(const EquipShown& shown, Row<EquipMainCfg> row)
      : its(shown),
        row(row),
        place(GameItemUtil::GetIDforEquipType(row->EquipType)),
        suitLevel(int(Prop(shown.piece, "SuitLevel"))) {}

  EquipTexts All() const {
    return {Name(), Strength(), Profession(), Needs(),
        row->PassiveSkillID > 0 ? GetLanguage("skill_description_" + std::to_string(row->PassiveSkillID)) : "",
        Basics(), WingRolls(), Grades(), Legend(), Gems(), Suit(), Washed(), Warehouse()};
  }

 private:
  std::string Name() const {
    const std::string name = GetLanguage("name_" + std::to_string(row->ID));
    return OfQuality(row->Color,
        suitLevel == 0 ? name
                       : GetLanguageThenFormat(suitLevel == 1 ? "PanelTextTools_53" : "PanelTextTools_54", {name}));
  }
  std::string Strength() const {
    if (!its.owner && !its.isWorn) return "";
    const int level = PartLevels::Find(its.owner ? its.owner : MainPlayer(), place)->level;
    return level < 1 ? "" : OfQuality(row->Color, level < row->MaxPartValue ? Format("+{0}", {level}) : "(MAX)");
  }
  std::string Profession() const {
    const bool isFor = (row->Prof == anybody || row->Prof == MainPlayer()->Get(prop::Prof)) &&
        MainPlayer()->Get(prop::TransferProfessionLevel) >= row->ProfRank;
    if (row->Prof == anybody && row->ProfRank == 0) return "";
    const std::string name = GetLanguage(
        "profession_" + (row->Prof == anybody ? "" : std::to_string(row->Prof) + "_") + std::to_string(row->ProfRank));
    return isFor ? name : Tinted(bad, name);
  }
  std::string Needs() const {
    std::vector<std::string> lines;
    for (int need : {row->NeedProp0, row->NeedProp1}) {
      if (need < 1) continue;
      const std::string text = GetLanguage("PanelTextTools_48") + Bonus(need, "{0}  {1}");
      const int missing = EquipCheck::Missing(need);
      lines.push_back(missing < 1 ? text : Tinted(bad, text + GetLanguageThenFormat("PanelTextTools_45", {missing})));
    }
    return Joined(lines, "\n");
  }

  // What the piece gives, and beside it what its place adds.
  std::string Basics() const {
    std::vector<std::string> lines;
    const int64_t own[] = {row->AddProp0, row->AddProp1, row->AddProp2};
    for (int i = 0; i < 3; ++i) {
      if (own[i] <= 0) continue;
      const int64_t more = Prop(its.piece, "AddProp" + std::to_string(6 + i));
      const std::string added = i == 0 && IsOfBeast() ? BeastBonus() : more < 1 ? "" : GameItemUtil::GetProStr(more);
      lines.push_back(Bonus(own[i], "{0}: {1}") +
          (added.empty() ? "" : " " + Tinted(good, GetLanguageThenFormat("PanelTextTools_46", {added}))));
    }
    return Joined(lines, "\n");
  }

  bool IsOfBeast() const { return ValueOf<BeastEquipType>(row->EquipType).has_value(); }
  std::string BeastBonus() const {  // grows with the piece's own level
    auto slot = ConfigManager::Get<BeastEquipPropCfgLoader>()->GetConfig(int(*ValueOf<BeastEquipType>(row->EquipType)));
    constexpr const char* level = "GodBeastEquipmentLevel";
    return slot ? std::to_string(
                      int(FormulaParserManager::CalcFormula({{level, float(Prop(its.piece, level))}}, slot->AddProp)))
                : "";
  }

  std::string WingRolls() const {
    std::vector<std::string> lines;
    auto luck =
        row->EquipType == "Wing" ? ConfigManager::Get<WingRandomPropCfgLoader>()->GetConfig(row->RandomProp) : nullptr;
    using namespace GameItemUtil;
    auto amount = [](int64_t packed) {
      return GetPropValueContent(GetPropertyType(packed), GetPropertyValue(packed), 1);
    };
    auto between = [&](int64_t least, int64_t most) {
      return Tinted(quiet, Format("({0}-{1})", {amount(least), amount(most)}));
    };
    if (luck && its.mode == Only_ID)
      for (auto [least, most] : luck->Ranges())
        lines.push_back(GetPropertyLanguage(least).value_or("") + ": " + between(least, most));
    std::vector<std::pair<int, int>> rolls;
    if (its.mode == Both) {
      for (auto& line : Rows())
        if (line.record == WingLuck::Record) rolls.emplace_back(line.quality, int(line.packed));
    } else
      for (const WingLuck& roll : WingLuck::Of(its.piece)) rolls.emplace_back(roll.property, roll.value);
    for (auto [property, value] : luck ? rolls : std::vector<std::pair<int, int>>()) {
      std::string line =
          GetPropertyLanguageByType(property).value_or("") + ": " + GetPropValueContent(property, value, 1);
      for (auto [least, most] : luck->Ranges())
        if (GetPropertyType(least) == property && GetPropertyType(most) == property) line += " " + between(least, most);
      lines.push_back(line);
    }
    return Joined(lines, "\n");
  }

  std::string GradeLines(int64_t own, int64_t whole) const {
    constexpr const char* stays = "\u00a0";  // a narrow card breaks the line between the two
    return GetLanguage("Tips_7") + stays + std::to_string(own) + "    " + GetLanguage("Tips_8") + stays +
        std::to_string(whole);
  }
  std::string Grades() const {
    std::vector<std::string> lines;
    if (its.mode == Only_Net) lines.push_back(GradeLines(Prop(its.piece, "Grade"), Prop(its.piece, "FightPower")));
    int64_t grade = 0;
    for (auto& line : Rows())
      if (line.record.empty()) grade = line.grade;
    if (grade > 0) lines.push_back(GradeLines(grade, grade));
    return Joined(lines, "\n");
  }

  struct XmlRow {
    std::string record;
    int quality = 0;
    int64_t packed = 0, grade = 0;
  };  // of wings: property, amount
  std::vector<XmlRow> Rows() const {
    std::vector<XmlRow> rows;
    if (its.mode != Both || its.xml.empty()) return rows;
    pugi::xml_document document;
    if (!document.load_string(its.xml.c_str())) return rows;
    for (pugi::xml_node node : document.child("Table").children("Row")) {
      if (node.attribute("ID").as_int() != 1) {
        rows.push_back({"", 0, 0, node.attribute("Grade").as_int(1)});
        continue;
      }
      const std::string value = node.attribute("Value").as_string();
      const auto parts = Split(value, ',');
      if (parts.size() == 2 && ParseInt(parts[0]) > 0 && ParseLong(parts[1]) > 0)
        rows.push_back({node.attribute("Rec").as_string(), ParseInt(parts[0]), ParseLong(parts[1]), 0});
    }
    return rows;
  }
  std::string Legend() const {
    std::vector<std::string> lines;
    auto add = [&](int quality, int64_t packed) {
      if (quality > 0) lines.push_back(OfQuality(quality, Bonus(packed)));
    };
    if (its.mode == Only_ID) return Chances();
    if (its.mode == Both) {
      const auto rows = Rows();
      for (auto line = rows.rbegin(); line != rows.rend(); ++line)
        if (line->record == PieceLuck::Record) add(line->quality, line->packed);
    } else
      for (int i = PieceLuck::Of(its.piece).Count() - 1; i >= 0; --i) {
        const PieceLuck luck = PieceLuck::Of(its.piece)[i];
        add(luck.quality, luck.property);
      }
    return Joined(lines, "\n");
  }
  // What a new piece of the kind has by luck: certain where there is nothing else to come.
  std::string Chances() const {
    const std::pair<int, int> counts[] = {
        {row->RedProp, 5}, {row->OrangeProp, 4}, {row->VioletProp, 3}, {row->BlueProp, 2}};
    const int total = row->BlueProp + row->VioletProp + row->OrangeProp + row->RedProp;
    if (total < 1) return "";
    std::vector<std::string> lines{Tinted(quiet, GetLanguageThenFormat("PanelTextTools_107", {total}))};
    for (auto [count, quality] : counts) {
      const auto rolls = ConfigManager::Get<RandomCfgLoader>()->GetConfig(row->RandomID, quality);
      for (size_t i = 0; i < std::min(rolls.size(), size_t(std::max(0, count))); ++i)
        lines.push_back(OfQuality(quality,
            GetLanguage(int(rolls.size()) == count ? "PanelTextTools_233" : "PanelTextTools_108") +
                Bonus(rolls[i].RandomPorp0)));
    }
    return Joined(lines, "\n");
  }

  std::string Gems() const {
    const bool isHeld = its.isWorn && row->EquipType == "Weapon";
    Ref<NetView> box = isHeld ? NetObjectManager::GetView(VIEW_ID_WEAPON_BOX) : nullptr;
    int open = row->GemGroove;
    if (box)
      box->EnumerateOcuppied([&](int, const Ref<NetObject>& weapon) {
        open = std::max(open, weapon->Get(prop::GemGroove));
        return true;
      });
    const Ref<NetObject> source = box ? Ref<NetObject>(box) : its.piece;
    std::vector<std::string> lines;
    const bool isForVips = row->VIPGemLevel > 0,  // the last place
        isVip = isForVips && MainPlayer()->Get(prop::VIPLevel) >= row->VIPGemLevel;
    int free = 0;
    bool waits = false;
    for (int groove = 0; groove <= vipGroove; ++groove) {
      if (groove >= open && groove != vipGroove) continue;
      auto gem = GameItemUtil::GetItemMainCfg(int(Prop(source, "Jewel" + std::to_string(groove))));
      if (!gem) {
        free += groove < open || isVip;
        waits = groove >= open && isForVips && !isVip;
        continue;
      }
      std::string text = GetLanguage("name_" + std::to_string(gem->ID)) + ": ";
      for (int64_t packed : {gem->AddProp0, gem->AddProp1, gem->AddProp2})
        if (packed > 0) text += Bonus(packed) + " ";
      lines.push_back(OfQuality(gem->Color, text));
    }
    if (free > 0) lines.push_back(Tinted(quiet, GetLanguageThenFormat("Tips_11", {free})));
    if (waits) lines.push_back(Tinted(quiet, GetLanguageThenFormat("gem_place_of_vips", {row->VIPGemLevel})));
    return Joined(lines, "\n");
  }

  int WornOfSuit() const {
    int count = 0;
    if (its.owner)  // the screen on which he is looked at knows what else he wears
      return AskPanel<int>("CheckPlayersPanel", "WornOfSuit", {row->SuitID, suitLevel});
    for (auto& thing : ThingsIn(VIEW_ID_EQUIP)) {
      auto other = FindPiece(thing->ConfigID());
      count += other && other->SuitID == row->SuitID && thing->Get(prop::SuitLevel) == suitLevel;
    }
    return count;
  }
  std::string Suit() const {
    auto bonuses = row->SuitID > 0 && suitLevel > 0 && (its.ofSuit || its.mode == Only_Net)
        ? ConfigManager::Get<EquipSuitCfgLoader>()->GetConfig(row->SuitID, suitLevel)
        : nullptr;
    if (!bonuses) return "";
    const int worn = WornOfSuit(), whole = bonuses->back().SuitCount;
    const std::string title = GetLanguageThenFormat(suitLevel == 1 ? "PanelTextTools_53" : "PanelTextTools_54",
        {GetLanguage("suit_" + std::to_string(row->SuitID))});
    std::vector<std::string> lines{Format("{0}  ({1}/{2})", {title, std::min(worn, whole), whole})};
    for (const EquipSuit& bonus : *bonuses) {
      std::string text = GetLanguageThenFormat("stringui_51", {bonus.SuitCount}) + ":";
      const auto props = bonus.Props();
      for (size_t i = 0; i < props.size() && int(i) < bonus.SuitPropCount; ++i) text += " " + Bonus(props[i]);
      lines.push_back(Tinted(worn < bonus.SuitCount ? quiet : good, text));
    }
    return Joined(lines, "\n");
  }

  std::string Washed() const {
    auto costs = row->EquipType == "Wing"
        ? nullptr
        : ConfigManager::Get<ShopisticaCfgLoader>()->GetResetEquip(place, row->WeaponType);
    if (!costs) return "";
    std::vector<std::string> lines;
    for (int line = 0; line < std::min(4, WashedLines::Of(its.piece).Count()); ++line) {
      const int property = WashedLines::Of(its.piece)[line].property, value = WashedLines::Of(its.piece)[line].value;
      auto best = ConfigManager::Get<RestEquipPropCfgLoader>()->GetMaxValue(costs->front().Rprop, property);
      if (property == 0) continue;
      const std::string amount =
          best && best->IsPercent == 1 ? Format("+{0:f1}%", {double(value) / 100}) : Format("+{0}", {value});
      lines.push_back(GameItemUtil::GetPropertyLanguageByType(property).value_or("") + amount);
    }
    return Joined(lines, "\n");
  }
  std::string Warehouse() const {
    if (its.warehouseScore < 0) return "";
    return GetLanguageThenFormat(
        "tips_warehouse", {Tinted(its.warehouseScore < row->Gral ? "#FF0000" : "#00FF00", std::to_string(row->Gral))});
  }

  const EquipShown& its;
  const Row<EquipMainCfg> row;
  const int place, suitLevel;
};
}  // namespace

EquipTexts DescribeEquip(const EquipShown& shown) {
  auto row = shown.piece ? FindPiece(shown.piece->ConfigID()) : nullptr;
  return row ? Description(shown, row).All() : EquipTexts();
}

void EquipTips::InitEquip(const EquipShown& shown) {
  const EquipTexts texts = DescribeEquip(shown);
  const std::pair<const char*, const std::string*> lines[] = {{"equipname", &texts.name}, {"strength", &texts.strength},
      {"prof", &texts.prof}, {"needs", &texts.needs}, {"basics", &texts.basics}, {"rolls", &texts.rolls},
      {"passive", &texts.passive}, {"grades", &texts.grades}, {"legend", &texts.legend}, {"gems", &texts.gems},
      {"suit", &texts.suit}, {"washed", &texts.washed}, {"warehouse", &texts.warehouse}};
  for (auto [name, text] : lines) {
    Ref<Node> line = node->FindBelow(name);
    if (!line) continue;
    SetText(line, *text);
    SetActive(line, !text->empty());
    if (Ref<Node> title = node->FindBelow(std::string(name) + "Title")) SetActive(title, !text->empty());
  }
  if (Ref<Node> time = node->FindBelow("stays")) {
    const int64_t end = shown.mode == Only_Net ? Number(shown.piece->GetProp(prop::EnableTime)) : 0;
    SetActive(time, end > 0);
    if (end > 0) ShowTimeLeft(time, end, {.form = TimeForm::UnitsAbove0, .over = "text_wing_timeout"});
  }
}
