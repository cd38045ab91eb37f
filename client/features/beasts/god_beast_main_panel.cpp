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
#include "ui/lists/loop_scroll_view.h"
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
  GodBeastSelectPanel() { takesOneName = true; }
};
REGISTER(GodBeastSelectPanel);

struct GodBeastCellManifest {
  WIDGET(SImage, beast_icon);
  WIDGET(SImage, beast_frame);
  WIDGET(SImage, beast_bg);
  WIDGET(Text, beast_name);
  WIDGET(Text, count);         // its power
  WIDGET(Rect, Played_photo);  // it helps
  WIDGET(Rect, selected);
};
class GodBeastCell : public CellOf<GodBeastCellManifest> {};
REGISTER(GodBeastCell);

struct GodBeastMainPanelManifest {
  WIDGET(LoopVerticalScrollView, m_godBeastContent, GodBeastCell);
  WIDGET(Text, m_help_num);
  WIDGET(TriggerListener, m_add_button);
  WIDGET(SImage, m_go_beast_photo);
  WIDGET(Rect, m_god_beast_equip);   // the places "1" to "5"
  WIDGET(Rect, m_property_list);
  WIDGET(Rect, m_skillContent);
  WIDGET(TriggerListener, m_putdown_button);
  WIDGET(TriggerListener, m_callback_button);
  WIDGET(TriggerListener, m_helpfight_button);
  WIDGET(TriggerListener, m_equipbag_button);
};

