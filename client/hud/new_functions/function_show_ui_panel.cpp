/*
 * Fills one of two screens for a new function, a plain picture or a model with stats, and leaves
 * by itself after a few seconds. InitData chooses the screen and starts the countdown; the button
 * and the countdown both end in OnExitBtnClick. That sends off the companion noted while the stats
 * were gathered, hands over to the flight panel and destroys this one.
 */
#include "figures/render_texture_manager.h"
#include "figures/show_models.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "records/skills.h"
#include "tables/companions.h"
#include "tables/growth.h"
#include "tables/mounts.h"
#include "tables/property_texts.h"
#include "tables/tricks.h"
#include "ui/openings/new_functions.h"
#include "ui/panel.h"

struct FunctionShowUIPanelManifest {
  WIDGET(Rect, m_SpeicialShow);
  WIDGET(Rect, m_NormalShow);
  WIDGET(Text, title);
  WIDGET(RenderRotation, m_uimodel);
  WIDGET(Rect, props);
  WIDGET(Rect, fightpower);
  WIDGET(Rect, describe);
};

// Presents what has just opened, over the whole screen: its picture and name for a moment, or the mount or companion
// that comes with it, and its stats. Then the icon flies to its button. A companion follows the player at once.
class FunctionShowUIPanel : public UIBase {
  enum Function { Mounts = 3, Pets = 10, Companions = 11, Styles = 14 };
  static constexpr const char* flight = "FunctionOpenUIPanel";

  FunctionShowUIPanelManifest ui;
  Row<FunctionShowCfg> functionShowCfg_;
  std::vector<int64_t> propList_;
  int showBeautyId_ = 0, showPetId_ = 0;  // the companion or pet that will follow the player; 0: none
  // Kept in seconds, so that OnEnable can start the whole countdown again.
  float shownFor_ = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { InitData(Given<ShowNewFunction>().function); }

  void InitData(int function) {
    functionShowCfg_ = ConfigManager::Get<FunctionShowCfgLoader>()->GetConfig(function);
    // The stats are only ever appended while a screen is filled, so the list has to start empty.
    propList_.clear();
    showBeautyId_ = showPetId_ = 0;
    // The fighting styles get the special screen even if their row names a picture, because they
    // show a figure instead.
    const bool isNormal =
        functionShowCfg_ && functionShowCfg_->OpenTypeType == int(ShowKind::Picture) && function != Styles;
    SetActive(ui.m_NormalShow, isNormal);
    SetActive(ui.m_SpeicialShow, functionShowCfg_ && !isNormal);
    if (!functionShowCfg_) return;
    if (isNormal) {
      ShowNormal();
    } else {
      ShowSpecial();
    }
    // Set before OnEnable, which reads it for the countdown.
    shownFor_ = isNormal ? 2.0f : 5.0f;
    OnEnable();
  }
  void OnEnable() override {  // the panel appears again after a choice has hidden it
    // Stops a countdown that is still running, so that an older one can't close the panel early.
    // Without a row none is started.
    StopRoutine("exit");
    if (functionShowCfg_) StartRoutine(AutoExitClick(shownFor_), "exit");
  }
  Routine AutoExitClick(float seconds) {
    co_await RealSeconds(seconds);
    OnExitBtnClick();
  }

  void ShowNormal() {
    SetPhoto({ui.m_NormalShow->node, "Image"}, functionShowCfg_->OpenTypeArg);
    SetText({ui.m_NormalShow->node, "nametext"}, GetLanguageText(functionShowCfg_->ShowTitle));
  }
  void ShowSpecial() {
    RenderTextureManager::ClearMultiRender(uiName);
    const int function = functionShowCfg_->ID;
    const char* animation = function == Mounts ? "20401001@yangti" : function == Companions ? "4500001@dance" : "";
    // The figure for a style is built from the player, so the row's model isn't used.
    if (function == Styles) {
      SetActive(ui.m_uimodel, true);
      ShowFigure(ui.m_uimodel, FighterOfStyle(), uiName);
    } else
      ShowModel(
          ui.m_uimodel, functionShowCfg_->OpenTypeType, functionShowCfg_->OpenTypeArg, uiName, Seen::Whole, animation);
    ShowPropAndFight();
    SetText(ui.title, GetLanguageText(functionShowCfg_->ShowTitle));
    SetActive(ui.describe, !functionShowCfg_->OpenText.empty());
    SetText(Ref<Node>(ui.describe->node), GetLanguageText(functionShowCfg_->OpenText));
  }

