#include "figures/ui_model.h"
#include "platform/widgets/canvas_group.h"
#include "records/tasks.h"
#include "tables/scenes.h"
#include "tables/skill_clones.h"
#include "tables/tasks.h"
#include "ui/openings/world.h"
#include "ui/panel.h"

// Shows the title of a chapter when a role first comes to its place: a picture, a name and a story that appears letter
// by letter. It then fades out. A tap closes it at once. If a cutscene has hidden it, it starts again afterwards.
class ChaptersPromptPanel : public UIBase {
  static constexpr float hideTime = 2;
  Ref<CanvasGroup> canvas_;
  Ref<Node> bg_;
  Ref<UIModel> model_;
  Ref<Text> chaptername_, describe_;
  std::string story_;
  bool isHide_ = false;
  float countTime_ = 0;

  void Init() override {
    canvas_ = node->Get<CanvasGroup>();
    bg_ = GetTargetNode("bg");
    model_ = GetTargetComponent<UIModel>("RawImage");
    chaptername_ = GetTargetComponent<Text>("chapters_name");
    describe_ = GetTargetComponent<Text>("describe");
  }

  void OnStart() override {
    const std::optional<int> scene = Given<ShowLandTitle>().scene;
    auto row = scene ? ConfigManager::Get<SceneListCfgLoader>()->GetConfig(*scene) : nullptr;
    if (!row) return;
    if (row->ShowPicture.empty() || row->showLanguage.empty()) return OnDestroyEvent();
    SetActive({bg_, row->ShowPicture}, true);
    SetText(chaptername_, GetLanguageText(row->showLanguage[0]));
    story_ = row->showLanguage.size() > 1 ? GetLanguageText(row->showLanguage[1]) : "";
    ShowModel();
    Begin();
  }
  void OnEnable() override {
    if (chaptername_) Begin();
  }

  void Begin() {
    StopAllRoutines();
    SetText(describe_, "");
    if (canvas_) canvas_->opacity = 1;
    countTime_ = 0;
    isHide_ = false;
    StartRoutine(StartDescribe());
  }
  Routine StartDescribe() {
    for (int written = 1; written <= CharCount(story_); ++written) {
      SetText(describe_, SubText(story_, 0, written));
      co_await RealSeconds(0.1);
    }
    isHide_ = true;
  }

  void OnUpdate() override {
    if (!isHide_) return;
    countTime_ += FrameClock::FrameTime();
    if (countTime_ >= hideTime) return OnDestroyEvent();
    if (canvas_) canvas_->opacity = (hideTime - countTime_) / hideTime;
  }

  // Returns the model for the player's current ring quest, or "".
  std::string ModelName() const {
    auto row = ConfigManager::Get<RingMainCfgLoader>()->GetConfig(RingProgress::Of(MainPlayer())[0].ring);
    auto challenge = row ? ConfigManager::Get<SkillCloneCfgLoader>()->GetConfig(row->NeedEventID) : nullptr;
    return challenge ? challenge->ModelName : "";
  }

  void ShowModel() {
    if (!model_) return;
    const std::string ring = ModelName(), name = ring.empty() ? "312311" : ring;
    model_->ChangeObjectModel(name, Format("models/mdl_{0}.bundle", {name}));
    model_->objScale(Vec3(2.5f));
    if (!ring.empty()) model_->objPos({0, -0.3f, 0});
    model_->IsSwitch = true;
  }

  HANDLER(OnExitClick);
  void OnExitClick() {
    StopAllRoutines();
    OnDestroyEvent();
  }
};
REGISTER(ChaptersPromptPanel);