// The great beasts, what the chosen one wears and gives, and which of them help.
class GodBeastMainPanel : public UIBase {
  HANDLER(GodBeastClick);
  HANDLER(ClickBeastEquip);
  HANDLER(OnSkillClick);
  GodBeastMainPanelManifest ui;
  int selectBeastPos = -1;
  std::vector<int> positions, skills;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.m_godBeastContent->SetHandler({this, &GodBeastMainPanel::ShowBeast});
    SetBtnClick(ui.m_putdown_button, {this, &GodBeastMainPanel::Ask<TakeAllFromBeast>});
    SetBtnClick(ui.m_helpfight_button, {this, &GodBeastMainPanel::Ask<CallBeast>});
    SetBtnClick(ui.m_callback_button, {this, &GodBeastMainPanel::Ask<SendBeastHome>});
    SetBtnClick(
        ui.m_equipbag_button, {this, [this](int, Ref<Node>) { OpenPanel(EquipGodBeast{.place = selectBeastPos}); }});
  }
  template <IsCommand Command>
  void Ask(int, Ref<Node>) {
    Send(Command{.beast = selectBeastPos});
  }
  void OnStart() override {
    SetGodBeastInfo();
    HelpFightBeastNum();
  }
  void Register() override {
    const Callback<void()> all{this, &GodBeastMainPanel::OnStart};
    Listen<BeastGear>(MainPlayer(), all);
    Listen(VIEW_ID_GODBEAST_EQUIP_BOX, all);
    Listen(VIEW_ID_GODBEAST_BAG, all);
    for (const GreatBeast& beast : GreatBeasts()) Listen(beast.self, prop::IsHelpFight, all);
    Listen(MainPlayer(), prop::CanCallGodBeastNum, {this, &GodBeastMainPanel::HelpFightBeastNum});
  }

  // The first one that helps is chosen, whatever was before.
  void SetGodBeastInfo() {
    positions.clear();
    bool isFound = false;
    for (const GreatBeast& beast : GreatBeasts()) {
      if (!beast) continue;
      positions.push_back(beast.position);
      if (isFound) continue;
      if (selectBeastPos < 1) selectBeastPos = beast.position;
      else if (beast.Helps()) {
        selectBeastPos = beast.position;
        isFound = true;
      }
    }
    ui.m_godBeastContent->ResumeInPlace(int(positions.size()));
    SetSelectBeastInfo();
  }
  void ShowBeast(Ref<LoopViewPoolCell> cell, int index) {
    const GreatBeast beast(positions.at(size_t(index)));
    if (!beast) return;
    auto& its = cell.As<GodBeastCell>()->ui;
    SetPhoto(its.beast_icon, beast.row->FaceID);
    ShowQuality(its.beast_bg, its.beast_frame, beast.row->Color);
    for (auto& picture : {its.beast_icon, its.beast_frame, its.beast_bg}) SetGrey(picture, !beast.IsFull());
    SetText(its.beast_name, GetLanguageText("name_" + std::to_string(beast.row->ID)));
    SetText(its.count, beast.Power());
    SetActive(its.Played_photo, beast.Helps());
    SetActive(its.selected, beast.position == selectBeastPos);
    ShowRedPoint(cell, beast.position);
  }

  void SetSelectBeastInfo() {
    GameItemUtil::SetPanelAllRedPoint(node, selectBeastPos);
    const GreatBeast beast(selectBeastPos);
    if (!beast) return;
    SetActive(ui.m_callback_button, beast.Helps());
    SetActive(ui.m_helpfight_button, !beast.Helps());
    SetPhoto(ui.m_go_beast_photo, beast.row->Photo);
    SetGrey(ui.m_go_beast_photo, !beast.IsFull());
    ShowGear(ui.m_god_beast_equip->node, beast, false);

    skills.clear();
    for (int skill : beast.row->skillList)
      if (ConfigManager::Get<SkillMainCfgLoader>()->Has(skill)) skills.push_back(skill);
    const auto places = ShowChildren(ui.m_skillContent->node, int(skills.size()));
    for (size_t i = 0; i < places.size(); ++i) SetPhoto({places[i], "icon"}, FindSkill(skills[i])->SkillIcon);

    std::map<std::string, float> added;  // by what is read
    for (auto& piece : beast.gear)
      for (const GameItemUtil::Gain& gain : GameItemUtil::GainsOf(piece)) added[gain.name] += gain.value;
    const auto lines = ShowChildren(ui.m_property_list->node, int(beast.row->baseProp.size()));
    for (size_t i = 0; i < lines.size(); ++i) {
      const int64_t own = beast.row->baseProp[i];
      const std::string name = GameItemUtil::GetPropertyLanguage(own).value_or("");
      SetText({lines[i], "property_name"}, name);
      SetText({lines[i], "num"},
          GameItemUtil::GetPropValueContent(
              GameItemUtil::GetPropertyType(own), GameItemUtil::GetPropertyValue(own), 1));
      SetText({lines[i], "add_num"},
          added.contains(name)
              ? GameItemUtil::GetPropValueContent(GameItemUtil::GetPropertyType(own), int(added[name]), 1)
              : "0");
    }
  }
  void HelpFightBeastNum() {
    const auto beasts = GreatBeasts();
    const int most = MainPlayer()->Get(prop::CanCallGodBeastNum);
    SetTextFormat(ui.m_help_num, "{0}/{1}", {int(std::ranges::count_if(beasts, &GreatBeast::Helps)), most});
  }

  void GodBeastClick(int, Ref<Node> cell) {
    const int index = ui.m_godBeastContent->GetIndex(cell);
    if (index < 0 || positions.at(size_t(index)) == selectBeastPos) return;
    selectBeastPos = positions[size_t(index)];
    ui.m_godBeastContent->Refresh();
    SetSelectBeastInfo();
  }
  void ClickBeastEquip(int, Ref<Node> place) { OfferToTakeOff(this, GreatBeast(selectBeastPos), place); }
  void OnSkillClick(int, Ref<Node> place) {
    if (const auto index = size_t(place->SiblingIndex()); index < skills.size())
      TipsUtil::OnlyShowTipsByID(skills[index]);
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

// One beast more may help, for a price.
class TherionMessagePanel : public UIBase {
  HANDLER(OnClickNeedItem);
  TherionMessagePanelManifest ui;
  int needItemId = 0, needItemCount = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_close_button, {this, [this](int, Ref<Node>) { Close(); }});
    SetBtnClick(ui.m_yes_button, {this, [this](int, Ref<Node>) {
      Send(LetMoreBeastsHelp());
      Close();
    }});
  }
  void OnStart() override {
    SetText(ui.m_prompt_label, GetLanguageText("text_ui_beast_2"));
    const std::string price = SystemValue("GodBeast", "AddBeastCost");
    const auto parts = Split(price, ',');
    if (parts.size() != 2) return;
    needItemId = ParseInt(parts[0]);
    needItemCount = ParseInt(parts[1]);
    const int64_t has = CountOf(needItemId, VIEW_ID_EQUIP_BAG);
    SetTextFormat(
        ui.m_need_num, has < needItemCount ? "<color=#ff0000>{0}</color>/{1}" : "{0}/{1}", {has, needItemCount});
    if (auto item = GameItemUtil::GetItemMainCfg(needItemId)) {
      SetPhoto(ui.m_item_photo, item->Photo);
      SetPhoto(ui.m_item_frame, Format("quality_{0}", {item->Color}));
    }
  }
  void OnClickNeedItem(int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(needItemId); }
};
REGISTER(TherionMessagePanel);
