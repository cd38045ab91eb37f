#pragma once
#include "tables/finds.h"
#include "tables/shops.h"
#include "ui/panel.h"

struct BoughtFromStore;

// A page of the finds on which one draws, once or ten times. What is won lies in the treasure bag; this only shows it.

struct HuntPanelManifest {
  WIDGET(Text, LuckyValue);
  WIDGET(Text, HaveNum);       // tickets that the player has
  WIDGET(SImage, BoughtImg1);  // their picture, on both buttons
  WIDGET(SImage, BoughtImg2);
};

class HuntPanel : public UIBase {
  HANDLER(SeekForHelpBtnClick);

 public:
  static inline bool IsPlayTreasure = false;  // a draw is being shown: the frame's tabs and its way out wait

 protected:
  struct Kind {
    Hunt hunt;
    const char *showPrizes, *help;  // an operation of "BoxOpenUIPanel"; a text
    const char* free;               // the text of a button that costs nothing
  };
  explicit HuntPanel(const Kind& kind) : kind(kind) {}

  const Kind kind;
  HuntPanelManifest ui;
  Ref<NetObject> player = MainPlayer();
  Ref<TreasureCfgLoader> loader = ConfigManager::Get<TreasureCfgLoader>();
  std::vector<Row<TreasureItemInfo>> rewardItems;  // of the last result
  const TreasurePool& Pool() const { return loader->Pool(kind.hunt); }
  const ConsumeItemInfo& Cost() const { return loader->Cost(kind.hunt); }
  std::string CostPhoto() const;

  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnDisable() override { IsPlayTreasure = false; }

  void Draw(int times);  // 1 or 10
  virtual bool IsPlaying() const { return IsPlayTreasure; }
  virtual void OnSent() {}      // the server has been asked
  virtual void OnResult() = 0;  // ends with ShowRewards
  bool IsFree() const { return NamesOf(kind.hunt).lastFree && SecondsToFree() < 1; }
  std::string FreeText() const;  // when the next draw costs nothing
  bool& AutoBought() const;      // the shop helps out, until the game ends
  virtual void OnAutoBought() {}
  virtual void TellLacking(int currency);
  void ShowLuck();
  void ShowRewards();

 private:
  int64_t SecondsToFree() const;
  Row<StoreCfg> Offer() const;
  int Held() const;
  void SetCostItemNum();
  void Bought(int count, int times);
  void PromitBought(int count, int times);
  void OnDrawn(const std::vector<int32_t>& prizes);
  void OnBought(const BoughtFromStore& bought);
  void SeekForHelpBtnClick();

  bool isFreePlay = false;
  int awaited_ = 0;  // draws that the player has tapped for, and whose price is being bought
};
