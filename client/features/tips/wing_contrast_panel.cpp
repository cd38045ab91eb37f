/*
 * Shows one or two cards with the details of wings, and buttons to act on them. WingContrastPanel
 * decides from the Tips which cards appear and hands each a NetObject or a mere type id; WingTips
 * then fills its nodes from the piece table, the object's properties and the table of random
 * stats. Within a card, wing_ links the steps: it lets ShowRolls find the ranges and OnUpdate
 * renew the time left. It stays null for a mere type and, once drawn, for another player's wings.
 */
#include "core/config/document.h"
#include "net/server_time_manager.h"
#include "records/equipment.h"
#include "tables/equipment.h"
#include "tables/property_texts.h"
#include "tables/wing_making.h"
#include "things/worn_things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

using GameItemUtil::GetLanguage;

// The details of wings: a pair that a player has, or only their type.
class WingTips : public Component {
 public:
  void ShowTips(const Ref<NetObject>& wing, bool isWear, const std::string& xml) {
    // Must come first: ShowRolls and ShowWingTime below read wing_.
    wing_ = wing;
    ShowGrades(true);
    SetGrade(Number(wing->GetProp("Grade")));
    // A colour of 0 is shown as quality 1, the lowest used here.
    ShowQuality(std::max(1, int(Number(wing->GetProp("Color")))));
    SetActive(At("down/currency"), false);
    SetActive(At("Message/equip_label"), isWear);
    ShowMessage(wing->ConfigID());
    // A description passed as XML takes the place of the rolls stored in the object.
    if (xml.empty()) ShowRolls(Rolls(wing));
    else ShowDescribed(xml);
    ShowWingTime();
  }
  void ShowTips(int id, int64_t price, const Ref<NetObject>& ofOther) {
    // Without wing_, OnUpdate leaves the time alone, which is hidden here as well.
    wing_ = nullptr;
    SetActive(At("Message/time"), false);
    ShowGrades(false);
    SetActive(At("Message/equip_label"), false);
    SetActive(At("down/currency"), price > 0);
    SetText(At("down/currency/currency_num"), price);
    auto row = FindPiece(id);
    if (row) ShowQuality(row->Color);
    ShowMessage(id);
    // Another player's pair has rolls of its own, so the ranges of the type aren't listed.
    if (ofOther) return ShowOfOther(ofOther);
    auto luck = row ? ConfigManager::Get<WingRandomPropCfgLoader>()->GetConfig(row->RandomProp) : nullptr;
    if (!luck) return;
    using namespace GameItemUtil;
    // The first line is the fixed property with its value; below it comes one line for each random
    // property, with its lowest and highest value.
    std::string lines =
        Format("{0}:{1}", {GetPropertyLanguage(luck->AddProp0).value_or(""), GetProStr(luck->AddProp0)});
    for (auto [least, most] : luck->Ranges())
      lines += Format("\n{0}:[{1}-{2}]", {GetPropertyLanguage(least).value_or(""), GetProStr(least), GetProStr(most)});
    SetText(At("Attribute_View/Viewport/Content/basis_value1"), lines);
  }

 private:
  struct Roll {
    int property = 0, value = 0;
  };
  // For wings of another player all values are texts.
  static int64_t Number(const Variant& value) {
    return value.type() == VariantType::STRING ? ParseLong(value.GetString()) : value.GetInt64();
  }
  Ref<Node> At(const char* path) const { return node->Find(path); }
  void ShowGrades(bool on) {
    for (auto path : {"Message/grade/score1", "Message/grade/score2"}) SetActive(At(path), on);
  }
  void SetGrade(int64_t grade) {
    // Both scores show the same half of the grade, rounded down: 1001 gives 500.
    for (auto path : {"Message/grade/score1/equip_Score", "Message/grade/score2/synthesis_Score"})
      SetText(At(path), grade / 2);
  }
  // The leading :: is needed, as this method hides the free function of the same name.
  void ShowQuality(int color) { ::ShowQuality(At("Message/equip/equip_bg"), At("Message/equip/equip_frame"), color); }

