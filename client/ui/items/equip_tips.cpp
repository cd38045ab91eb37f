/*
 * Turns a piece of equipment into display texts and writes them onto a card. DescribeEquip finds
 * the table row of the piece and lets a short-lived Description build an EquipTexts;
 * EquipTips::InitEquip then puts each text into the child node of a fixed name and hides the nodes
 * whose text is empty. The mode in EquipShown decides whether grade, random properties and gems
 * come from the object, from the XML or from the tables. InitEquip ends by hiding the buttons, so
 * InitBtnList has to be called after it.
 */
#include "ui/items/equip_tips.h"

#include <set>

#include "base/join.h"
#include "core/ask.h"
#include "core/config/document.h"
#include "core/texts/language.h"
#include "core/texts/numbers.h"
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
#include "platform/widgets/scroll_rect.h"
#include "ui/items/item_slot.h"
#include "ui/widgets/shortcuts.h"

REGISTER(EquipTips);

using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

namespace {
// Index of the last socket and also the upper bound of the loop in AddGems, so it must stay below
// the size of EquipTexts::gems, which is 4.
constexpr int vipGroove = 3;
enum Shade { good = 1, bad, quiet };  // numbers of the keys "words_color_1" ...

std::string Tinted(std::string_view color, const std::string& text) {
  return Format("<color={0}>{1}</color>", {std::string(color), text});
}
std::string Tinted(Shade shade, const std::string& text) {
  return Tinted(GetLanguage("words_color_" + std::to_string(shade)), text);
}
std::string OfQuality(int quality, const std::string& text) {
  return Tinted(GetLanguage("color_" + std::to_string(quality)), text);
}
// `packed` holds a property and its amount in one number. Zero or less means that there is no
// property and gives an empty text, which callers use to leave lines out.
std::string Bonus(int64_t packed, std::string_view format = "{0}+{1}") {
  return packed > 0 ? GameItemUtil::GetPropertyFullFormat(packed, format, 1).value_or("") : "";
}

// Returns a property as a number. Properties of another player's items are all texts.
int64_t Number(const Variant& value) {
  return value.type() == VariantType::STRING ? ParseLong(value.GetString()) : value.GetInt64();
}
int64_t Prop(const Ref<NetObject>& object, const std::string& name) { return Number(object->GetProp(name)); }

// Builds the texts for one piece. Each method reads the table row, the object or the XML afresh
// and returns a text or fills part of an EquipTexts; nothing is cached between them.
class Description {
 public:
  Description(const EquipShown& shown, Row<EquipMainCfg> row)
      : its_(shown),
        row_(row),
        position_(GameItemUtil::GetIDforEquipType(row->EquipType)),
        suitLevel_(int(Prop(shown.piece, "SuitLevel"))) {}

  // The initializers cover what needs one text each. The Add... methods run afterwards because
  // they fill several fields at once, and only under certain conditions.
  EquipTexts All() const {
    EquipTexts texts{.name = Name(),
        .kind = GetLanguage(row_->EquipType) +
            GetLanguageThenFormat("PanelTextTools_44", {GameItemUtil::NumberInWords(row_->Rank)}),
        .prof = Profession(),
        .strength = Strength(),
        .needs = {Need(row_->NeedProp0), Need(row_->NeedProp1), NeedLevel()},
        .passive =
            row_->PassiveSkillID > 0 ? GetLanguage("skill_description_" + std::to_string(row_->PassiveSkillID)) : "",
        .basics = row_->EquipType == "Wing" ? WingRolls() : Basics()};
    AddGrades(texts);
    AddLegend(texts);
    AddGems(texts);
    texts.suit = Suit();
    texts.washed = Washed();
    // Compares the player's points with the price: 50 points against a price of 80 give a red 80,
    // 80 points a green one.
    if (its_.warehouseScore >= 0) {
      const int64_t worth = Prop(its_.piece, "Gral");
      texts.warehouse = Tinted(its_.warehouseScore < worth ? "#FF0000" : "#00FF00", std::to_string(worth));
    }
    return texts;
  }

