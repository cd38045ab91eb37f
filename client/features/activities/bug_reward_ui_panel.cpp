/*
 * Looks up the row for the activity's first part and shows its text, its model and the activity's
 * time. Init only binds the widgets; the content comes with GetTimeLimitList, which gets the
 * activity's id.
 */
#include "kits/activities/showcase.h"
#include "services/activities/activity_time.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activity_shows.h"
#include "ui/panel.h"

struct BugRewardUIPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(Text, m_label);
  WIDGET(RenderRotation, m_render);
};

// Shows a model and a text about it. There is nothing to claim.
class BugRewardUIPanel : public UIBase {
  OPERATION(GetTimeLimitList);

  void Init() override { ReadManifest(ui); }
  void GetTimeLimitList(int activity) {
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
    const auto table = FindActivity<activity_template_5Loader>(activity);
    const auto row = parts && table ? table->GetActivityRow(parts->front()->ActivityKey) : nullptr;
    // Without a record, a table or a row the panel keeps what it showed before.
    if (!row) return;
    SetText(ui.m_label, row->Content);
    // Works on a copy, so the change of type below doesn't reach the table's row.
    ShownModel model = row->model;
    if (model.showType == UIMODEL_SHOWTYPE::FACTION) model.showType = UIMODEL_SHOWTYPE::NONE;
    showcase_ = Showcase();  // the player may hold another weapon now
    showcase_.Show(ui.m_render, model, uiName, Vec3(0));
    ShowActivityTime(ui.m_time, activity);
  }

  BugRewardUIPanelManifest ui;
  Showcase showcase_;
};
REGISTER(BugRewardUIPanel);
