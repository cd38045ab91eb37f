#include "core/helpers/layer.h"
#include "entity/looks/player_preview.h"
#include "entity/registry/entity_manager.h"
#include "tables/skills.h"
#include "login/roles/style_introduction.h"
#include "login/roles/style_show.h"
#include "tables/roles.h"
#include "tables/tricks.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"

struct FactionShowPanelManifest : StyleIntroduction {
  WIDGET(TriggerListener, click);  // ends the preview
};

// Previews a fighting style that the player doesn't have. Only the player is visible, dressed for the style. A tap on
// one of the buttons "0" to "3" performs a skill. Each button has a "direction_ico" and the shade "CD". Opened with the
// style. When the panel closes, the player's look is restored.
class FactionShowPanel : public UIBase {
  HANDLER(ClickSkill);

  static constexpr float CDTime = 5;
  FactionShowPanelManifest ui;
  std::optional<PlayerPreview> preview_;
  Ref<StyleShow> show_;
  std::vector<int> skillList_;
  double skillStartTime_ = -CDTime;
  OutOfSight others_{this};

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.click, {this, [this] { End(); }});
  }
  void OnStart() override {
    const std::optional<int> wanted = Given<PreviewStyle>().style;
    if (!wanted) return;
    const int style = *wanted;
    others_.HideAllBut({uiName, "GuidePanel"});
    preview_.emplace();  // ends an earlier preview first
    preview_->Show(style);
    show_ = New<StyleShow>(EntityManager::MainPlayer());
    ShowSkills(style);
    for (auto& [id, role] : ConfigManager::Get<RoleKeyCfgLoader>()->GetData())
      if (role.TricksID == style) return ui.Show(role);
  }
  void ShowSkills(int style) {
    constexpr int buttons = 4;
    skillList_.clear();
    auto rows = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style);
    for (int i = 0; rows && i < std::min(buttons, int(rows->size())); ++i) {
      const int skill = (*rows)[size_t(i)].SkillID;
      if (!FindSkill(skill)) continue;
      skillList_.push_back(skill);
      SetPhoto({node, std::to_string(i) + "/direction_ico"}, SkillIcon(skill));
    }
    if (!skillList_.empty()) StartRoutine(Begin(skillList_.back()), "Begin");
  }
  Routine Begin(int skill) {  // waits until the clothes are loaded
    co_await Seconds(1);
    Play(skill);
  }
  void Play(int skill) {
    skillStartTime_ = FrameClock::Now();
    StartRoutine(show_->PerformOne(skill), "Play");
  }
  void ClickSkill(int, Ref<Node> button) {
    const size_t place = size_t(KeyOf(button));
    if (!preview_ || skillList_.empty() || FrameClock::Now() - skillStartTime_ < CDTime) return;
    Play(skillList_[place < skillList_.size() ? place : 0]);
  }

  void OnUpdate() override {
    if (!preview_) return;
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopMove();
    const float left = 1 - float(FrameClock::Now() - skillStartTime_) / CDTime;
    for (int i = 0; i < 4; ++i) {
      WidgetOf<Image> shade{node, std::to_string(i) + "/CD"};
      SetActive(Ref<Image>(shade), left > 0);
      if (shade && left > 0) shade->fillAmount = left;
    }
  }

  // Closes the preview, and opens the panel that has offered it.
  void End() {
    const int style = Given<PreviewStyle>().style.value_or(0);
    Close();
    if (style == 1009) OpenPanel("InitialRechargeUIPanel");
    if (style == 1005) OpenPanel("ExtremePackPanel");
  }
  void OnClose() override { PutBack(); }
  void Destroy() override { PutBack(); }
  void PutBack() {
    if (!preview_) return;
    StopAllRoutines();
    show_ = nullptr;
    preview_.reset();
  }
};
REGISTER(FactionShowPanel);
