/*
 * Shows the player's beasts in a tabbed window and lets the player choose which of them help. The
 * list tab holds one shared piece of state, the position of the selected beast. List entries carry
 * that position as their node name, so clicks, highlights and commands all use the same number.
 * The buttons for taking gear off, calling a beast and sending it home just send a command, and
 * the display follows when the gear or the helping state changes and OnStart runs again. A
 * separate dialog shows the price of one more helper and sends that request.
 */
#include "core/config/system_cfg.h"
#include "features/beasts/beasts.h"
#include "net/network_manager.h"
#include "properties/beasts.h"
#include "records/great_beasts.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/companions.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

class GodBeastSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(god_beast_tab, GodBeastMainPanel);
  PAGE(upgrade_tab, GodBeastIntensifyPanel);
  WAY_OUT(closeBtn);

 public:
  GodBeastSelectPanel() { takesOneName_ = true; }
};
REGISTER(GodBeastSelectPanel);

struct GodBeastMainPanelManifest {
  WIDGET(Rect, m_godBeastContent);
  WIDGET(Rect, m_godBeastNode);      // the template of its entries
  WIDGET(Text, m_help_num);
  WIDGET(TriggerListener, m_add_button);
  WIDGET(SImage, m_go_beast_photo);
  WIDGET(Rect, m_god_beast_equip);   // the slots "1" to "5"
  WIDGET(Rect, m_property_list);     // "property_1" and so on
  WIDGET(Rect, m_skillContent);      // "skill_1" and so on
  WIDGET(TriggerListener, m_putdown_button);
  WIDGET(TriggerListener, m_callback_button);
  WIDGET(TriggerListener, m_helpfight_button);
  WIDGET(TriggerListener, m_equipbag_button);
};

