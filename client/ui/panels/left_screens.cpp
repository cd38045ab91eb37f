#include "ui/panels/left_screens.h"

#include "core/config/panel_tables.h"
#include "net/for_role.h"
#include "net/way_back.h"
#include "platform/text/input_field.h"
#include "ui/look/book_frame.h"
#include "ui/pages/tab_host.h"
#include "ui/panels/panel_manager.h"
#include "ui/panels/turns.h"

// Whoever has lost his connection finds the screens again that he had open, as he has left them: what he had chosen,
// and what he was typing. They stay as they are, hidden, and hear what has changed once all has been told again.
// Questions, tips and results belong to their moment, and end with it.

// Beside what he sets, such as how many of a thing he buys: a sheet with that is no question.
class SetByHand : public Component {};
REGISTER(SetByHand);

static bool IsOfMainScreen(const std::string& panel) {
  return StandsAs::Find(panel) || ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(panel);
}
static bool HasTypedText(const UIBase& panel) {
  return std::ranges::any_of(panel.node->GetAllBelow<InputField>(), [](const Ref<InputField>& field) {
    return field->WasEntered() && field->content != InputContent::Password && !field->text->empty();
  });
}
static bool WasThere(const UIBase& panel) {  // also behind a talk or a film, which hides it with its pages
  const Ref<TabHost> host = TabHost::Around(panel.uiName);
  return panel.node->IsActive() || panel.isOutOfSight || (host && WasThere(*host));
}
static bool Stays(const Ref<UIBase>& panel) {
  if (!panel || !WasThere(*panel) || IsOfMainScreen(panel->uiName)) return false;
  return TabHost::Around(panel->uiName) || panel.As<TabHost>() || panel->node->GetBelow<BookFrame>() ||
      panel->node->GetBelow<SetByHand>() || HasTypedText(*panel);
}

static void Take() {
  std::vector<Ref<UIBase>> taken = PanelManager::OpenPanels();
  std::erase_if(taken, [](const Ref<UIBase>& panel) { return !Stays(panel); });
  PanelManager::TakeAlong(taken);
  NetObjectManager::GoOnAsBefore();
}
// `below`: what lay there below them, and is open again.
static void Return(const std::vector<std::string>& below = {}) {
  std::vector<std::string> newer;  // has been told since, and stays on top
  for (const Ref<UIBase>& panel : PanelManager::OpenPanels())
    if (panel && panel->node->IsActive() && !IsOfMainScreen(panel->uiName) && !TabHost::Around(panel->uiName) &&
        !std::ranges::count(below, panel->uiName))
      newer.push_back(panel->uiName);
  const std::vector<Ref<UIBase>> taken = PanelManager::ShowTaken();
  NetObjectManager::TellChanges();
  for (const Ref<UIBase>& panel : taken) Guarded([&] { panel->UIReturn(); });
  for (const std::string& panel : newer) PanelManager::ShowPanel(panel);
}
static void Leave() {
  PanelManager::LeaveTaken();
  NetObjectManager::TellChanges();
}

class LeftScreens : public BrokenOff {
  void Keep() override {
    below_.clear();
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels()) {
      if (Stays(panel)) break;
      if (panel) below_.push_back(panel->uiName);
    }
    Take();
  }
  void GoOn() override { Return(below_); }
  void GiveUp() override { Leave(); }
  bool IsLast() const override { return true; }
  std::vector<std::string> below_;
};
REGISTER(LeftScreens);

class TakenScreens : public ManagerTemplate<TakenScreens> {
 public:
  ForRole<bool> areTaken;

 private:
  void InitManager() override {
    GameEventManager::RegisterEvent(GameEventTypes::MainUIReady, {this, [this](GameEventTypes, QuickVarList&) {
      if (WayBack::IsUnderWay()) return;  // he has lost his connection besides
      if (std::exchange(*areTaken, false)) Return();
      else Leave();
    }});
  }
};
REGISTER(TakenScreens);

void TakeScreensAlong() {
  Take();
  TakenScreens::Instance()->areTaken = true;
}
