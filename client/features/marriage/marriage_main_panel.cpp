/*
 * Draws both partners with their intimacy, days of marriage, heart lock, progress towards a child
 * and treasure boxes. OnStart draws everything, and listeners on the player's properties redraw
 * the parts that change. ReadPartner copies the partner's record into fields that ShowPartner and
 * ShowBond use, so it has to run before them. SideOf turns a sex into the widgets of that side,
 * which lets the same code serve a man and a woman. The player's own figure and the heart effect
 * begin in OnStart and end in OnClose.
 */
#include "features/marriage/couple.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "net/network_manager.h"
#include "properties/marriage.h"
#include "records/guild.h"
#include "tables/equipment.h"
#include "tables/named.h"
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
  WIDGET(Rect, contribution);             // the button to give strength to the partner
  WIDGET(Text, femaleName);
  WIDGET(Text, maleName);
  WIDGET(Text, femaleBoxState);           // whether this partner has given a treasure box
  WIDGET(Text, maleBoxState);
  WIDGET(RenderRotation, femalePhoto);
  WIDGET(RenderRotation, malePhoto);
  WIDGET(Rect, effect);
};

// The couple: both partners, how long they are married, and their progress. Unmarried players see an outline beside
// them. The last partner's data stays until the player marries somebody else.
class MarriageMainPanel : public UIBase {
  MarriageMainPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  // The player's own rendered figure, created by ShowSelf and disposed of in OnClose. It stays
  // null if the player's sex is unknown.
  Ref<RenderObject> own_;
  int64_t partner_ = 0;
  // A partnerSex_ of -1 means that no partner has been read yet; SideOf then gives no widgets.
  int coupleIntimacy_ = 0, partnerRoleKey_ = 0, partnerSex_ = -1;
  std::string partnerName_;
  std::array<std::string, 2> noBox_;  // the sheet's texts for a missing box, by sex
  static constexpr int hearts = 8000080;

  // The widgets for one partner. There are none for an unknown sex.
  struct Side {
    Ref<Text> name, box;
    Ref<RenderRotation> photo;
  };
  Side SideOf(int sex) const {
    return sex == Couple::Man  ? Side{ui.maleName, ui.maleBoxState, ui.malePhoto}
        : sex == Couple::Woman ? Side{ui.femaleName, ui.femaleBoxState, ui.femalePhoto}
                               : Side{};
  }
  int Sex() const { return player_->Get(prop::Sex); }

  void Init() override {
    ReadManifest(ui);
    // Takes the sheet's texts before ShowBox can replace them. The sex is the index, so the two
    // sexes have to stay 0 and 1.
    for (int sex : {0, 1})
      if (const Ref<Text> box = SideOf(sex).box) noBox_[size_t(sex)] = box->text.Get();
    FollowRedPoints(node);
    SetBtnClick(ui.coupleTitleBtn, {this, [] { OpenPanel("TitleMainUIPanel"); }});
    SetBtnClick(ui.babyInfoBtn, {this, [] { OpenPanel("BabyProgressPanel"); }});
    SetBtnClick(ui.rankingBtn, {this, [] { OpenPanel("MarriageRankingPanel"); }});
    SetBtnClick(ui.seekForMarryBtn, {this, [this] {
      ClosePanel("MarriageSelectPanel");
      OpenPanel("MatchMakerPanel");
      Close();
    }});
    SetBtnClick(ui.contribution, {this, [] { Send(ShareStrength()); }});
  }
  void OnStart() override {
    ShowSelf();
    SetActive(ui.contribution, player_->Get(prop::lover_id) > 0);
    ReadPartner();
    ShowPartner();
    ShowBond();
    ShowBabyProgress();
    ShowOwnBox();
    ShowPartnersBox();
    PlayUIEffect(hearts, ui.effect, SortTypeEnum::FRONT, true);
    if (!UIEffectManager::GetUIEffectObject(hearts)) LogInfo(Format("--{0}特效不存在--", {hearts}));
  }
  void Register() override {
    // ReadPartner goes first, since the calls after it use the fields it fills. The box given to
    // the partner isn't redrawn here, because lover_lb_day has its own listener.
    Listen(player_, prop::lover_id, {this, [this] {
      ReadPartner();
      ShowPartner();
      ShowBond();
      ShowBabyProgress();
      ShowOwnBox();
    }});
    Listen(player_, prop::lover_lb_day, {this, &MarriageMainPanel::ShowPartnersBox});
    for (const char* look : {"lover_head", "lover_wp"}) Listen(player_, look, {this, &MarriageMainPanel::ShowPartner});
  }
  void OnClose() override {
    StopUIEffect(hearts, ui.effect);
    // Empties own_ before disposing of the figure, so closing a second time doesn't dispose of it
    // again.
    if (own_) std::exchange(own_, nullptr)->Dispose();
  }