 private:
  std::string Name() const {
    // Suit level 0 leaves the bare name, 1 wraps it in one format and any other level in the
    // second. The quality colour goes around the result, so it covers the added words too.
    const std::string name = GetLanguage("name_" + std::to_string(row_->ID));
    return OfQuality(row_->Color,
        suitLevel_ == 0 ? name
                        : GetLanguageThenFormat(suitLevel_ == 1 ? "PanelTextTools_53" : "PanelTextTools_54", {name}));
  }
  std::string Strength() const {
    // The level belongs to the wearer's slot and not to the piece, so a piece that nobody wears
    // has none. With a MaxPartValue of 12, level 11 shows "+11" and level 12 shows "(MAX)".
    if (!its_.owner && !its_.isWorn) return "";
    const int level = PartLevels::Find(its_.owner ? its_.owner : MainPlayer(), position_)->level;
    return level < 1 ? "" : OfQuality(row_->Color, level < row_->MaxPartValue ? Format("+{0}", {level}) : "(MAX)");
  }
  std::string Profession() const {
    // Checked against the main player even if the piece belongs to someone else. Profession and
    // transfer level must both fit, or the name is tinted as bad.
    const Ref<NetObject> player = MainPlayer();
    const bool isFor = IsForProfession(row_->Prof, player->Get(prop::Prof)) &&
        player->Get(prop::TransferProfessionLevel) >= row_->ProfRank;
    const std::string name = GetLanguage(Format("profession_{0}_{1}", {row_->Prof, row_->ProfRank}));
    return isFor ? name : Tinted(bad, name);
  }
  std::string NeedLevel() const {
    if (row_->NeedLevel < 1) return "";
    const std::string text = GetLanguageThenFormat("PanelTextTools_131", {row_->NeedLevel});
    return MainPlayer()->Get(prop::Level) < row_->NeedLevel ? Tinted(bad, text) : text;
  }
  static std::string Need(int need) {
    if (need < 1) return "";
    const std::string text = GetLanguage("PanelTextTools_48") + Bonus(need, "{0}  {1}");
    // What is missing is appended to the text, and then the whole line is tinted, not just the
    // number.
    const int missing = EquipCheck::Missing(need);
    return missing < 1 ? text : Tinted(bad, text + GetLanguageThenFormat("PanelTextTools_45", {missing}));
  }

  // ---- the piece's properties, and what the level of its slot adds

  std::string Added(int index) const {
    // The first line of a beast piece gets its addition from a formula. Otherwise index 0, 1 and 2
    // read AddProp6, AddProp7 and AddProp8 of the object, and only the amount is taken out of the
    // packed number.
    if (index == 0 && IsOfBeast()) return GetLanguageThenFormat("PanelTextTools_46", {BeastBonus()});
    const int value = GameItemUtil::GetPropertyValue(Prop(its_.piece, "AddProp" + std::to_string(6 + index)));
    return value < 1 ? "" : GetLanguageThenFormat("PanelTextTools_46", {value});
  }
  std::string Basics() const {
    const std::string& type = row_->EquipType;
    const std::string first = Bonus(row_->AddProp0, "{0}:{1}");
    // These two types show AddProp0 and AddProp1 as a range on one line: amounts of 100 and 150
    // end in "100-150", followed by the addition for index 0.
    if (type == "Weapon" || type == "Armguards")
      return first + "-" + GameItemUtil::GetProStr(row_->AddProp1) + Added(0);
    if (type == "Necklace") return first + " " + Added(0);
    const bool isJewel = type == "Earrings" || type == "Ring";
    std::vector<std::string> lines{first + (isJewel ? " " : "") + Added(0)};
    int index = 0;
    for (int64_t own : {row_->AddProp1, row_->AddProp2}) {
      // Counts before the test, so that a skipped property doesn't shift the next one: AddProp2 is
      // paired with Added(2) even if AddProp1 is 0.
      ++index;
      if (own > 0) lines.push_back(Bonus(own, "{0}:{1}") + (isJewel ? "" : Added(index)));
    }
    std::erase(lines, "");
    return Joined(lines, "\n");
  }

  bool IsOfBeast() const { return ValueOf<BeastEquipType>(row_->EquipType).has_value(); }
  std::string BeastBonus() const {  // grows with the piece's own level
    auto slot =
        ConfigManager::Get<BeastEquipPropCfgLoader>()->GetConfig(int(*ValueOf<BeastEquipType>(row_->EquipType)));
    // This string is both the name of the object's property and the variable in the table's
    // formula, so the two must match. The result is cut to a whole number: 12.7 shows as 12.
    constexpr const char* level = "GodBeastEquipmentLevel";
    return slot ? std::to_string(
                      int(FormulaParserManager::CalcFormula({{level, float(Prop(its_.piece, level))}}, slot->AddProp)))
                : "";
  }