  void ShowMessage(int id) {
    auto row = FindPiece(id);
    if (!row) return;
    const Ref<NetObject> player = MainPlayer();
    // Colours a requirement that the player doesn't meet, and leaves a met one plain.
    const auto judged = [](const std::string& text, bool isEnough) {
      return isEnough ? text : Format("<color={0}>{1}</color>", {GetLanguage("words_color_2"), text});
    };
    const bool isOldEnough = player->Get(prop::Level) >= row->NeedLevel;
    SetText(At("Message/equip_name"), GetLanguage("name_" + std::to_string(id)));
    SetText(At("Message/grade/required1/level"), judged(std::to_string(row->NeedLevel), isOldEnough));
    SetText(At("Message/grade/required1"), judged(GetLanguage("PanelTextTools_97"), isOldEnough));
    SetPhoto(At("Message/equip/equip_pattern"), row->Photo);
    for (auto path : {"Message/equip/JieNum", "Message/equip/jie_bg"}) SetActive(At(path), row->Rank > 0);
    SetText(At("Message/equip/JieNum"), GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {row->Rank}));
    SetText(node->FindBelow("Position_name"),
        GetLanguage(row->EquipType) +
            GameItemUtil::GetLanguageThenFormat(
                "PanelTextTools_44", {GetLanguage("public_num_" + std::to_string(row->Rank))}));
    // The rank is judged only for players of the wings' own profession; for others the line stays
    // plain. With rank 3 required, a player of that profession at rank 2 sees it coloured.
    const bool isOfRank =
        player->Get(prop::Prof) != row->Prof || player->Get(prop::TransferProfessionLevel) >= row->ProfRank;
    SetText(node->FindBelow("profession_name"),
        judged(GetLanguage(Format("profession_{0}_{1}", {row->Prof, row->ProfRank})), isOfRank));
    const Ref<Node> prompt = At("Attribute_View/Viewport/Content/prompt");
    SetActive(prompt, !row->ItemBaseTips.empty());
    SetText(prompt, GetLanguage(row->ItemBaseTips));
    SetText(At("down/describe"), GetLanguage(row->ItemFunctionTips));
  }

  // ---- random stats, and their ranges

  static std::vector<Roll> Rolls(const Ref<NetObject>& wing) {
    std::vector<Roll> rolls;
    for (const WingLuck& roll : WingLuck::Of(wing)) rolls.push_back({roll.property, roll.value});
    return rolls;
  }
  void ShowRolls(const std::vector<Roll>& rolls) {
    using namespace GameItemUtil;
    auto row = wing_ ? FindPiece(wing_->ConfigID()) : nullptr;
    // Without wing_ or a table row there are no ranges, and the lines show the values alone.
    auto luck = row ? ConfigManager::Get<WingRandomPropCfgLoader>()->GetConfig(row->RandomProp) : nullptr;
    std::string lines;
    for (auto [property, value] : rolls) {
      auto amount = [id = property](int of) { return GetPropValueContent(id, of, 1); };
      lines += GetPropertyLanguageByType(property).value_or("") + ":" + amount(value);
      if (luck)
        for (auto [least, most] : luck->Ranges())
          if (GetPropertyType(least) == property && GetPropertyType(most) == property) {
            // Both ends must be of the roll's property, and the first such range wins. A roll of
            // 120 whose ends unpack to 100 and 150 gets those two in brackets.
            lines += Format(" [{0}-{1}]", {amount(GetPropertyValue(least)), amount(GetPropertyValue(most))});
            break;
          }
      lines += "\n";
    }
    SetText(At("Attribute_View/Viewport/Content/basis_value1"), lines);
  }
  void ShowDescribed(const std::string& xml) {
    pugi::xml_document document;
    // A text that doesn't parse, or has no Table, leaves the card as it is.
    if (!document.load_string(xml.c_str()) || !document.child("Table")) return;
    std::vector<Roll> rolls;
    for (pugi::xml_node row : document.child("Table").children("Row")) {
      // Rows with ID 1 hold the rolls; others matter only for a Grade above 0, which replaces the
      // one set from the object.
      if (row.attribute("ID").as_int() != 1) {
        if (const int grade = row.attribute("Grade").as_int(); grade > 0) SetGrade(grade);
        continue;
      }
      const std::string value = row.attribute("Value").as_string();
      const auto parts = Split(value, ',');
      // A Value such as "7,120" means property 7 with a roll of 120. Rows of other records, or
      // with a part that isn't above 0, are skipped.
      if (row.attribute("Rec").as_string() == std::string_view(WingLuck::Record) && parts.size() == 2 &&
          ParseInt(parts[0]) > 0 && ParseInt(parts[1]) > 0)
        rolls.push_back({ParseInt(parts[0]), ParseInt(parts[1])});
    }
    if (!rolls.empty()) ShowRolls(rolls);
  }
  void ShowOfOther(const Ref<NetObject>& wing) {
    ShowGrades(true);
    SetGrade(Number(wing->GetProp("Grade")));
    ShowQuality(std::max(1, int(Number(wing->GetProp("Color")))));
    // Set only while ShowRolls looks up the ranges. It is null again afterwards, so that OnUpdate
    // doesn't count down the time of another player's wings.
    wing_ = wing;
    if (WingLuck::Of(wing).Count() > 0) ShowRolls(Rolls(wing));
    wing_ = nullptr;
  }

  // ---- the time left

  void ShowWingTime() {
    auto row = FindPiece(wing_->ConfigID());
    if (!row) return;
    const Ref<Node> time = At("Message/time");
    SetActive(time, row->IsAddTime != 0);
    // Both times are in milliseconds, as the division below shows: 90,500 left gives 90 seconds.
    // At 0 or less the text says that the time is over.
    const int64_t left = wing_->Get(prop::EnableTime) - ServerTimeManager::GetServerTime();
    SetText(time,
        left > 0 ? GameItemUtil::FormatTimeSpanToString(std::chrono::seconds(left / 1000))
                 : GetLanguage("text_wing_timeout"));
  }
  void OnUpdate() override {
    const Ref<Node> time = At("Message/time");
    // The text is renewed at most once per unit of FrameClock, and only while the node is shown.
    if (!wing_ || !time || !time->IsActive() || FrameClock::Now() < shownUntil_) return;
    shownUntil_ = FrameClock::Now() + 1;
    ShowWingTime();
  }
  void OnDisable() override {
    // ShowTips for a mere type may return before it writes the stats, so they are emptied here
    // lest a reused card show those of earlier wings.
    for (auto path : {"Attribute_View/Viewport/Content/basis_value1", "Message/grade/score1/equip_Score",
             "Message/grade/score2/synthesis_Score", "Message/equip_name", "Message/grade/required1/level",
             "down/describe"})
      SetText(At(path), "");
  }

  // The pair whose time runs on this card, or null.
  Ref<NetObject> wing_;
  // The FrameClock time from which OnUpdate may write the time again.
  double shownUntil_ = 0;
};
REGISTER(WingTips);

