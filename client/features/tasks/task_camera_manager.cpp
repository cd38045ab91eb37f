#include "entity/registry/entity_manager.h"
#include "features/tasks/close_up.h"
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
  std::unique_ptr<CloseUp> view_;
  OutOfSight others_;
  bool m_isPlaying_ = false;

  void InitManager() override {
    GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) {
      view_.reset();
      others_.End();
      m_isPlaying_ = false;
    }});
  }
  void OnDestroy() override { view_.reset(); }

 public:
  bool IsPlaying() const { return m_isPlaying_; }
  void StartPlay(int npc) {
    Ref<BaseEntity> who = EntityManager::FindEntityByConfigID(npc);
    if (m_isPlaying_ || !who) return;
    m_isPlaying_ = true;
    others_.HideAllBut({});
    view_ = std::make_unique<CloseUp>(who);
    if (!OpenPanel(ShowStoryTalk{.npc = npc})) StopPlay();
  }
  void StopPlay() {
    if (!std::exchange(m_isPlaying_, false)) return;
    view_.reset();
    ClosePanel("TaskCameraPanel");
    others_.End();
  }
};
REGISTER(TaskCameraManager);

struct TaskCameraPanelManifest {
  WIDGET(TriggerListener, skipBtnListener);
  WIDGET(Rect, conversationToggle);
  WIDGET(Text, nameLabel);
  WIDGET(Text, conversation);
};

// What somebody says there, and the button that ends it. Opened with his config id; 0 is the player himself.
class TaskCameraPanel : public UIBase {
  HANDLER(GoOn);  // a tap on the words does the same
  TaskCameraPanelManifest ui;
  Ref<BaseEntity> cacheNpcEnt;
  int cacheTaskID = -1;
  bool isSubmitted = false;

  void Init() override {
    ReadManifest(ui);
    ui.skipBtnListener->AddListener(PointerKind::Down, {this, &TaskCameraPanel::OnClickSkipBtn});
  }
  void OnStart() override { ShowConversation(Given<ShowStoryTalk>().npc); }
  void Register() override {
    Listen(MainPlayer(), prop::Dead, {this, [] {  // whoever falls leaves the talk; the task waits for him
      if (MainPlayer()->Get(prop::Dead) != 0) TaskCameraManager::Instance()->StopPlay();
    }});
  }
  void OnClose() override { cacheNpcEnt = nullptr; }

  void ShowConversation(int npc) {
    cacheNpcEnt = EntityManager::FindEntityByConfigID(npc);
    if (!cacheNpcEnt) return;
    Ref<NetObject> player = MainPlayer();
    cacheTaskID = NpcTalk::GetTaskIDByCanSubmit(*cacheNpcEnt->netObject, *player);
    isSubmitted = cacheTaskID > 0;
    if (!isSubmitted) cacheTaskID = NpcTalk::GetTaskIDByCanAccept(*cacheNpcEnt->netObject, *player);
    SetText(ui.nameLabel, npc ? GetLanguageText("name_" + std::to_string(npc)) : PlainText(player->Get(prop::Name)));
    SetText(ui.conversation, cacheTaskID > 0 ? TaskTexts::Talk(cacheTaskID) : "");
    SetActive(ui.conversationToggle, true);
    NpcTalk::Speak(npc);
  }
  void GoOn() { OnClickSkipBtn(0, nullptr); }
  void OnClickSkipBtn(int, Ref<Node>) {
    const int task = cacheTaskID;
    const int64_t npc = cacheNpcEnt ? cacheNpcEnt->ID() : 0;
    TaskCameraManager::Instance()->StopPlay();
    if (task <= 0 || npc == 0) return;
    if (isSubmitted) Send(HandInTask{.task = task, .npc = npc});
    else AcceptTask(task, npc);
  }
};
REGISTER(TaskCameraPanel);