  std::string WingRolls() const {
    auto luck = ConfigManager::Get<WingRandomPropCfgLoader>()->GetConfig(row_->RandomProp);
    if (!luck) return "";
    using namespace GameItemUtil;
    std::string lines;
    // One line per roll, with its amount and the span it could have had. A range is only appended
    // if both its ends are of the roll's property; a roll without such a range shows the amount
    // alone.
    for (const WingLuck& roll : WingLuck::Of(its_.piece)) {
      auto amount = [&](int value) { return GetPropValueContent(roll.property, value, 1); };
      lines += GetPropertyLanguageByType(roll.property).value_or("") + ":" + amount(roll.value);
      for (auto [least, most] : luck->Ranges())
        if (GetPropertyType(least) == roll.property && GetPropertyType(most) == roll.property)
          lines += Format(" [{0}-{1}]", {amount(GetPropertyValue(least)), amount(GetPropertyValue(most))});
      lines += "\n";
    }
    return lines;
  }

  // ---- grade, power and random properties

  static std::string GradeLine(const char* key, int64_t grade) {
    // Shows half of the stored number in whole numbers, so 1251 appears as 625.
    return Format("{0}\t <color=#52EF16>{1}</color>", {GetLanguage(key), grade / 2});
  }
  void AddGrades(EquipTexts& texts) const {
    if (its_.mode == Only_Net) {
      texts.grade = GradeLine("Tips_7", Prop(its_.piece, "Grade"));
      texts.power = GradeLine("Tips_8", Prop(its_.piece, "FightPower"));
    }
    // Rows() is empty unless the mode is Both, so this adds nothing to the values read above. One
    // number from the XML serves as grade and as power, and if several rows have a grade, the last
    // one wins.
    for (auto& line : Rows())
      if (line.record.empty() && line.grade > 0) {
        texts.grade = GradeLine("Tips_7", line.grade);
        texts.power = GradeLine("Tips_8", line.grade);
      }
  }

  // One struct for two kinds of rows: those with ID 1 fill record, quality and packed, the others
  // fill only grade. Readers tell them apart by the empty record and the grade above 0.
  struct XmlRow {
    std::string record;
    int quality = 0;
    int64_t packed = 0, grade = 0;
  };  // of wings: property and amount
  std::vector<XmlRow> Rows() const {
    std::vector<XmlRow> rows;
    if (its_.mode != Both || its_.xml.empty()) return rows;
    pugi::xml_document document;
    if (!document.load_string(its_.xml.c_str())) return rows;
    for (pugi::xml_node node : document.child("Table").children("Row")) {
      if (node.attribute("ID").as_int() != 1) {
        // A row without an ID counts as 0 and also lands here. If it has no Grade attribute, the
        // grade is 1.
        rows.push_back({"", 0, 0, node.attribute("Grade").as_int(1)});
        continue;
      }
      const std::string value = node.attribute("Value").as_string();
      const auto parts = Split(value, ',');
      // The value is "quality,property": "4,10120" gives quality 4 and the packed property 10120.
      // A row that doesn't split into exactly two positive numbers is dropped.
      if (parts.size() == 2 && ParseInt(parts[0]) > 0 && ParseLong(parts[1]) > 0)
        rows.push_back({node.attribute("Rec").as_string(), ParseInt(parts[0]), ParseLong(parts[1]), 0});
    }
    return rows;
  }
  void AddLegend(EquipTexts& texts) const {
    // With only an ID there are no rolled properties yet, so the possible ones are listed instead.
    if (its_.mode == Only_ID) return AddChances(texts);
    std::vector<std::string> lines;
    auto add = [&](int quality, int64_t packed) {
      if (quality > 0) lines.push_back(OfQuality(quality, Bonus(packed)));
    };
    if (its_.mode == Both) {
      // Kept in a variable because rbegin and rend must come from the same vector, and each call
      // of Rows() parses the XML into a new one.
      const auto rows = Rows();
      for (auto line = rows.rbegin(); line != rows.rend(); ++line)
        if (line->record == PieceLuck::Record) add(line->quality, line->packed);
    } else {
      // Runs backwards like the loop over the XML, so in both modes the property stored last
      // stands at the top.
      for (int i = PieceLuck::Of(its_.piece).Count() - 1; i >= 0; --i) {
        const PieceLuck luck = PieceLuck::Of(its_.piece)[i];
        add(luck.quality, luck.property);
      }
    }
    texts.legend = Joined(lines, "\n");
    if (!lines.empty()) texts.legendTitle = LegendTitle();
  }
  static std::string LegendTitle() { return Tinted(GetLanguage("Tips_6"), GetLanguage("Tips_2")); }
  // Adds the random properties that a new piece of this kind may get. They are certain if there are no others.
  void AddChances(EquipTexts& texts) const {
    // How many properties of each quality a new piece gets, with the quality number used for the
    // table lookup and the colour. The order here is the order on the card, the highest quality
    // first.
    const std::pair<int, int> counts[] = {
        {row_->RedProp, 5}, {row_->OrangeProp, 4}, {row_->VioletProp, 3}, {row_->BlueProp, 2}};
    const int total = row_->BlueProp + row_->VioletProp + row_->OrangeProp + row_->RedProp;
    if (total < 1) return;
    std::vector<std::string> lines;
    for (auto [count, quality] : counts) {
      const auto rolls = ConfigManager::Get<RandomCfgLoader>()->GetConfig(row_->RandomID, quality);
      // A negative count is raised to 0 before the cast, since it would otherwise become a huge
      // size_t. The size also limits the loop, so a count above the number of rolls can't read
      // past the end.
      for (size_t i = 0; i < std::min(rolls.size(), size_t(std::max(0, count))); ++i)
        lines.push_back(OfQuality(quality,
            GetLanguage(int(rolls.size()) == count ? "PanelTextTools_233" : "PanelTextTools_108") +
                Bonus(rolls[i].RandomPorp0)));
    }
    // The number in the title is the sum of the four counts, not the number of lines below it.
    texts.legendTitle = Format("{0}({1})", {LegendTitle(), GetLanguageThenFormat("PanelTextTools_107", {total})});
    texts.legend = Joined(lines, "\n");
  }

