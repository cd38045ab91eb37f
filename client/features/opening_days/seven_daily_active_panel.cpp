#include "kits/activities/activity_with_details.h"
#include "kits/activities/showcase.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"

struct SevenDailyActiveCellManifest {
  WIDGET(Text, daily);
  WIDGET(SImage, icon);
  WIDGET(Rect, light);  // to be taken,
  WIDGET(Rect, get);    // and taken
  WIDGET(Rect, select);
};
class SevenDailyActiveCell : public CellOf<SevenDailyActiveCellManifest> {};
REGISTER(SevenDailyActiveCell);

struct SevenDailyActivePanelManifest {
  WIDGET(SImage, m_icon);
  WIDGET(RenderRotation, m_render);
  WIDGET(Text, m_name);
  WIDGET(Text, m_desc);
  WIDGET(Rect, m_LHSV);  // what the chosen day gives
  WIDGET(TriggerListener, GetBtn);
  WIDGET(Rect, taken);
  WIDGET(Rect, effectPos);
};

// A gift for each of the first days: all in a strip, and what the chosen one gives. Whoever opens it may say which day.
class SevenDailyActivePanel : public ActivityWithDetails<activity_template_7Loader, SevenDailyActiveCell> {
  HANDLER(Claim);
  static constexpr int gifts = 1002;
  SevenDailyActivePanelManifest ui;
  Showcase showcase_;
  int shown_ = 0, wanted_ = 0;

  int Chosen() override { return gifts; }
  void Init() override {
    ActivityWithDetails::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    shown_ = 0;
    std::tie(wanted_) = Given<int>();
    ActivityWithDetails::OnStart();
  }

  Ref<INewActvity> FirstChosen() const override {
    if (wanted_ >= 1 && wanted_ <= int(Shown().size())) return Shown()[size_t(wanted_ - 1)];
    for (NewActivityStatus status : {NewActivityStatus::Suc, NewActivityStatus::Init})
      if (auto day = std::ranges::find(Shown(), status, [](auto& part) { return part->Status; }); day != Shown().end())
        return *day;
    return Shown()[0];
  }

  void ShowRow(SevenDailyActiveCell& cell, const INewActvity& part, const ConditionRow& row) override {
    const auto rewards = ForPlayer(row.itemInfoList);
    SetText(cell.ui.daily,
        GameItemUtil::GetLanguageThenFormat(
            "activity_everyday_03", {GetLanguageText(Format("public_num_{0}", {part.Total_step}))}));
    if (!rewards.empty()) SetPhoto(cell.ui.icon, FindLook(rewards[0].configid).photo);
    SetActive(cell.ui.light, part.Status == NewActivityStatus::Suc);
    SetActive(cell.ui.get, part.Status == NewActivityStatus::Completed);
    SetActive(cell.ui.select, IsChosen(part));
  }

  void ShowChosen(const Ref<INewActvity>& part) override {
    const auto row = part ? RowOf(*part) : nullptr;
    SetActive(ui.m_LHSV, bool(row));
    SetActive(ui.GetBtn, part && part->Status != NewActivityStatus::Completed);
    SetActive(ui.taken, part && part->Status == NewActivityStatus::Completed);
    SetGrey(ui.GetBtn, !part || part->Status != NewActivityStatus::Suc);
    SetText(ui.m_name, row ? GetLanguageText(Format("text_sevenday_name_{0}", {part->Total_step})) : "");
    SetText(ui.m_desc,
        row ? GetLanguageText(Format("text_sevenday_{0}", {part->Total_step})) : GetLanguageText("system_91000062"));
    if (std::exchange(shown_, row ? row->activityId : 0) == (row ? row->activityId : 0)) return;
    SetActive(ui.m_icon, row && row->model.showType == UIMODEL_SHOWTYPE::PHOTO);
    SetActive(ui.m_render, false);
    if (!row) return;
    ShowItems(ui.m_LHSV, ForPlayer(row->itemInfoList));
    constexpr int picked = 8000084;
    PlayUIEffect(picked, ui.effectPos, SortTypeEnum::FRONT, true);
    if (row->model.showType == UIMODEL_SHOWTYPE::PHOTO) SetPhoto(ui.m_icon, ForPlayer(row->model));
    else showcase_.Show(ui.m_render, row->model, uiName);
  }
  void Claim(int, Ref<Node>) override {
    if (const Ref<INewActvity> part = ChosenPart(); part && part->Status == NewActivityStatus::Suc)
      NewActivityManage::GetNewActivityGift(gifts, part->ActivityKey);
  }
};
REGISTER(SevenDailyActivePanel);
