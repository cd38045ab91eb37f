#include "effects/effect_manager.h"
#include "figures/ui_model.h"
#include "net/network_manager.h"
#include "properties/god_weapons.h"
#include "records/god_weapons.h"
#include "tables/god_weapons.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "tables/skills.h"
#include "ui/buttons/auto_raise.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/rising_lines.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/motion/slider_moves.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct GodWeaponCellManifest {
  WIDGET(SImage, iconImage);
  WIDGET(Text, nameText);
  WIDGET(Text, levelText);
  WIDGET(Rect, chosen);
  WIDGET(Rect, useToggle);  // it is in use
  WIDGET(Rect, sealTran);  // it sleeps
};
class GodWeaponCell : public CellOf<GodWeaponCellManifest> {};
REGISTER(GodWeaponCell);

struct GodWeaponPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, GodWeaponCell);
  WIDGET(UIModel, RawImage);
  WIDGET(Text, name);
  WIDGET(Rect, gains);
  WIDGET(Rect, skills);              // what its levels teach
  WIDGET(Text, skill_name);          // what it does while it is in use
  WIDGET(Text, skill_detailed);
  WIDGET(Rect, consume);             // for one that is awake
  WIDGET(Text, EXP);
  WIDGET(Slider, expSlider);
  WIDGET(Rect, goods);               // what it eats; a tap chooses
  WIDGET(Text, consume_name);        // the chosen one
  WIDGET(TriggerListener, Level_button);
  WIDGET(TriggerListener, Level_button3);  // goes on by itself
  WIDGET(TriggerListener, use_button);
  WIDGET(Rect, deblocking);          // for one that sleeps
  WIDGET(Rect, price);
  WIDGET(TriggerListener, Activation_button);
  WIDGET(Rect, effect);
};

// Weapons with names: what wakes them, what they eat and what they teach. The arguments may name one, and its food.
class GodWeaponPanel : public UIBase {
  HANDLER(ChooseWeapon);
  HANDLER(ChooseFood);
  HANDLER(OnClickSkill);
  GodWeaponPanelManifest ui;
  AutoRaise raises;  // one meal after the other
  int weapon = 1, food = 0, shownLevel = 0;
  float shownShare = 0;