  // ---- gems

  void AddGems(EquipTexts& texts) const {
    static const std::set<std::string_view> without{"BeautyTrousers", "BeautyCloth", "BeautyShoe", "BeautyHat",
        "MountFoot", "MountSaddle", "MountNecklace", "MountCloth", "Anihorn", "Anieye", "Anitooth", "Anipaw",
        "Anishell", "Wing"};
    if (without.contains(row_->EquipType)) return;
    texts.hasGems = true;
    // For the weapon that the player wears, sockets and gems are read from the weapon box instead
    // of the piece. `open` starts with the worn object's own number and rises to the highest one
    // found in the box. In all other cases it comes from the table row.
    const bool isHeld = its_.isWorn && row_->EquipType == "Weapon";
    const Ref<NetView> box = isHeld ? NetObjectManager::GetView(VIEW_ID_WEAPON_BOX) : nullptr;
    const Ref<NetObject> hand = isHeld ? NetObjectManager::GetNetObject(VIEW_ID_EQUIP, position_) : nullptr;
    int open = hand ? hand->Get(prop::GemGroove) : row_->GemGroove;
    if (box)
      box->EnumerateOcuppied([&](int, const Ref<NetObject>& weapon) {
        open = std::max(open, weapon->Get(prop::GemGroove));
        return true;
      });
    const Ref<NetObject> source = box ? Ref<NetObject>(box) : its_.piece;
    for (int groove = 0; groove <= vipGroove; ++groove) {
      EquipTexts::Gem& place = texts.gems[size_t(groove)];
      // The last socket is there whatever `open` says: with open = 2, sockets 0, 1 and 3 are there
      // and 2 is not. The assignment also clears props, which InitEquip later takes as the sign
      // that no gem is set.
      place = {.isThere = groove < open || groove == vipGroove, .name = GetLanguage("Tips_11")};
      // Gems are only looked up when the object itself is known; the other modes show each socket
      // with its default name.
      auto gem = place.isThere && its_.mode == Only_Net
          ? GameItemUtil::GetItemMainCfg(int(Prop(source, "Jewel" + std::to_string(groove))))
          : nullptr;
      if (!gem) continue;
      place.name = OfQuality(gem->Color, GetLanguage("name_" + std::to_string(gem->ID)));
      place.props = OfQuality(gem->Color, "\t" + Bonus(gem->AddProp0));
      if (gem->AddProp1 >= 1 || gem->AddProp2 >= 1) place.props += "\n\t" + OfQuality(gem->Color, Bonus(gem->AddProp1));
      if (gem->AddProp2 >= 1) place.props += "\n\t" + OfQuality(gem->Color, Bonus(gem->AddProp2));
    }
  }

