#include <map>
#include <set>

#include "core/open_with.h"
#include "features/draws/draw_page.h"
#include "platform/device/random.h"
#include "platform/widgets/slider.h"
#include "services/draws/draw_lights.h"
#include "tables/activity_deals.h"
#include "ui/items/item_slot.h"
#include "ui/widgets/node_looks.h"

struct TimeLimitDrawPanelManifest {
  WIDGET(Rect, ItemTransforms);  // the board: a place for each prize
  WIDGET(Text, m_log);
  WIDGET(Rect, m_sureItem);      // what so many draws bring for certain
  WIDGET(Slider, m_slider);
  WIDGET(Text, steps);
  WIDGET(TriggerListener, m_getBtn);
  WIDGET(Rect, m_finish);
};

// A board of prizes. The light runs over it, and stays on what was won.
class TimeLimitDrawPanel : public DrawPage {
 public:
  TimeLimitDrawPanel() : DrawPage({"LotteryBuyNumber", false}) {}

 private:
  HANDLER(OnClickExchange);
  static constexpr int milestone = 2;
  TimeLimitDrawPanelManifest ui;
  std::vector<Ref<Node>> lights_;  // on the places of the board
  Ref<INewActvity> next_;          // the milestone that is shown

  void Init() override {
    DrawPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    ShowBoard();
    DrawPage::OnStart();
  }
  Ref<activity_template_12Loader> Table() const { return Menu().As<activity_template_12Loader>(); }

  void ShowBoard() {
    auto table = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(Chosen()).As<activity_template_12Loader>();
    const auto prizes = table ? table->GetItemIDList() : std::vector<::Draw>();
    lights_.clear();
    const auto places = ShowChildren(ui.ItemTransforms->node, int(prizes.size()));
    for (size_t i = 0; i < prizes.size(); ++i) {
      ShowItem({places[i], "equip"}, prizes[i].id, prizes[i].count);
      lights_.push_back(places[i]->Find("select"));
      lights_.back()->SetActive(false);
    }
  }

  // ---- what is certain

  int TicketPrice() const override {
    for (auto& part : Shown())
      if (auto row = Table() ? Table()->GetActivityRow(part->ActivityKey) : nullptr;
          row && row->treasureMark == milestone)
        return row->treasurePrice.Number(0);
    return 0;
  }
  void ShowMore() override {  // the first that has not been claimed, or the last
    next_ = nullptr;
    for (auto& part : Shown()) {
      auto row = Table() ? Table()->GetActivityRow(part->ActivityKey) : nullptr;
      if (!row || row->treasureMark != milestone) continue;
      next_ = part;
      if (part->Status != NewActivityStatus::Completed) break;
    }
    const bool isOver = !next_ || next_->Status == NewActivityStatus::Completed,
               isReached = next_ && next_->Cur_step >= next_->Total_step;
    ShowFirst(ui.m_sureItem, nullptr, next_ ? Table()->GetRewardByProf(next_->ActivityKey) : std::vector<ItemInfo>());
    SetActive(ui.m_finish, next_ && isOver);
    SetActive(ui.m_getBtn, !isOver && isReached);
    SetActive(ui.m_slider, !isOver && !isReached);
    if (!next_) return;
    SetSlider(ui.m_slider, next_->Total_step > 0 ? float(next_->Cur_step) / float(next_->Total_step) : 0);
    SetText(ui.steps, Format("{0}/{1}", {next_->Cur_step, next_->Total_step}));
  }
  void OnClickExchange(int, Ref<Node>) {
    if (next_ && next_->Status == NewActivityStatus::Suc)
      NewActivityManage::GetNewActivityGift(Activity(), next_->ActivityKey);
  }

  // ---- the draw

  size_t PlaceOf(const ItemInfo& won) const {
    const auto prizes = Table()->GetItemIDList();
    auto place = std::ranges::find_if(
        prizes, [&](auto& prize) { return prize.id == won.configid && prize.count == won.number; });
    return place == prizes.end() ? 0 : size_t(place - prizes.begin());
  }
  void ShowWon(const std::vector<ItemInfo>& won) override {
    if (lights_.size() < 2 || !Table()) return EndDraw();
    constexpr int flashes = 13, blinks = 5;
    std::vector<DrawLights::Light> show;
    for (auto& light : lights_) show.push_back({light, false, 0});
    std::set<size_t> lit;  // what was won before stays lit
    for (const ItemInfo& prize : won) {
      for (int i = 0; i < flashes; ++i) {
        const size_t any = size_t(Random::Game().Int(0, int(lights_.size()) - 1));
        show.push_back({lights_[any], true, 0.05});
        show.push_back({lights_[any], lit.contains(any), 0});
      }
      const size_t place = PlaceOf(prize);
      for (int i = 0; i < blinks; ++i) show.push_back({lights_[place], i % 2 == 0, 0.2});
      lit.insert(place);
    }
    if (won.size() > 1) show.push_back({nullptr, true, 0.3});
    DrawLights::On(node)->Play(std::move(show), {this, [this, won] {
      EndDraw();
      if (won.size() > 1) Tell(won);  // nobody could follow them all
    }});
  }
  static void Tell(const std::vector<ItemInfo>& won) {
    std::map<int, int> counts;
    for (const ItemInfo& prize : won) counts[prize.configid] += prize.number;
    OpenWith("BoxOpenUIPanel", "SetGetItems", {0, Things(counts.begin(), counts.end()).Text()});
  }
  void ShowLog(const std::string& lines) override { SetText(ui.m_log, lines); }
};
REGISTER(TimeLimitDrawPanel);
