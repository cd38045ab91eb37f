#include "entity/registry/entity_manager.h"
#include "features/tasks/npc_figure.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "play/input/npc_talk.h"
#include "records/tasks.h"
#include "services/tasks/begin_task.h"
#include "services/tasks/task_texts.h"
#include "ui/openings/tasks.h"
#include "ui/panel.h"

// Tells a part of a quest in a close-up. All panels are hidden, and an NPC fills the screen and speaks. Links start it
// by the name of this manager. It ends with a tap, or when the player leaves the scene.
class TaskCameraManager : public ManagerTemplate<TaskCameraManager> {
  OPERATION(StartPlay);  // takes the speaker's config ID
  OPERATION(StopPlay);
  OPERATION(IsPlaying);
  OutOfSight others_;
  bool isPlaying_ = false;

  void InitManager() override {
    GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) {
      others_.End();
      isPlaying_ = false;
    }});
  }

 public:
  bool IsPlaying() const { return isPlaying_; }
  void StartPlay(int npc) {
    Ref<BaseEntity> who = EntityManager::FindEntityByConfigID(npc);
    if (isPlaying_ || !who) return;
    isPlaying_ = true;
    others_.HideAllBut({});  // also the guide's hints, which would close the dialogue
    if (!OpenPanel(ShowStoryTalk{.npc = npc})) StopPlay();
  }
  void StopPlay() {
    if (!std::exchange(isPlaying_, false)) return;
    ClosePanel("TaskCameraPanel");
    others_.End();
  }
};
REGISTER(TaskCameraManager);

// The speaker's words, and the button that ends the close-up. Opened with the speaker's config ID; 0 is the player.
class TaskCameraPanel : public UIBase {
  OPERATION(ShowConversation);
  OPERATION(HideConversation);
  FIELD(Ref<TriggerListener>, skipBtnListener);
  FIELD(Ref<Node>, conversationToggle);
  FIELD(Ref<Text>, nameLabel);
  FIELD(Ref<Text>, conversation);
  FIELD(Ref<RenderRotation>, uiModel);
  Ref<BaseEntity> cacheNpcEnt_;
  int cacheTaskID_ = -1;
  bool isSubmitted_ = false;

  void Init() override {
    skipBtnListener->AddListener(PointerKind::Down, {this, &TaskCameraPanel::OnClickSkipBtn});
    HideConversation();
  }
  void OnStart() override { ShowConversation(Given<ShowStoryTalk>().npc); }
  void OnClose() override {
    // Shows the other panels again, even if something else has closed this one.
    TaskCameraManager::Instance()->StopPlay();
    cacheNpcEnt_ = nullptr;
    if (uiModel) uiModel->SetRenderObject(nullptr);
  }

  void HideConversation() { SetActive(conversationToggle, false); }
  void ShowConversation(int npc) {
    cacheNpcEnt_ = EntityManager::FindEntityByConfigID(npc);
    if (!cacheNpcEnt_) return;
    Ref<NetObject> player = MainPlayer();
    cacheTaskID_ = NpcTalk::GetTaskIDByCanSubmit(*cacheNpcEnt_->netObject, *player);
    isSubmitted_ = cacheTaskID_ > 0;
    if (!isSubmitted_) cacheTaskID_ = NpcTalk::GetTaskIDByCanAccept(*cacheNpcEnt_->netObject, *player);
    SetText(nameLabel, npc ? GetLanguageText("name_" + std::to_string(npc)) : PlainText(player->Get(prop::Name)));
    SetText(conversation, cacheTaskID_ > 0 ? TaskTexts::Talk(cacheTaskID_) : "");
    ShowModel(npc);
    SetActive(conversationToggle, true);
    NpcTalk::Speak(npc);
  }
  void ShowModel(int npc) {
    const Ref<NetObject> figure = npc ? MakeNpcFigure(npc) : MainPlayer();
    SetActive(uiModel, bool(figure));
    if (!figure || !uiModel) return;
    const bool isDressed = npc && figure->ConfigID() == 0;  // the NPC is dressed like a player
    uiModel->node->SetLocalScale(Vec3(isDressed ? 1.8f : 1));
    uiModel->SetRenderObject(isDressed ? RenderTextureManager::RenderPlayerEntity(figure, {0, -1.058f, 6}, {}, false)
                                       : RenderTextureManager::RenderNpcEntity(figure));
  }
  void OnClickSkipBtn() {
    const int task = cacheTaskID_;
    const int64_t npc = cacheNpcEnt_ ? cacheNpcEnt_->ID() : 0;
    Close();
    if (task <= 0 || npc == 0) return;
    if (isSubmitted_) Send(HandInTask{.task = task, .npc = npc});
    else if (const auto row = FindTask(task); row && row->Line == int(TaskLineType::TASK_LINE_ESCORT))
      Send(AcceptTaskFrom{.task = task, .npc = npc});
    else AcceptTask(task, npc);
  }
};
REGISTER(TaskCameraPanel);