  int WornOfSuit() const {
    int count = 0;
    if (its_.owner)  // the panel that shows another player knows what else that player wears
      return AskPanel<int>("CheckPlayersPanel", "WornOfSuit", {row_->SuitID, suitLevel_});
    // A piece counts only if its suit and its suit level both match, so the same suit at another
    // level doesn't help. `other` is tested first because a worn thing may have no row.
    for (auto& thing : ThingsIn(VIEW_ID_EQUIP)) {
      auto other = FindPiece(thing->ConfigID());
      count += other && other->SuitID == row_->SuitID && thing->Get(prop::SuitLevel) == suitLevel_;
    }
    return count;
  }
  std::string Suit() const {
    // Without the object, the suit is shown only if the caller sets ofSuit. A piece with suit
    // level 0 belongs to no suit here.
    auto bonuses = row_->SuitID > 0 && suitLevel_ > 0 && (its_.ofSuit || its_.mode == Only_Net)
        ? ConfigManager::Get<EquipSuitCfgLoader>()->GetConfig(row_->SuitID, suitLevel_)
        : nullptr;
    if (!bonuses) return "";
    const int worn = WornOfSuit();
    const std::string title = GetLanguageThenFormat(suitLevel_ == 1 ? "PanelTextTools_53" : "PanelTextTools_54",
        {GetLanguage("suit_" + std::to_string(row_->SuitID))});
    // The count of the last bonus is shown as the size of the suit, so the table must list the
    // bonuses by rising count.
    std::vector<std::string> lines{
        Tinted(GetLanguage("Tips_6"), Format("{0}  ({1}/{2})", {title, worn, bonuses->back().SuitCount}))};
    // With 3 pieces worn and bonuses at 2, 4 and 6, the title ends in (3/6), the first bonus is
    // tinted as good and the other two as quiet.
    for (const EquipSuit& bonus : *bonuses) {
      const int64_t props[] = {bonus.SuitProp1, bonus.SuitProp2, bonus.SuitProp3, bonus.SuitProp4};
      std::string text = GetLanguageThenFormat("stringui_51", {bonus.SuitCount}) + "\t" + Bonus(props[0]);
      // The first property is already on the line. The limit of 4 keeps the index inside `props`,
      // whatever the table says.
      for (int i = 1; i < std::min(bonus.SuitPropCount, 4); ++i) text += "\n\t\t" + Bonus(props[i]);
      lines.push_back(Tinted(worn < bonus.SuitCount ? quiet : good, text));
    }
    return Joined(lines, "\n");
  }

  std::vector<std::pair<std::string, std::string>> Washed() const {
    std::vector<std::pair<std::string, std::string>> lines;
    if (row_->EquipType == "Wing") return lines;
    const auto costs = ConfigManager::Get<ShopisticaCfgLoader>()->GetResetEquip(position_, row_->WeaponType);
    for (int line = 0; line < std::min(4, WashedLines::Of(its_.piece).Count()); ++line) {
      const int property = WashedLines::Of(its_.piece)[line].property, value = WashedLines::Of(its_.piece)[line].value;
      // Adds the pair before the checks, so a line without a property stays as an empty pair.
      // InitEquip matches lines to nodes by index, and leaving one out would move the later ones
      // up.
      lines.emplace_back();
      if (property == 0 || !costs) continue;
      // This row only decides how the value is written. As a percentage it is in hundredths: 250
      // becomes "+2.5%", otherwise "+250". Without a row it is written as a plain number.
      auto best = ConfigManager::Get<RestEquipPropCfgLoader>()->GetMaxValue(costs->front().Rprop, property);
      lines.back() = {GameItemUtil::GetPropertyLanguageByType(property).value_or(""),
          best && best->IsPercent == 1 ? Format("+{0:f1}%", {double(value) / 100}) : Format("+{0}", {value})};
    }
    return lines;
  }

  // A reference, not a copy: the EquipShown must outlive this object. DescribeEquip keeps to this
  // by using the Description within one expression.
  const EquipShown& its_;
  const Row<EquipMainCfg> row_;
  // position_ is the number of the slot for this type of equipment; it selects the slot's level,
  // the worn object and the costs of washing.
  const int position_, suitLevel_;
};
}  // namespace

