#include "ui/panels/left_screens.h"

#include "core/config/panel_tables.h"
#include "net/for_role.h"
#include "net/way_back.h"
#include "platform/text/input_field.h"
#include "ui/lists/list_choice.h"
#include "ui/look/book_frame.h"
#include "ui/pages/tab_host.h"
#include "ui/panels/panel_manager.h"
#include "ui/panels/turns.h"

// Whoever has lost his connection finds the screens again that he had open, what he had chosen in their lists, and what
// he was typing there. Questions, tips and results belong to their moment, and stay closed.
namespace {
struct Left {
  std::string panel;
  UILAYER layer;
  Ref<QuickVarList> args;  // none: another one opens it
  Variant place;  // see KnowsItsPlace
  std::vector<std::any> choices;  // of its lists
  std::vector<std::pair<size_t, std::string>> texts;  // by the number of the field
};

std::vector<Ref<InputField>> FieldsOf(const UIBase& panel) { return panel.node->GetAllBelow<InputField>(); }

bool IsOfMainScreen(const std::string& panel) {
  return StandsAs::Find(panel) || ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(panel);
}
// A thing that it was opened for may be another one by then.
bool IsPlain(const QuickVarList& args) {
  for (int i = 0; i < args.Count(); ++i)
    if (args.GetVariant(i).type() == VariantType::OBJECT) return false;
  return true;
}

Ref<QuickVarList> ArgumentsOf(const Ref<UIBase>& panel) {
  const Ref<QuickVarList> args = New<QuickVarList>();
  if (const Ref<TabHost> host = panel.As<TabHost>()) host->AddWayBack(*args);
  else args->AddVarlist(panel->Data());
  return args;
}

class LeftScreens : public BrokenOff {
  void Keep() override {
    left_.clear();
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels())
      if (panel && panel->node->IsActive() && !IsOfMainScreen(panel->uiName)) KeepPanel(panel);
  }
  void KeepPanel(const Ref<UIBase>& panel) {
    Left left{.panel = panel->uiName, .layer = panel->uiLayer};
    const auto fields = FieldsOf(*panel);
    for (size_t i = 0; i < fields.size(); ++i)
      if (fields[i]->WasEntered() && fields[i]->content != InputContent::Password && !fields[i]->text->empty())
        left.texts.emplace_back(i, fields[i]->text);
    for (const Ref<ListChoice>& choice : panel->node->GetAllBelow<ListChoice>()) left.choices.push_back(choice->key());
    if (auto knows = dynamic_cast<const KnowsItsPlace*>(panel.get())) left.place = knows->Place();
    const bool isPage = bool(TabHost::Around(panel->uiName)),
               isScreen = panel.As<TabHost>() || panel->node->GetBelow<BookFrame>();
    if (!isPage && (isScreen || !left.texts.empty())) left.args = ArgumentsOf(panel);
    if (isPage || (left.args && IsPlain(*left.args))) left_.push_back(std::move(left));
  }

  void GoOn() override {
    const std::vector<Left> all = std::exchange(left_, {});
    std::vector<std::string> newer;  // has been told since, and stays on top
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels())
      if (panel && panel->node->IsActive() && !IsOfMainScreen(panel->uiName) && !TabHost::Around(panel->uiName))
        newer.push_back(panel->uiName);
    for (const Left& left : all) {
      if (!left.args || PanelManager::IsOpen(left.panel)) continue;
      PooledList args;
      args->AddVarlist(*left.args);
      PanelManager::OpenPanel(left.panel, left.layer, args);
    }
    for (const Left& left : all)
      if (const Ref<UIBase> panel = PanelManager::GetPanel(left.panel)) Guarded([&] { Restore(*panel, left); });
    for (const std::string& panel : newer) PanelManager::ShowPanel(panel);
  }
  static void Restore(UIBase& panel, const Left& left) {
    const auto choices = panel.node->GetAllBelow<ListChoice>();
    for (size_t i = 0; i < std::min(choices.size(), left.choices.size()); ++i) choices[i]->choose(left.choices[i]);
    if (auto knows = dynamic_cast<KnowsItsPlace*>(&panel)) knows->ReturnTo(left.place);
    const auto fields = FieldsOf(panel);
    for (auto& [field, text] : left.texts)
      if (field < fields.size()) fields[field]->text = text;
  }

  std::vector<Left> left_;
};
}  // namespace
REGISTER(LeftScreens);

class TakenScreens : public ManagerTemplate<TakenScreens> {
 public:
  ForRole<Ref<LeftScreens>> screens;

 private:
  void InitManager() override {
    GameEventManager::RegisterEvent(GameEventTypes::MainUIReady, {this, [this](GameEventTypes, QuickVarList&) {
      if (const Ref<LeftScreens> taken = std::exchange(*screens, nullptr)) Ref<BrokenOff>(taken)->GoOn();
    }});
  }
};
REGISTER(TakenScreens);

void TakeScreensAlong() {
  const Ref<LeftScreens> open = New<LeftScreens>();
  Ref<BrokenOff>(open)->Keep();
  TakenScreens::Instance()->screens = open;
}
