#include "entity/registry/entity_manager.h"
#include "features/tasks/close_up.h"
#include "records/tasks.h"
#include "tables/tasks.h"
#include "ui/openings/tasks.h"
#include "ui/panel.h"

struct TaskChoosePanelManifest {
  WIDGET(Text, title);
  WIDGET(Text, content);
};

// The story asks the player which way it goes on, before the face of whoever asks. Opened with the task that asks, then
// those to choose from; all other panels are hidden until he has.
class TaskChoosePanel : public UIBase {
  HANDLER(ClickSend);
  FIELD(Refs<Text>, choose);  // what can be chosen,
  FIELD(Refs<TriggerListener>, click);  // and the button of each
  static constexpr std::string_view Press_Name = "task_right_bg";  // the ground of a pressed one, for white letters
  TaskChoosePanelManifest ui;
  int task = 0;
  std::unique_ptr<CloseUp> view;
  OutOfSight others;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    others.HideAllBut({uiName});  // a hint of the tutorial waits as well: it would close this
    const auto given = Given<ChooseStory>();
    if (given.task > 0) Ask(given.task, given.ways);
  }
  OPERATION(SetTask);  // the same, for who has opened it already
  void SetTask(QuickVarList& args) {
    std::vector<int> ways;
    for (int i = 1; i < args.Count(); ++i) ways.push_back(args.GetInt(i));
    Ask(args.GetInt(0), ways);
  }
  void Ask(int asking, const std::vector<int>& ways) {
    task = asking;
    SetText(ui.title, GetLanguageText("event_name_" + std::to_string(task)));
    SetText(ui.content, GetLanguageText("event_test_" + std::to_string(task)));
    for (size_t i = 0; i < click.size(); ++i) {
      const bool isOffered = i < ways.size();
      SetActive(click[i], isOffered);
      if (!isOffered) continue;
      click[i]->node->name = std::to_string(i);
      if (i < choose.size()) SetText(choose[i], GetLanguageText("event_name_" + std::to_string(ways[i])));
    }
    Row<TaskMainCfg> row = FindTask(task);
    view = std::make_unique<CloseUp>(row ? EntityManager::FindEntityByConfigID(row->SubmitNPC) : nullptr);
  }
  void OnUpdate() override {
    for (const Ref<TriggerListener>& button : click) {
      if (!button) continue;
      const Ref<Graphic> target = button->targetGraphic ? button->targetGraphic : button->node->Get<Graphic>();
      const Ref<Image> ground = target.As<Image>();
      const Ref<Sprite> over = ground ? Ref<Sprite>(ground->overrideSprite) : nullptr;
      const bool isPressed = over && over->name == Press_Name;
      if (WidgetOf<Text> text{button->node, "Text"}) text->color = isPressed ? Color(1, 1, 1, 1) : Color(0, 0, 0, 1);
    }
  }
  void ClickSend(int, Ref<Node> button) {
    Send(ChooseStoryWay{.task = task, .way = ParseInt(button->name)});
    Close();
  }
  // Whatever closes it, the game is as before.
  void OnClose() override { view.reset(); }
  void Destroy() override { OnClose(); }
};
REGISTER(TaskChoosePanel);