EquipTexts DescribeEquip(const EquipShown& shown) {
  // Without a piece, or with an ID that has no row, all texts stay empty and no socket is there,
  // so the card hides those lines instead of keeping the ones of the last piece.
  auto row = shown.piece ? FindPiece(shown.piece->ConfigID()) : nullptr;
  return row ? Description(shown, row).All() : EquipTexts();
}

static void Write(const Ref<Node>& card, const char* name, const std::string& text) {
  const Ref<Node> line = card->FindBelow(name);
  SetText(line, text);
  SetActive(line, !text.empty());
}

void EquipTips::InitEquip(const EquipShown& shown) {
  if (Ref<ScrollRect> content = node->GetBelow<ScrollRect>()) content->SetNormalizedPosition(1, 1);
  const EquipTexts texts = DescribeEquip(shown);
  ItemLook look = FindLook(shown.piece);
  look.thing = 0;  // so that a tap on the picture does nothing
  ShowItem(node->FindBelow("picture"), look, "");
  SetRankNum(node->FindBelow("JieNum"), look.rank);
  SetActive(node->FindBelow("wornLabel"), shown.isWorn);
  // Pairs the child nodes with their texts. The pointers refer to `texts`, which lives until the
  // end of the method. A new text line needs an entry here and a node of the same name on the
  // card.
  const std::pair<const char*, const std::string*> lines[] = {{"equipname", &texts.name}, {"kind", &texts.kind},
      {"prof", &texts.prof}, {"strength", &texts.strength}, {"need1", &texts.needs[0]}, {"need2", &texts.needs[1]},
      {"need3", &texts.needs[2]}, {"passive", &texts.passive}, {"basics", &texts.basics}, {"grade", &texts.grade},
      {"power", &texts.power}, {"legendTitle", &texts.legendTitle}, {"legend", &texts.legend}, {"suit", &texts.suit},
      {"warehouse", &texts.warehouse}};
  for (auto [name, text] : lines) Write(node, name, *text);
  SetActive(node->FindBelow("gemsTitle"), texts.hasGems);
  for (size_t i = 0; i < texts.gems.size(); ++i) {
    // Nodes are numbered from 1 and the array from 0, so gems[0] goes to "gem1". A card may have
    // fewer gem nodes than the array has entries.
    const Ref<Node> gem = node->FindBelow("gem" + std::to_string(i + 1));
    if (!gem) continue;
    gem->SetActive(texts.gems[i].isThere);
    Write(gem, "name", texts.gems[i].name);
    Write(gem, "props", texts.gems[i].props);
    SetActive(gem->FindBelow("set"), !texts.gems[i].props.empty());
  }
  SetActive(node->FindBelow("washedTitle"), !texts.washed.empty());
  for (size_t i = 0; i < 4; ++i) {
    const Ref<Node> line = node->FindBelow("washed" + std::to_string(i + 1));
    // An empty value marks a line that holds its place but has nothing to show, so its node is
    // hidden while the later ones keep their positions.
    const bool isThere = i < texts.washed.size() && !texts.washed[i].second.empty();
    SetActive(line, isThere);
    if (!line || !isThere) continue;
    SetText({line, "name"}, texts.washed[i].first);
    SetText({line, "value"}, texts.washed[i].second);
  }
  // Clears the buttons of the previous piece. A caller that wants buttons sets them after this
  // method, or they are hidden again.
  InitBtnList({});
}

void EquipTips::InitBtnList(const std::vector<std::string>& captions) {
  const Ref<Node> buttons = node->FindBelow("btns");
  if (!buttons) return;
  SetActive(buttons, !captions.empty());
  // Matches captions to buttons by their order under "btns": with five buttons and two captions,
  // the first two are shown and the other three hidden. Captions beyond the last button are
  // dropped.
  for (auto& button : buttons->Children()) {
    const size_t index = size_t(button->SiblingIndex());
    button->SetActive(index < captions.size());
    if (index < captions.size()) SetText({button, "Text"}, captions[index]);
  }
}

// Empties the picture, so that the card doesn't come back with the previous piece's one.
void EquipTips::OnDisable() { ShowItem(node->FindBelow("picture"), ItemLook(), ""); }