  void ShowSelf() {
    // The looks are copied to a separate client object, so that the wedding clothes are put on the
    // copy and not on the player.
    Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
    for (const char* look : {"RoleKey", "Head", "Weapon", "Faction", "Sex"})
      figure->SetPropInt(look, player_->GetPropInt(look));
    figure->Set(prop::Body, Named::WeddingClothes);
    const Side side = SideOf(Sex());
    // Returns before anything is rendered, so an unknown sex leaves no figure to dispose of.
    if (!side.photo) return;
    SetText(side.name, PlainText(player_->Get(prop::Name)));
    own_ = RenderTextureManager::RenderPlayerEntity(figure);
    Couple::ShowFigure(side.photo, own_);
  }

  void ReadPartner() {
    partner_ = player_->Get(prop::lover_id);
    const auto partner = Friends::Find(player_, &Friends::role, partner_);
    // Without a record only partner_ has changed; the name, role key, sex and intimacy of the last
    // partner remain.
    if (!partner) return;
    coupleIntimacy_ = partner->intimacy;
    partnerName_ = partner->name;
    partnerRoleKey_ = partner->roleKey;
    partnerSex_ = Couple::SexOf(*partner);
  }
  void ShowPartner() {
    if (partner_ < 1) return;
    ClearRenderTexture();
    const Side side = SideOf(partnerSex_);
    // Draws nothing until lover_wp names a piece that can be found. The listener on lover_wp calls
    // this method again when the property changes.
    if (!side.photo || !FindPiece(Couple::Own("lover_wp"))) return;
    SetText(side.name, PlainText(partnerName_));
    Couple::ShowPartner(side.photo, uiName, partnerRoleKey_, partnerSex_);
  }

  void ShowBond() {
    SetText(ui.heartLockText, Couple::LockText(Couple::Own("love_lock")));
    const bool isMarried = partner_ > 0;
    SetText(ui.Intimacy, isMarried ? coupleIntimacy_ : 0);
    SetText(ui.marryDayNum, isMarried ? Couple::DaysMarried(Couple::Own("marri_day")) : 0);
    // Writes the name although ShowPartner does so too, because that method may return before it
    // gets there.
    if (isMarried) return SetText(SideOf(partnerSex_).name, PlainText(partnerName_));
    // The empty side is the one of the other sex: a player of sex 1 sees the outline on side 0.
    const Side free = SideOf(1 - Sex());
    SetText(free.name, GetLanguageText("LoveTreasureBoxPanel_1"));
    if (free.photo) Couple::ShowOutline(free.photo, 1 - Sex());
  }
  void ShowBabyProgress() {
    constexpr int ready = 20;  // the level that both locks need before a child can be born
    // Each lock counts up to 20, so the result can't exceed 100. Levels 12 and 25 give (12 + 20) *
    // 100 / 40 = 80%. Multiplying first matters, because the integer division 32 / 40 would give
    // 0.
    SetTextFormat(ui.babyProgressText, "{0}%",
        {(std::min(Couple::Own("love_lock"), ready) + std::min(Couple::Own("lover_lol"), ready)) * 100 / (2 * ready)});
  }

  // A box is shown on the side of the partner who gave it.
  void ShowBox(const char* day, int giver) {
    // An unknown giver has no text widget, which also keeps noBox_ from being read outside its two
    // places.
    if (const Ref<Text> box = SideOf(giver).box)
      SetText(box, Couple::DaysLeft(day) > 0 ? GetLanguageText("LoveTreasureBoxUIPanel_9") : noBox_[size_t(giver)]);
  }
  // The player's own box came from the partner, so it belongs to the other side. Using 1 - Sex()
  // instead of partnerSex_ makes this work even before a partner has been read.
  void ShowOwnBox() { ShowBox("lovebox_day", 1 - Sex()); }
  void ShowPartnersBox() { ShowBox("lover_lb_day", Sex()); }
};
REGISTER(MarriageMainPanel);
