#pragma once
#include "net/server_time_manager.h"
#include "platform/widgets/toggle.h"
#include "tables/finds.h"
#include "tables/shops.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

struct BoughtFromStore;

// A page of the finds on which one draws, once or ten times. What is won lies in the treasure bag; this only shows it.

struct HuntPanelManifest {
  WIDGET(Text, LuckyValue);
  WIDGET(Text, HaveNum);              // tickets that the player has
  WIDGET(SImage, HaveImg);
  WIDGET(TriggerListener, OneTime);
  WIDGET(TriggerListener, TenTime);
  WIDGET(SImage, BoughtImg1);         // what a tap there costs
  WIDGET(SImage, BoughtImg2);
  WIDGET(Toggle, AutoBought);
};

class HuntPanel : public UIBase {
  OPERATION(Play);
  OPERATION(PlayWithTen);
  HANDLER(OnClickOne);
  HANDLER(OnClickTen);
  HANDLER(OnCostIconClick);
  HANDLER(SeekForHelpBtnClick);
  HANDLER(SetAuto);

 public:
  void Play();
  void PlayWithTen();

 protected:
  struct Kind {
    Hunt hunt;
    const char *showPrizes, *help;  // an operation of "BoxOpenUIPanel"; a text
    const char *once, *free, *tenTimes;  // texts of the buttons
  };
  explicit HuntPanel(const Kind& kind) : kind(kind) {}

  const Kind kind;
  HuntPanelManifest ui;
  Ref<NetObject> player = MainPlayer();
  Ref<TreasureCfgLoader> loader = ConfigManager::Get<TreasureCfgLoader>();
  const TreasurePool& Pool() const { return loader->Pool(kind.hunt); }
  const ConsumeItemInfo& Cost() const { return loader->Cost(kind.hunt); }
  bool isPlaying = false;  // the result is being shown

  void Init() override;
  void OnStart() override;
  void Register() override;
  virtual void Reveal(const std::vector<Row<TreasureItemInfo>>& prizes) = 0;  // ends with ShowRewards
  void ShowRewards();

 private:
  int64_t NextFree() const;
  bool HasFree() const { return NamesOf(kind.hunt).lastFree; }
  bool IsFree() const { return HasFree() && NextFree() <= ServerTimeManager::GetServerTime(); }
  Row<StoreCfg> Offer() const;
  int Held() const { return int(CountOf(Cost().ItemID)); }
  void Bought(int count);
  void PromitBought(int count);
  void Draw(int times, int bought);
  void ShowPrices();
  void OnResult(const std::vector<int32_t>& prizes);
  void OnBought(const BoughtFromStore& bought);
  void OnClickOne(int, Ref<Node>) { Play(); }
  void OnClickTen(int, Ref<Node>) { PlayWithTen(); }
  void OnCostIconClick(int, Ref<Node>);
  void SeekForHelpBtnClick(int, Ref<Node>);
  void SetAuto(bool on);

  std::vector<Row<TreasureItemInfo>> rewardItems;
  bool isFreePlay = false;
};
