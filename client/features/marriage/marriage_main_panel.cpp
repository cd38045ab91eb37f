#include "features/marriage/couple.h"
#include "figures/render_rotation.h"
#include "net/network_manager.h"
#include "records/guild.h"
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct MarriageMainPanelManifest {
  WIDGET(Text, Intimacy);
  WIDGET(Text, heartLockText);
  WIDGET(Text, marryDayNum);
  WIDGET(Text, babyProgressText);
  WIDGET(TriggerListener, babyInfoBtn);
  WIDGET(TriggerListener, coupleTitleBtn);
  WIDGET(TriggerListener, seekForMarryBtn);
  WIDGET(TriggerListener, rankingBtn);
  WIDGET(TriggerListener, contribution);  // strength for the partner
  WIDGET(Text, femaleName);
  WIDGET(Text, maleName);
  WIDGET(Text, femaleBoxState);           // who has given a treasure box
  WIDGET(Text, maleBoxState);
  WIDGET(RenderRotation, femalePhoto);
  WIDGET(RenderRotation, malePhoto);
  WIDGET(SRawImage, femaleUnknown);
  WIDGET(SRawImage, maleUnknown);
  WIDGET(Rect, effect);
};

// The couple: both side by side, since when they are married, and how far they have come together. Who has nobody yet
// sees an outline beside him.
class MarriageMainPanel : public UIBase {
  MarriageMainPanelManifest ui;
  static constexpr int hearts = 8000080;

  struct Side {
    Ref<Text> name, box;
    Ref<RenderRotation> figure;
    Ref<SRawImage> unknown;
  };
  Side SideOf(int sex) const {
    return sex == Couple::Man ? Side{ui.maleName, ui.maleBoxState, ui.malePhoto, ui.maleUnknown}
                              : Side{ui.femaleName, ui.femaleBoxState, ui.femalePhoto, ui.femaleUnknown};
  }
  int Sex() const { return Couple::Own("Sex"); }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.coupleTitleBtn, {this, [](int, Ref<Node>) { OpenPanel("TitleMainUIPanel"); }});
    SetBtnClick(ui.babyInfoBtn, {this, [](int, Ref<Node>) { OpenPanel("BabyProgressPanel"); }});
    SetBtnClick(ui.rankingBtn, {this, [](int, Ref<Node>) { OpenPanel("MarriageRankingPanel"); }});
    SetBtnClick(ui.seekForMarryBtn, {this, [](int, Ref<Node>) {
      ClosePanel("MarriageSelectPanel");
      OpenPanel("MatchMakerPanel");
    }});
    SetBtnClick(ui.contribution, {this, [](int, Ref<Node>) { Send(ShareStrength()); }});
  }
  void OnStart() override {
    ShowBoth();
    PlayUIEffect(hearts, ui.effect, SortTypeEnum::FRONT, true);
  }
  void Register() override {
    for (const char* property : {"lover_id", "lover_head", "lover_wp"})
      Listen(MainPlayer(), property, {this, &MarriageMainPanel::ShowBoth});
    for (const char* lock : {"love_lock", "lover_lol"})
      Listen(MainPlayer(), lock, {this, &MarriageMainPanel::ShowBond});
    Listen<Friends>(MainPlayer(), {this, &MarriageMainPanel::ShowBond});
    Listen(GameEventTypes::ActivityStatusChange, {this, &MarriageMainPanel::ShowDays});
    for (const char* box : {"lover_lb_day", "lovebox_day"})
      Listen(MainPlayer(), box, {this, &MarriageMainPanel::ShowBoxes});
  }
  void OnClose() override {
    StopUIEffect(hearts, ui.effect);
    ClearRenderTexture();
  }

  void ShowBoth() {
    SetActive(ui.contribution, Couple::IsMarried());
    ClearRenderTexture();
    const Side own = SideOf(Sex()), other = SideOf(1 - Sex());
    const auto partner = Couple::Partner();
    SetText(own.name, PlainText(MainPlayer()->Get(prop::Name)));
    SetText(other.name,
        partner                   ? PlainText(partner->name)
            : Couple::IsMarried() ? ""
                                  : GetLanguageText("LoveTreasureBoxPanel_1"));
    Couple::ShowSelf(own.figure, uiName);
    SetActive(own.figure, true);
    SetActive(own.unknown, false);
    SetActive(other.figure, bool(partner));
    SetActive(other.unknown, !partner);
    if (partner) Couple::ShowPartner(other.figure, uiName, *partner);
    else SetRawPhoto(other.unknown, Sex() == Couple::Man ? "love_female" : "love_man");
    ShowBond();
    ShowDays();
  }
  void ShowBond() {
    const int own_lock = Couple::Own("love_lock"), theirs = Couple::Own("lover_lol");
    constexpr int ready = 20;  // of both locks: then a child may come
    SetText(ui.heartLockText, Couple::LockText(own_lock));
    SetText(ui.babyProgressText,
        Format("{0}%", {(std::clamp(own_lock, 0, ready) + std::clamp(theirs, 0, ready)) * 100 / (2 * ready)}));
    const auto partner = Couple::Partner();
    SetText(ui.Intimacy, partner ? partner->intimacy : 0);
  }
  void ShowDays() {
    SetText(ui.marryDayNum, Couple::IsMarried() ? Couple::DaysMarried(Couple::Own("marri_day")) : 0);
    ShowBoxes();
  }
  // A box is a gift: it is told of whoever gave it.
  void ShowBoxes() {
    const std::string given = GetLanguageText("LoveTreasureBoxUIPanel_9");
    SetText(SideOf(1 - Sex()).box, Couple::DaysLeft("lovebox_day") > 0 ? given : "");
    SetText(SideOf(Sex()).box, Couple::DaysLeft("lover_lb_day") > 0 ? given : "");
  }
};
REGISTER(MarriageMainPanel);
