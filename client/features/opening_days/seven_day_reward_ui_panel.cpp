#include "figures/show_models.h"
#include "services/activities/activity_page.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"

struct SevenDayItemManifest {
  WIDGET(Text, DayText);
  WIDGET(Text, NameText);
  WIDGET(Rect, Item);
  WIDGET(Rect, Effect);
  WIDGET(Rect, select);  // it is taken
};
class SevenDayItem : public CellOf<SevenDayItemManifest> {};
REGISTER(SevenDayItem);

struct SevenDayRewardUIPanelManifest {
  WIDGET(RenderRotation, weaponModel);
  WIDGET(RenderRotation, beautyModel);
};

// The same gifts for the first days on one small page: a tap takes what waits, else it tells about the thing.
class SevenDayRewardUIPanel : public ActivityPage<activity_template_7Loader, SevenDayItem> {
  HANDLER(Claim);
  FIELD(int, weaponShown, 20016201);  // the gift of the last day
  FIELD(int, figureShown);            // 0: none of the gifts is one
  static constexpr int SevenDayID = 1002;
  SevenDayRewardUIPanelManifest ui;

  int Chosen() override { return SevenDayID; }
  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    ActivityPage::OnStart();
    if (Shown().empty()) LogError("unable to read activity data");
    ShowWing(ui.weaponModel, weaponShown, uiName);
    if (ui.beautyModel) SetActive(ui.beautyModel->node->Parent(), figureShown > 0);  // with its frame
    if (figureShown > 0) ShowNpc(ui.beautyModel, figureShown, uiName);
  }

  void ShowRow(SevenDayItem& cell, const INewActvity& part, const ConditionRow& row) override {
    constexpr int glow = 8000052;
    SetText(cell.ui.DayText, GameItemUtil::GetLanguageThenFormat("activity_everyday_03", {part.Total_step}));
    const auto gifts = ForPlayer(row.itemInfoList);
    ShowFirst(cell.ui.Item, nullptr, gifts);
    SetText(cell.ui.NameText, gifts.empty() ? "" : GetLanguageText(Format("name_{0}", {gifts[0].configid})));
    SetActive(cell.ui.select, part.Status == NewActivityStatus::Completed);
    if (part.Status == NewActivityStatus::Suc) {
      PlayUIEffect(glow, cell.ui.Effect);
    } else {
      StopUIEffect(glow, cell.ui.Effect);
    }
  }
  void Claim(int, Ref<Node> cell) override {
    const Ref<INewActvity> part = PartOf(cell);
    if (!part) return;
    if (part->Status == NewActivityStatus::Suc) return ClaimRow(cell);
    if (const auto rewards = ForPlayer(RowOf(*part)->itemInfoList); !rewards.empty())
      TipsUtil::OnlyShowTipsByID(rewards[0].configid);
  }
};
REGISTER(SevenDayRewardUIPanel);