  void Init() override {
    ReadManifest(ui);
    raises = {ui.Level_button3, "text_auto_play_001", "text_stop_auto_002"};
    FollowRedPoints(node);
    ui.VerticalScrollView->SetHandler({this, &GodWeaponPanel::ShowWeapon});
    SetBtnClick(ui.Level_button3, {this, &GodWeaponPanel::AutoAddFidghtLevel});
    SetBtnClick(ui.Level_button, {this, [this](int, Ref<Node>) {
      Feed(true);
      raises.Turn(false);
    }});
    SetBtnClick(ui.Activation_button, {this, &GodWeaponPanel::ClickActivation});
    SetBtnClick(ui.use_button, {this, [this](int, Ref<Node>) {
      if (auto row = Chosen()) Send(UseGodWeaponSkill{row->Skill});
    }});
  }
  void OnStart() override {
    raises.Turn(false);
    const auto [shown, wanted] = Given<int, int>();
    weapon = std::max(1, shown);
    shownLevel = 0;
    food = 0;
    auto row = Chosen();
    if (row && wanted >= 1 && wanted <= int(row->consumeItem.size())) food = row->consumeItem[size_t(wanted - 1)];
    ui.VerticalScrollView->Resume(int(ConfigManager::Get<FantasySkillCfgLoader>()->GetData().size()));
    Show(true);
  }
  void OnEnable() override {
    if (shownLevel > 0) Show(false);
  }  // what has come while another page was open
  void Register() override {
    Listen<GodWeapons>(MainPlayer(), {this, [this] {
      if (node->IsActive()) Show(false);
    }});
    Listen(MainPlayer(), prop::GodWeaponSkillID, {this, [this] {
      if (node->IsActive()) Show(false);
    }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] { Show(false); }});  // its food lies there
    Listen<GodWeaponFed>({this, [this] {
      if (raises.isOn) StartRoutine(WaitTime());
    }});
  }

  Row<FantasySkillCfg> Chosen() const { return ConfigManager::Get<FantasySkillCfgLoader>()->GetInfoById(weapon); }
  static GodWeapons Own(int weapon) { return *GodWeapons::Find(MainPlayer(), weapon); }
  static std::string LevelText(int level) { return GameItemUtil::GetLanguageThenFormat("PanelTextTools_95", {level}); }
  static bool IsInUse(const FantasySkillCfg& row) { return MainPlayer()->Get(prop::GodWeaponSkillID) == row.Skill; }

  void ShowWeapon(Ref<LoopViewPoolCell> cell, int index) {
    const int id = index + 1;
    auto row = ConfigManager::Get<FantasySkillCfgLoader>()->GetInfoById(id);
    if (!row) return;
    auto& its = cell.As<GodWeaponCell>()->ui;
    SetActive(its.chosen, id == weapon);
    if (!GodWeapons::Has(MainPlayer(), id)) return;
    const GodWeapons own = Own(id);
    SetPhoto(its.iconImage, row->Photo);
    SetActive(its.sealTran, !own.open);
    SetText(its.nameText, GetLanguageText("GodWeaponPanel_" + std::to_string(id)));
    SetText(its.levelText, own.open ? LevelText(own.level) : GetLanguageText("PanelTextTools_50"));
    SetActive(its.useToggle, IsInUse(*row));
    ShowRedPoint(cell, id);
  }
  void Show(bool isNew) {
    auto row = Chosen();
    if (!row || !GodWeapons::Has(MainPlayer(), weapon)) return;
    const GodWeapons own = Own(weapon);
    constexpr int risen = 8000087;
    const int before = std::exchange(shownLevel, own.level),
              levels = isNew || before < 1 ? 0 : std::max(0, own.level - before);
    if (levels > 0) PlayUIEffect(risen, ui.effect, SortTypeEnum::FRONT, true);
    ui.VerticalScrollView->Refresh();
    if (isNew) ChangeManOrWoman(row->ModelName);
    SetText(ui.name, GetLanguageText("GodWeaponPanel_" + std::to_string(weapon)));
    SetActive(ui.consume, own.open != 0);
    SetActive(ui.deblocking, own.open == 0);

    const int64_t asleep[] = {row->AddProp0, row->AddProp1, row->AddProp2};
    RisingLines lines;
    for (size_t i = 0; i < std::size(asleep); ++i) {
      const int64_t now = own.open ? own.property[i] : asleep[i];
      if (now <= 0) continue;
      const int type = GameItemUtil::GetPropertyType(now),
                growth = ConfigManager::Get<GodWeaponAttributeFormulaCfgLoader>()->GrowthAt(
                    row->FormulaID, own.level + 1, i);
      lines.push_back({GameItemUtil::GetPropertyLanguage(now).value_or(""), GameItemUtil::GetProStr(now),
          own.open ? "+" + GameItemUtil::GetProStr(type, float(growth)) : ""});
    }
    ShowRising(ui.gains->node, lines);
    const auto learned = row->LevelSkills();
    const auto places = ShowChildren(ui.skills->node, int(learned.size()));
    for (size_t i = 0; i < places.size(); ++i) {
      auto skill = FindSkill(learned[i].second);
      const bool isClosed = own.level < learned[i].first;
      places[i]->name = std::to_string(learned[i].second);
      SetPhoto({places[i], "icon"}, skill ? skill->SkillIcon : "");
      SetText({places[i], "about"}, LevelText(learned[i].first));
      SetGrey(places[i], isClosed);
      SetActive({places[i], "lock"}, isClosed);
    }
    SetText(ui.skill_name, GetLanguageText("skill_name_" + std::to_string(row->Skill)));
    SetText(ui.skill_detailed, GetLanguageText("skill_description_" + std::to_string(row->Skill)));
    if (!own.open) return ShowPrice(*row);
    ShowExperience(*row, own, levels, isNew ? 0 : 0.5f);
    ShowFood(*row, true);
  }
  void ChangeManOrWoman(const std::string& model) {
    struct Stand {
      std::string_view model;
      Vec3 place;
      float size;
    };
    constexpr Stand stands[] = {
        {"3000001", {0, -1.55f, 0}, 1.5f}, {"3000002", {0.34f, -1.2f, 0.17f}, 1.9f}, {"3000004", {0, -1.08f, 0}, 1}};
    ui.RawImage->ChangeObjectModel(model, Format(EffectManager::effectBundlePath, {model}));
    for (const Stand& stand : stands)
      if (stand.model == model) {
        ui.RawImage->objPos(stand.place);
        ui.RawImage->objScale(Vec3(stand.size));
        ui.RawImage->IsSwitch = false;
      }
  }
  static std::string Coloured(bool isEnough, const std::string& text) {
    return Format("<color={0}>{1}</color>", {isEnough ? "#00FF00" : "#FF0000", text});
  }
  void ShowPrice(const FantasySkillCfg& row) {
    const int64_t has = CountOf(row.itemID);
    ShowItem(ui.price, FindLook(row.itemID), Coloured(has >= row.itemNum, Format("{0}/{1}", {has, row.itemNum})));
  }
  void ShowExperience(const FantasySkillCfg& row, const GodWeapons& own, int levels, float seconds) {
    const int need = row.Need(own.level);
    SetTextFormat(ui.EXP, "{0}/{1}", {own.exp, need});
    const float share = need > 0 ? float(own.exp) / float(need) : 0;
    if (seconds > 0 && levels == 0 && share == shownShare) return;  // it is on its way there
    shownShare = share;
    if (ui.expSlider) ui.expSlider->node->GetOrAdd<SliderMove>()->StartSlider(share, levels, seconds);
  }
  void ShowFood(const FantasySkillCfg& row, bool takesAny) {
    if (!raises.isOn) {  // the first that there is
      auto there = std::ranges::find_if(row.consumeItem, [](int item) { return CountOf(item) > 0; });
      if (there != row.consumeItem.end()) food = *there;
      else if (takesAny && !row.consumeItem.empty()) food = row.consumeItem.front();
    }
    ShowChosenFood(row);
  }
  void ShowChosenFood(const FantasySkillCfg& row) {
    SetLanguageTextFormat(ui.consume_name, "PanelTextTools_96", {GameItemUtil::GetItemName(food)});
    const auto places = ShowChildren(ui.goods->node, int(row.consumeItem.size()));
    for (size_t i = 0; i < places.size(); ++i) {
      const int64_t count = CountOf(row.consumeItem[i]);
      ShowItem({places[i], "slot"}, FindLook(row.consumeItem[i]), Coloured(count > 0, std::to_string(count)));
      SetActive({places[i], "chosen"}, row.consumeItem[i] == food);
    }
    SetActive(ui.use_button, !IsInUse(row));
  }
  void ClickActivation(int, Ref<Node>) {
    auto row = Chosen();
    if (!row) return;
    if (CountOf(row->itemID) >= row->itemNum) return Send(WakeGodWeapon{weapon});
    GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
    TipsUtil::OnlyShowTipsByID(row->itemID);
  }
  void AutoAddFidghtLevel(int, Ref<Node>) {
    raises.Turn(!raises.isOn);
    Feed(true);
    if (raises.isOn) Feed(false);
  }
  Routine WaitTime() {
    co_await Seconds(0.01);
    if (raises.isOn) Feed(false);
  }
  void Feed(bool showsTips) {
    if (CountOf(food) > 0) return Send(FeedGodWeapon{weapon, food});
    if (showsTips) TipsUtil::OnlyShowTipsByID(food);
    raises.Turn(false);
    GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
    if (auto row = Chosen()) ShowFood(*row, false);
  }
  void ChooseWeapon(int, Ref<Node> cell) {
    const int index = ui.VerticalScrollView->GetIndex(cell);
    if (index < 0 || weapon == index + 1) return;
    if (raises.isOn) AutoAddFidghtLevel(0, nullptr);
    weapon = index + 1;
    Show(true);
  }
  void OnClickSkill(int, Ref<Node> place) { TipsUtil::OnlyShowTipsByID(KeyOf(place)); }
  void ChooseFood(int, Ref<Node> place) {
    auto row = Chosen();
    auto& places = ui.goods->node->Children();
    const auto index = size_t(std::ranges::find(places, place) - places.begin());
    if (!row || index >= row->consumeItem.size()) return;
    if (std::exchange(food, row->consumeItem[index]) == food) return TipsUtil::OnlyShowTipsByID(food);
    ShowChosenFood(*row);
  }
};
REGISTER(GodWeaponPanel);

class GodWeaponSelectPanel : public UIBase {
  HANDLER(OnclickEvent);
  void OnclickEvent(int, Ref<Node>) {
    ClosePanel("GodWeaponPanel");
    Close();
  }
};
REGISTER(GodWeaponSelectPanel);
