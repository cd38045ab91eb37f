#include "figures/show_models.h"
#include "services/activities/activity_page.h"
#include "tables/activity_shows.h"

struct BugRewardUIPanelManifest {
  WIDGET(Text, m_label);
  WIDGET(RenderRotation, m_render);
};

// Something to look at, and what it is about: there is nothing to claim.
class BugRewardUIPanel : public ActivityPageBase {
  BugRewardUIPanelManifest ui;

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
    const UIMODEL_SHOWTYPE type = row ? row->model.showType : UIMODEL_SHOWTYPE::NONE;
    const bool isShown = type != UIMODEL_SHOWTYPE::NONE && type != UIMODEL_SHOWTYPE::PHOTO && type != UIMODEL_SHOWTYPE::FACTION;
    SetActive(ui.m_render, isShown);
    if (isShown) ShowModel(ui.m_render, int(type), ForPlayer(row->model), uiName, Seen::Whole);
  }
};
REGISTER(BugRewardUIPanel);