struct WingContrastPanelManifest {
  WIDGET(WingTips, leftWing);
  WIDGET(WingTips, rightWing);
  WIDGET(TriggerListener, btnctl1);
  WIDGET(TriggerListener, btnctl2);
  WIDGET(TriggerListener, btnctl3);
  WIDGET(Text, btnText1);
  WIDGET(Text, btnText2);
  WIDGET(Text, btnText3);
  WIDGET(TriggerListener, exit1);
  WIDGET(TriggerListener, exit2);
};

// The tips of wings, beside the worn wings, with up to three buttons.
class WingContrastPanel : public TipsPanel {
  WingContrastPanelManifest ui;
  // In the order of the captions, so that a button's index finds its action.
  std::vector<TipsCallBack> callbackList_;

  void Init() override {
    ReadManifest(ui);
    // The handler captures the index and not the action, so it always runs what the latest
    // ShowTips stored.
    for (size_t i = 0; i < Buttons().size(); ++i) SetBtnClick(Buttons()[i], {this, [this, i] { Run(i); }});
    for (auto& exit : {ui.exit1, ui.exit2}) SetBtnClick(exit, {this, [this] { Close(); }});
  }
  std::array<Ref<TriggerListener>, 3> Buttons() const { return {ui.btnctl1, ui.btnctl2, ui.btnctl3}; }

 public:
  void ShowTips(const Tips& tips) override {
    auto row = FindPiece(tips.id);
    if (!row) return;
    const Ref<NetObject> worn =
        NetObjectManager::GetNetObject(VIEW_ID_EQUIP, GameItemUtil::GetIDforEquipType(row->EquipType));
    // A thing with an owner belongs to another player and is shown by its type, with the thing
    // itself passed along. An offer needs at least one button and wings of the main player's
    // profession.
    const bool isObject = tips.thing && !tips.owner,
               isOffer = !tips.captions.empty() && row->Prof == MainPlayer()->Get(prop::Prof);
    // Worn wings aren't compared with themselves: tapping them shows the right card alone, with
    // its worn label.
    const bool compares = worn && worn != tips.thing && (isObject || isOffer);
    // Cards are switched on or off before they are filled, since OnDisable empties the texts of a
    // card that gets hidden.
    SetActive(ui.leftWing, compares);
    SetActive(ui.rightWing, true);
    if (isObject) ui.rightWing->ShowTips(tips.thing, worn == tips.thing, tips.extra);
    else ui.rightWing->ShowTips(tips.id, tips.price.count, tips.owner ? tips.thing : nullptr);
    // The extra text belongs to one card: to the right one when that shows an object, otherwise to
    // the worn pair.
    if (compares) ui.leftWing->ShowTips(worn, true, isObject ? "" : tips.extra);
    callbackList_ = tips.actions;
    ShowButtons(tips.captions);
  }

 private:
  void ShowButtons(const std::vector<std::string>& captions) {
    const auto buttons = Buttons();
    // With more than three captions the buttons keep their present state.
    if (captions.size() > buttons.size()) return;
    const Ref<Text> texts[] = {ui.btnText1, ui.btnText2, ui.btnText3};
    for (size_t i = 0; i < buttons.size(); ++i) {
      SetActive(buttons[i], i < captions.size());
      if (i < captions.size()) SetText(texts[i], captions[i]);
    }
  }
  void Run(size_t index) {
    if (index >= callbackList_.size()) return;
    // A copy, because the action may open other tips in this panel and so replace callbackList_
    // while it runs.
    const TipsCallBack action = callbackList_[index];
    const Ref<Object> owner = action.Target();  // keeps the action's object, which may be deleted with this panel
    action();
    Close();
  }

  OPERATION(ShowWingsTips);  // arguments: the type of the wings, and optionally the pair
  void ShowWingsTips(int wing, Ref<NetObject> owned) { ShowTips({wing, ITEM_CLASSIFY::Equip, owned}); }
};
REGISTER(WingContrastPanel);
