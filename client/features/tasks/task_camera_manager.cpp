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

// Some tasks are told from close by: all panels step aside, and somebody has the whole picture for what he says. Links
// begin it by the name of this manager; the player's tap ends it, and so does the end of the scene.
class TaskCameraManager : public ManagerTemplate<TaskCameraManager> {
  OPERATION(StartPlay);  // config id of who speaks
  OPERATION(StopPlay);
  OPERATION(IsPlaying);
  OutOfSight others_;
  bool m_isPlaying_ = false;

  void InitManager() override {
    GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) {
      others_.End();
      m_isPlaying_ = false;
    }});
  }

 public:
  bool IsPlaying() const { return m_isPlaying_; }
  void StartPlay(int npc) {
    Ref<BaseEntity> who = EntityManager::FindEntityByConfigID(npc);
    if (m_isPlaying_ || !who) return;
    m_isPlaying_ = true;
    others_.HideAllBut({});  // a hint of the tutorial waits as well: it would close the talk
    if (!OpenPanel(ShowStoryTalk{.npc = npc})) StopPlay();
  }
  void StopPlay() {
    if (!std::exchange(m_isPlaying_, false)) return;
    ClosePanel("TaskCameraPanel");
    others_.End();
  }
};
REGISTER(TaskCameraManager);

// What somebody says there, and the button that ends it. Opened with his config id; 0 is the player himself.
class TaskCameraPanel : public UIBase {
  OPERATION(ShowConversation);
  OPERATION(HideConversation);
  FIELD(Ref<TriggerListener>, skipBtnListener);
  FIELD(Ref<Node>, conversationToggle);
  FIELD(Ref<Text>, nameLabel);
  FIELD(Ref<Text>, conversation);
  FIELD(Ref<RenderRotation>, uiModel);
  Ref<BaseEntity> cacheNpcEnt;
  int cacheTaskID = -1;
  bool isSubmitted = false;

  void Init() override {
    skipBtnListener->AddListener(PointerKind::Down, {this, &TaskCameraPanel::OnClickSkipBtn});
    HideConversation();
  }
  void OnStart() override { ShowConversation(Given<ShowStoryTalk>().npc); }
  void OnClose() override {
    TaskCameraManager::Instance()->StopPlay();  // whatever closes it, the other panels come back
    cacheNpcEnt = nullptr;
    if (uiModel) uiModel->SetRenderObject(nullptr);
  }

  void HideConversation() { SetActive(conversationToggle, false); }
  void ShowConversation(int npc) {
    cacheNpcEnt = EntityManager::FindEntityByConfigID(npc);
    if (!cacheNpcEnt) return;
    Ref<NetObject> player = MainPlayer();
    cacheTaskID = NpcTalk::GetTaskIDByCanSubmit(*cacheNpcEnt->netObject, *player);
    isSubmitted = cacheTaskID > 0;
    if (!isSubmitted) cacheTaskID = NpcTalk::GetTaskIDByCanAccept(*cacheNpcEnt->netObject, *player);
    SetText(nameLabel, npc ? GetLanguageText("name_" + std::to_string(npc)) : PlainText(player->Get(prop::Name)));
    SetText(conversation, cacheTaskID > 0 ? TaskTexts::Talk(cacheTaskID) : "");
    ShowModel(npc);
    SetActive(conversationToggle, true);
    NpcTalk::Speak(npc);
  }
  void ShowModel(int npc) {
    const Ref<NetObject> figure = npc ? MakeNpcFigure(npc) : MainPlayer();
    SetActive(uiModel, bool(figure));
    if (!figure || !uiModel) return;
    const bool isDressed = npc && figure->ConfigID() == 0;  // like a player
    uiModel->node->SetLocalScale(Vec3(isDressed ? 1.8f : 1));
    uiModel->SetRenderObject(isDressed ? RenderTextureManager::RenderPlayerEntity(figure, {0, -1.058f, 6}, {}, false)
                                       : RenderTextureManager::RenderNpcEntity(figure));
  }
  void OnClickSkipBtn() {
    const int task = cacheTaskID;
    const int64_t npc = cacheNpcEnt ? cacheNpcEnt->ID() : 0;
    Close();
    if (task <= 0 || npc == 0) return;
    if (isSubmitted) Send(HandInTask{.task = task, .npc = npc});
    else if (const auto row = FindTask(task); row && row->Line == int(TaskLineType::TASK_LINE_ESCORT))
      Send(AcceptTaskFrom{.task = task, .npc = npc});
    else AcceptTask(task, npc);
  }
};
REGISTER(TaskCameraPanel);
