#pragma once
#include "net/patience.h"
#include "tables/finds.h"
#include "tables/shops.h"
#include "ui/panel.h"

struct BoughtFromStore;

// A page of the treasure hunt where the player draws once or ten times. The prizes are put into the treasure bag; the
// page only shows them.

struct HuntPanelManifest {
  WIDGET(Text, LuckyValue);
  WIDGET(Text, HaveNum);       // the player's tickets
  WIDGET(SImage, BoughtImg1);  // the ticket's picture on both buttons
  WIDGET(SImage, BoughtImg2);
};

class HuntPanel : public UIBase {
  HANDLER(SeekForHelpBtnClick);

 public:
  static inline bool IsPlayTreasure = false;  // a draw is being shown; tabs and exit don't react until it ends

 protected:
  struct Kind {
    Hunt hunt;
    const char *showPrizes, *help;  // showPrizes is an operation of "BoxOpenUIPanel", help a language key
    const char* free;               // the text of the button when a draw is free
  };
  explicit HuntPanel(const Kind& kind) : kind_(kind) {}

  const Kind kind_;
  HuntPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<TreasureCfgLoader> loader_ = ConfigManager::Get<TreasureCfgLoader>();
  std::vector<Row<TreasureItemInfo>> rewardItems_;  // the prizes of the last draw
  const TreasurePool& Pool() const { return loader_->Pool(kind_.hunt); }
  const ConsumeItemInfo& Cost() const { return loader_->Cost(kind_.hunt); }
  std::string CostPhoto() const;

  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnDisable() override {
    IsPlayTreasure = false;
    awaited_ = 0;  // tickets that arrive later are kept
  }

  void Draw(int times);  // `times` is 1 or 10
  virtual bool IsPlaying() const { return IsPlayTreasure; }
  virtual void OnSent() {}      // called when the request has been sent
  virtual void OnResult() = 0;  // must call ShowRewards at the end
  bool IsFree() const { return NamesOf(kind_.hunt).lastFree && SecondsToFree() < 1; }
  std::string FreeText() const;  // the time until the next free draw
  bool& AutoBought() const;      // missing tickets are bought without a question; stays set until the game ends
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
  void AskToBuy(int count, int times);
  void OnDrawn(const std::vector<int32_t>& prizes);
  void OnBought(const BoughtFromStore& bought);
  void SeekForHelpBtnClick();

  bool isFreePlay_ = false;
  int awaited_ = 0;  // the number of draws for which tickets are being bought
  Patience buys_{1};  // ends if the server refuses; tickets that the player buys later are kept
  int had_ = 0;  // the number of tickets before that purchase
};