// The beasts: the selected one's equipment and stats, and which beasts help the player.
class GodBeastMainPanel : public UIBase {
  HANDLER(GodBeastClick);
  HANDLER(ClickBeastEquip);
  HANDLER(OnSkillClick);
  GodBeastMainPanelManifest ui;
  // Anything below 1 means that no beast has been selected yet; SetGodBeastInfo tests for exactly
  // that.
  int selectBeastPos_ = -1;
  // Refilled for each selected beast. A skill without a table row gets no entry, so a click on its
  // node finds nothing.
  std::map<std::string, int> skillDic_;  // skills by the names of their nodes

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    // Ask reads selectBeastPos_ when the button is clicked, so binding once in Init is enough even
    // though the selection changes later.
    SetBtnClick(ui.m_putdown_button, {this, &GodBeastMainPanel::Ask<TakeAllFromBeast>});
    SetBtnClick(ui.m_helpfight_button, {this, &GodBeastMainPanel::Ask<CallBeast>});
    SetBtnClick(ui.m_callback_button, {this, &GodBeastMainPanel::Ask<SendBeastHome>});
    SetBtnClick(ui.m_equipbag_button, {this, [this] { OpenPanel(EquipGodBeast{.place = selectBeastPos_}); }});
    SetBtnClick(ui.m_add_button, {this, [] { OpenPanel("TherionMessagePanel"); }});
  }
  // Builds whatever command the button was bound to; the command type needs a field named beast
  // that can be set by name.
  template <IsCommand Command>
  void Ask() {
    Send(Command{.beast = selectBeastPos_});
  }
  void OnStart() override {
    SetGodBeastInfo();
    HelpFightBeastNum();
  }
  void Register() override {
    // Gear changes power and stats, and helping changes the buttons and the order of preference,
    // so one full redraw serves all these events. OnStart must therefore stay repeatable.
    const Callback<void()> all{this, &GodBeastMainPanel::OnStart};
    Listen<BeastGear>(MainPlayer(), all);
    Listen(VIEW_ID_GODBEAST_EQUIP_BOX, all);
    for (const GreatBeast& beast : GreatBeasts()) Listen(beast.self, prop::IsHelpFight, all);
    // The limit appears in the counter alone, so the list isn't rebuilt and the selection stays
    // where it is.
    Listen(MainPlayer(), prop::CanCallGodBeastNum, {this, &GodBeastMainPanel::HelpFightBeastNum});
  }

  // Lists the beasts and selects the first one that helps. When the panel opens, the very first beast is only selected
  // if no other one helps.
  void SetGodBeastInfo() {
    // This also runs on refreshes, where a helping beast takes the selection over from the one the
    // player clicked. If no beast helps, the current selection stays.
    std::vector<GreatBeast> beasts;
    bool isFound = false;
    for (const GreatBeast& beast : GreatBeasts()) {
      if (!beast) continue;
      beasts.push_back(beast);
      // The search is over, but the loop goes on because the list needs the remaining beasts too.
      if (isFound) continue;
      // The first beast is taken without setting isFound, so a later helper can still replace it.
      // If positions 1 and 3 help when the panel opens, 1 is taken here and then 3 below; if 1
      // alone helps, it stays.
      if (selectBeastPos_ < 1) selectBeastPos_ = beast.position;
      else if (beast.Helps()) {
        selectBeastPos_ = beast.position;
        isFound = true;
      }
    }
    const auto items = ShowCopies(ui.m_godBeastContent->node, ui.m_godBeastNode->node, int(beasts.size()));
    for (size_t i = 0; i < items.size(); ++i) ShowBeast(items[i], beasts[i]);
    // Must come after ShowBeast, which gives the entries the names that are compared here.
    MarkChosen();
    SetSelectBeastInfo();
  }
  void ShowBeast(const Ref<Node>& item, const GreatBeast& beast) {
    // The name is the entry's key: KeyOf reads it back in MarkChosen and GodBeastClick.
    item->name = std::to_string(beast.position);
    FillSlot({item, "beast_icon", "beast_bg", "beast_frame"}, {.photo = beast.row->FaceID, .color = beast.row->Color});
    for (const char* picture : {"beast_icon", "beast_frame", "beast_bg"}) SetGrey({item, picture}, !beast.IsFull());
    SetText({item, "beast_name"}, GetLanguageText("name_" + std::to_string(beast.row->ID)));
    SetText({item, "count"}, beast.Power());
    SetActive({item, "Played_photo"}, beast.Helps());
    ShowRedPoint(item, beast.position);
  }
  void MarkChosen() {
    for (auto& item : ui.m_godBeastContent->node->Children()) {
      SetActive({item, "selected"}, KeyOf(item) == selectBeastPos_);
      SetSelected(item, KeyOf(item) == selectBeastPos_);
    }
  }

  void SetSelectBeastInfo() {
    // Set before the check for a missing beast, so the red points follow the selected position in
    // any case.
    GameItemUtil::SetPanelAllRedPoint(node, selectBeastPos_);
    const GreatBeast beast(selectBeastPos_);
    if (!beast) return;
    // The two buttons exclude each other: a helping beast can be sent home, another one can be
    // called.
    SetActive(ui.m_callback_button, beast.Helps());
    SetActive(ui.m_helpfight_button, !beast.Helps());
    SetPhoto(ui.m_go_beast_photo, beast.row->Photo);
    SetGrey(ui.m_go_beast_photo, !beast.IsFull());
    ShowGear(ui.m_god_beast_equip->node, beast);

    skillDic_.clear();
    const auto& skills = beast.row->skillList;
    // Nodes count from "skill_1" while i counts from 0. It advances before the skill is checked,
    // so an unknown skill hides its own node and doesn't shift the later ones.
    for (size_t i = 0; auto& place : ShowNumbered(ui.m_skillContent, "skill_{0}", int(skills.size()), 1)) {
      const auto skill = FindSkill(skills[i++]);
      place->SetActive(bool(skill));
      if (!skill) continue;
      SetPhoto({place, "icon"}, skill->SkillIcon);
      skillDic_[place->name] = skill->ID;
    }

    // Sums up what the worn pieces give, so that two pieces raising the same property appear as
    // one number.
    std::map<std::string, GameItemUtil::Gain> added;  // by the displayed name of the property
    for (auto& piece : beast.gear)
      for (const GameItemUtil::Gain& gain : GameItemUtil::GainsOf(piece)) {
        // The sum is taken before the entry is overwritten. With 30 stored and a new gain of 20 it
        // is 50; the entry then becomes a copy of the new gain, which supplies the property for
        // formatting, with 50 as its value.
        const float sum = added[gain.name].value + gain.value;
        (added[gain.name] = gain).value = sum;
      }
    const auto& gains = beast.row->baseProp;
    for (size_t i = 0; auto& line : ShowNumbered(ui.m_property_list, "property_{0}", int(gains.size()), 1)) {
      // One number holds both the kind of property and its amount; the helpers below take it
      // apart.
      const int64_t own = gains[i++];
      const std::string name = GameItemUtil::GetPropertyLanguage(own).value_or("");
      SetText({line, "property_name"}, name);
      SetText({line, "num"},
          GameItemUtil::GetPropValueContent(
              GameItemUtil::GetPropertyType(own), GameItemUtil::GetPropertyValue(own), 1));
      // Gear is matched to the beast's own properties by displayed name. A gear bonus whose name
      // has no line here isn't shown, and a line without a bonus shows "0".
      SetText({line, "add_num"},
          added.contains(name) ? GameItemUtil::GainAmount(added[name].property, added[name].value, 1) : "0");
    }
  }
  void HelpFightBeastNum() {
    // Shows helpers against the limit, for example "2/3".
    const auto beasts = GreatBeasts();
    const int most = MainPlayer()->Get(prop::CanCallGodBeastNum);
    SetTextFormat(ui.m_help_num, "{0}/{1}", {int(std::ranges::count_if(beasts, &GreatBeast::Helps)), most});
  }

  void GodBeastClick(int, Ref<Node> clicked) {
    // The old position is kept for comparison, so a click on the beast already selected doesn't
    // rebuild its details.
    const int before = std::exchange(selectBeastPos_, KeyOf(clicked));
    MarkChosen();
    if (before != selectBeastPos_) SetSelectBeastInfo();
  }
  void ClickBeastEquip(int, Ref<Node> part) { OfferToTakeOff(this, GreatBeast(selectBeastPos_), part); }
  void OnSkillClick(int, Ref<Node> part) {
    if (const auto skill = FindAround(skillDic_, part); skill != skillDic_.end())
      TipsUtil::OnlyShowTipsByID(skill->second);
  }
};
REGISTER(GodBeastMainPanel);

