#pragma once
#include "platform/widgets/toggle.h"
#include "services/activities/activity_page.h"
#include "ui/openings/draws.h"
#include "ui/panel.h"

struct PrizesDrawn;
struct PrizeWinners;

// A page on which one draws for tickets, once or ten times. The shop sells them for gold.

struct DrawPageManifest {
  WIDGET(Text, m_needItem);  // tickets that the player has
  WIDGET(TriggerListener, one_button);
  WIDGET(TriggerListener, ten_button);
  WIDGET(SImage, oneIcon);   // what a tap there costs: tickets, or gold for those that are bought
  WIDGET(SImage, tenIcon);
  WIDGET(Text, onePrice);
  WIDGET(Text, tenPrice);
  WIDGET(Toggle, autoBuy);
};

class DrawPage : public ActivityPageBase {
  HANDLER(ClickOne);
  HANDLER(ClickTen);
  HANDLER(ClickReceive);
  HANDLER(SetAuto);

 public:

 protected:
  struct Kind {
    const char* tickets;  // a property of the player
    bool drawsAtOnce;  // with those that a tap has bought; else as soon as their number has risen
  };
  explicit DrawPage(const Kind& kind) : kind_(kind) { hasList = false; }

  virtual int TicketPrice() const = 0;                // in gold; 0: nobody sells them
  virtual void ShowWon(const std::vector<ItemInfo>& won) = 0;  // ends with EndDraw

  virtual void ShowLog(const std::string& /*lines*/) {}        // who has won what

  void Init() override;
  void OnStart() override;
  void Register() override;
  void ShowTime() override;
  void ShowTickets();
  void EndDraw() {
    isPlaying_ = false;
    ShowLog(log_);
  }

  bool HasRow(const INewActvity&) const override { return true; }
  void Fill(const Ref<LoopViewPoolCell>&, const INewActvity&) override {}

 private:
  int Tickets() const { return MainPlayer()->GetPropInt(kind_.tickets); }
  void Begin(int times);
  void OnTickets();
  void Draw(int times);
  void OnResult(const PrizesDrawn& drawn);
  void OnLog(const PrizeWinners& told);
  void ClickOne(int, Ref<Node>) { Begin(1); }
  void ClickTen(int, Ref<Node>) { Begin(10); }
  void ClickReceive(int, Ref<Node>) { OpenPanel(SeeDrawnPrizes{.lines = log_}); }
  void SetAuto(bool on);

  const Kind kind_;
  DrawPageManifest ui_;
  std::string log_;
  bool isPlaying_ = false;  // the result is being shown
};
