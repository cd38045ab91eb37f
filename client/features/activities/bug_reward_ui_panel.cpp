#include "kits/activities/showcase.h"
#include "services/activities/activity_page.h"
#include "tables/activity_shows.h"

struct BugRewardUIPanelManifest {
  WIDGET(Text, m_label);
  WIDGET(RenderRotation, m_render);
};

// Something to look at, and what it is about: there is nothing to claim.
class BugRewardUIPanel : public ActivityPageBase {
  BugRewardUIPanelManifest ui;
  Showcase showcase_;

  void Init() override {
    ActivityPageBase::Init();
    ReadManifest(ui);
  }
  bool HasRow(const INewActvity&) const override { return true; }
  void Fill(const Ref<LoopViewPoolCell>&, const INewActvity&) override {}

  void OnStart() override {
    ActivityPageBase::OnStart();
    auto table = Menu().As<activity_template_5Loader>();
    const auto row = table && !Shown().empty() ? table->GetActivityRow(Shown()[0]->ActivityKey) : nullptr;
    SetText(ui.m_label, row ? row->Content : "");
    showcase_.Show(ui.m_render, row ? row->model : ShownModel(), uiName);
  }
};
REGISTER(BugRewardUIPanel);