  // A copy of the player that shows the skills of the fighting style.
  static Ref<NetObject> FighterOfStyle() {
    Ref<NetObject> player = MainPlayer(), fighter = NetObjectManager::CreateClientObject(0);
    for (const char* property : {"RoleKey", "Head", "Sex", "Body", "Faction"})
      fighter->SetPropInt(property, player->GetPropInt(property));
    fighter->Set(prop::SpecialShowAnim, player->Get(prop::Sex) == 1 ? "1001_boy@puppet_show" : "");
    SkillBar bar;
    // These are the faction's skills for the first four places, not the ones the player has put on
    // the bar.
    for (int place = 0; place < 4; ++place)
      bar.skill[size_t(place)] =
          ConfigManager::Get<TricksPropCfgLoader>()->GetSkillIdByPos(player->Get(prop::Faction), place);
    SkillBar::Of(fighter).Add(bar);
    return fighter;
  }

  void ShowPropAndFight() {
    // For mounts, companions and pets the argument is the ID of what comes along. Other functions
    // add no stats, which hides both stat blocks below.
    const int function = functionShowCfg_->ID, what = ParseInt(functionShowCfg_->OpenTypeArg);
    if (function == Companions) showBeautyId_ = AddCompanion(what);
    if (function == Pets) showPetId_ = AddCompanion(what);
    // A mount has four fixed property fields, and 0 marks an unused one.
    if (auto mount = function == Mounts ? ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(what) : nullptr)
      for (int64_t property : {mount->AddProp0, mount->AddProp1, mount->AddProp2, mount->AddProp3})
        if (property != 0) propList_.push_back(property);
    SetActive(ui.fightpower, !propList_.empty());
    SetActive(ui.props, !propList_.empty());
    SetText({ui.fightpower->node, "Value"}, GameItemUtil::GetFightPowerByPropList(propList_));
    const auto& lines = ui.props->node->Children();
    for (size_t i = 0; i < lines.size(); ++i) {
      // Spare lines are hidden. Properties beyond the last line aren't listed, though they count
      // in the fight power above.
      SetActive(lines[i], i < propList_.size());
      if (i >= propList_.size()) continue;
      SetText(lines[i], GameItemUtil::GetPropertyLanguage(propList_[i]).value_or(""));
      SetText({lines[i], "value"}, "+" + GameItemUtil::GetProStr(propList_[i]));
    }
  }
  // Adds the stats of the companion's first level and returns its ID. If one of the rows leading
  // there is missing, it adds nothing and returns 0, so nobody is sent off on exit.
  int AddCompanion(int id) {
    auto model = ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(id);
    if (!model) return 0;
    auto level = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(model->ActiveID, 1);
    const auto row = level ? ConfigManager::Get<CommonGrowthPropCfgLoader>()->GetConfig(level->PropID) : nullptr;
    if (!row) return 0;
    for (const std::string& property : row->propArray) propList_.push_back(ToNumber<int64_t>(property).value_or(0));
    return model->ID;
  }

  HANDLER(OnExitBtnClick);
  OPERATION(OnExitBtnClick);
  void OnExitBtnClick() {
    // Taking the IDs out of their fields means a second call, by button or countdown, sends
    // nothing.
    TakeAlong(VIEW_ID_PET_BAG, std::exchange(showBeautyId_, 0), 1);
    TakeAlong(VIEW_ID_GROWTH_BOX, std::exchange(showPetId_, 0));
    if (GetPanel(flight)) {
      // The order matters: the first call aims the icon at its button, the second sends it off at
      // once, as a tap would.
      CallPanel(flight, "ShowFlyFunction");
      CallPanel(flight, "OnClickFuncBtn");
    }
    DestroyPanel(uiName);
  }
  static void TakeAlong(E_VIEW_ID_DEF view, int companion, std::optional<int> comesFree = {}) {
    // ID 0 means no companion, so no view is looked up. One that isn't in its view yet is passed
    // over without a message.
    Ref<NetView> box = companion != 0 ? NetObjectManager::GetView(view) : nullptr;
    Ref<NetObject> found = box ? box->GetViewObjectByID(companion) : nullptr;
    // The companion has been out before; now it would cost something.
    if (!found || found->Get(prop::Level) > 1) return;
    Send(RaiseCompanion{int(view), box->IndexOf(found), comesFree});
  }
};
REGISTER(FunctionShowUIPanel);
