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
  Ref<CanvasGroup> m_canvas;
  Ref<Node> bg;
  Ref<UIModel> model;
  Ref<Text> chaptername, describe;
  std::string story;
  bool isHide = false;
  float countTime = 0;

  void Init() override {
    m_canvas = node->Get<CanvasGroup>();
    bg = GetTargetNode("bg");
    model = GetTargetComponent<UIModel>("RawImage");
    chaptername = GetTargetComponent<Text>("chapters_name");
    describe = GetTargetComponent<Text>("describe");
  }

  void OnStart() override {
    const std::optional<int> scene = Given<ShowLandTitle>().scene;
    auto row = scene ? ConfigManager::Get<SceneListCfgLoader>()->GetConfig(*scene) : nullptr;
    if (!row) return;
    if (row->ShowPicture.empty() || row->showLanguage.empty()) return OnDestroyEvent();
    SetActive({bg, row->ShowPicture}, true);
    SetText(chaptername, GetLanguageText(row->showLanguage[0]));
    story = row->showLanguage.size() > 1 ? GetLanguageText(row->showLanguage[1]) : "";
    ShowModel();
    Begin();
  }
  void OnEnable() override {
    if (chaptername) Begin();
  }

  void Begin() {
    StopAllRoutines();
    SetText(describe, "");
    if (m_canvas) m_canvas->opacity = 1;
    countTime = 0;
    isHide = false;
    StartRoutine(StartDescribe());
  }
  Routine StartDescribe() {
    for (int written = 1; written <= CharCount(story); ++written) {
      SetText(describe, SubText(story, 0, written));
      co_await RealSeconds(0.1);
    }
    isHide = true;
  }

  void OnUpdate() override {
    if (!isHide) return;
    countTime += FrameClock::FrameTime();
    if (countTime >= hideTime) return OnDestroyEvent();
    if (m_canvas) m_canvas->opacity = (hideTime - countTime) / hideTime;
  }

  // Returns the model for the player's current ring quest, or "".
  std::string ModelName() const {
    auto row = ConfigManager::Get<RingMainCfgLoader>()->GetConfig(RingProgress::Of(MainPlayer())[0].ring);
    auto challenge = row ? ConfigManager::Get<SkillCloneCfgLoader>()->GetConfig(row->NeedEventID) : nullptr;
    return challenge ? challenge->ModelName : "";
  }

  void ShowModel() {
    if (!model) return;
    const std::string ring = ModelName(), name = ring.empty() ? "312311" : ring;
    model->ChangeObjectModel(name, Format("models/mdl_{0}.bundle", {name}));
    model->objScale(Vec3(2.5f));
    if (!ring.empty()) model->objPos({0, -0.3f, 0});
    model->IsSwitch = true;
  }

  HANDLER(OnExitClick);
  void OnExitClick() {
    StopAllRoutines();
    OnDestroyEvent();
  }
};
REGISTER(ChaptersPromptPanel);
