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

// Asks the player how the story goes on. Shows the face of the person who asks, and hides all other panels. Opened with
// the quest that asks, then the quests to choose from.
class TaskChoosePanel : public UIBase {
  HANDLER(ClickSend);
  FIELD(Refs<Text>, choose);  // the texts of the choices
  FIELD(Refs<TriggerListener>, click);  // the buttons of the choices
  static constexpr std::string_view Press_Name = "task_right_bg";  // the background of a pressed button, for white text
  TaskChoosePanelManifest ui;
  int task_ = 0;
  std::unique_ptr<CloseUp> view_;
  OutOfSight others_{this};

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    others_.HideAllBut({uiName});  // also the guide's hints, which would close this panel
    const auto given = Given<ChooseStory>();
    if (given.task > 0) Ask(given.task, given.ways);
  }
  OPERATION(SetTask);  // does the same if the panel is already open
  void SetTask(QuickVarList& args) {
    std::vector<int> ways;
    for (int i = 1; i < args.Count(); ++i) ways.push_back(args.GetInt(i));
    Ask(args.GetInt(0), ways);
  }
  void Ask(int asking, const std::vector<int>& ways) {
    task_ = asking;
    SetText(ui.title, GetLanguageText("event_name_" + std::to_string(task_)));
    SetText(ui.content, GetLanguageText("event_test_" + std::to_string(task_)));
    for (size_t i = 0; i < click.size(); ++i) {
      const bool isOffered = i < ways.size();
      SetActive(click[i], isOffered);
      if (!isOffered) continue;
      click[i]->node->name = std::to_string(i);
      if (i < choose.size()) SetText(choose[i], GetLanguageText("event_name_" + std::to_string(ways[i])));
    }
    Row<TaskMainCfg> row = FindTask(task_);
    view_ = std::make_unique<CloseUp>(row ? EntityManager::FindEntityByConfigID(row->SubmitNPC) : nullptr);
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
    Send(ChooseStoryWay{.task = task_, .way = KeyOf(button)});
    Close();
  }
  // Restores the usual view, however the panel was closed.
  void OnClose() override { view_.reset(); }
  void Destroy() override { OnClose(); }
};
REGISTER(TaskChoosePanel);