struct TherionMessagePanelManifest {
  WIDGET(Text, m_prompt_label);
  WIDGET(Text, m_need_num);
  WIDGET(SImage, m_item_photo);
  WIDGET(SImage, m_item_frame);
  WIDGET(TriggerListener, m_close_button);
  WIDGET(TriggerListener, m_yes_button);
};

// Asks whether one more beast should help, for a price.
class TherionMessagePanel : public UIBase {
  HANDLER(OnClickNeedItem);
  TherionMessagePanelManifest ui;
  // Both stay 0 until OnStart has read a price with exactly two parts.
  int needItemId_ = 0, needItemCount_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_close_button, {this, [this] { Close(); }});
    SetBtnClick(ui.m_yes_button, {this, [this] {
      Send(LetMoreBeastsHelp());
      Close();
    }});
  }
  void OnStart() override {
    SetText(ui.m_prompt_label, GetLanguageText("text_ui_beast_2"));
    const std::string price = SystemValue("GodBeast", "AddBeastCost");
    // The price is written as item and count: "500,3" means three of item 500. With any other
    // number of parts the slot and both fields keep what they had.
    const auto parts = Split(price, ',');
    if (parts.size() != 2) return;
    needItemId_ = ParseInt(parts[0]);
    needItemCount_ = ParseInt(parts[1]);
    FillSlot({ui.m_item_photo, {}, ui.m_item_frame, ui.m_need_num}, needItemId_,
        HaveAndNeed(CountOf(needItemId_, VIEW_ID_EQUIP_BAG), needItemCount_));
  }
  // The slot shows how many the player owns, so a change in the bag runs OnStart again to recount.
  void Register() override { Listen(VIEW_ID_EQUIP_BAG, {this, &TherionMessagePanel::OnStart}); }
  void OnClickNeedItem() { TipsUtil::OnlyShowTipsByID(needItemId_); }
};
REGISTER(TherionMessagePanel);
