#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "tables/roles.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/friends.h"
#include "ui/openings/marriage.h"
#include "ui/panel.h"

struct MarryCandidateCellManifest {
  WIDGET(Text, name);
  WIDGET(SImage, photo);
  WIDGET(Text, level);
};
class MarryCandidateCell : public CellOf<MarryCandidateCellManifest> {};
REGISTER(MarryCandidateCell);

struct MarryMeetPanelManifest {
  WIDGET(SImage, selfHeadPhoto);
  WIDGET(Text, selfName);
  WIDGET(SImage, coupleHeadPhoto);
  WIDGET(Text, coupleName);
  WIDGET(TriggerListener, chooseCoupleFromTeamBtn);
  WIDGET(Rect, coupleView);       // who can be asked
  WIDGET(LoopVerticalScrollView, coupleList, MarryCandidateCell);
  WIDGET(Rect, itemCost1);        // the three grades
  WIDGET(Rect, itemCost2);
  WIDGET(Rect, itemCost3);
  WIDGET(TriggerListener, confirmMarry);
};

// The player asks somebody to marry him: a friend who is there and likes him a good deal, and one of three grades. The
// dearest is marked from the start, so gold is only taken after a question. Opened with whom he has thought of, if
// anybody.
class MarryMeetPanel : public UIBase {
  HANDLER(OnChooseMarriageType);
  HANDLER(OnClickCoupleListButton);
  HANDLER(HideCandidates);
  HANDLER(OpenGiveHuaPanel);
  HANDLER(SeekForHelpBtnClick);
  MarryMeetPanelManifest ui;
  ListRows<Friends> candidates;
  int64_t rGuidID = 0;  // whom he has chosen, also while she is away; 0: nobody
  int marryType = 3;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.confirmMarry, {this, [this](int, Ref<Node>) { Propose(); }});
    SetBtnClick(ui.chooseCoupleFromTeamBtn, {this, [this](int, Ref<Node>) { ShowCandidates(); }});
    candidates.Use(ui.coupleList, {this, [](Ref<LoopViewPoolCell> cell, const Friends& who) {
      auto& its = cell.As<MarryCandidateCell>()->ui;
      SetText(its.name, PlainText(who.name));
      SetTextFormat(its.level, "Lv.{0}", {who.level});
      Couple::ShowSex(its.photo, Couple::SexOf(who));
    }});
  }
  void OnStart() override {
    Couple::ShowSex(ui.selfHeadPhoto, Couple::Own("Sex"));
    SetText(ui.selfName, PlainText(MainPlayer()->Get(prop::Name)));
    SetActive(ui.coupleView, false);
    rGuidID = Given<ProposeTo>().to;
    FindCandidates();
    if (rGuidID == 0 && candidates.Count() > 0) rGuidID = candidates.Rows().front().role;
    ShowChosen();
    for (int grade = 1; grade <= 3; ++grade) ShowGrade(grade);
    OnChooseMarriageType(3);
  }
  void Register() override {
    Listen(MainPlayer(), prop::lover_id, {this, [] {
      ClosePanel("MarryMeetPanel");
      ClosePanel("MatchMakerPanel");
    }});
    Listen<Friends>(MainPlayer(), {this, [this] {
      FindCandidates();
      ShowChosen();
    }});
  }

  // ---- whom

  static constexpr int fromLevel = 80, closeEnough = 520;
  void FindCandidates() {
    std::vector<Friends> all;
    for (const Friends& who : Friends::Of(MainPlayer()))
      if (who.online == 1 && who.level >= fromLevel && Couple::SexOf(who) != Couple::Own("Sex") &&
          who.intimacy >= closeEnough && !std::ranges::count(all, who.role, &Friends::role))
        all.push_back(who);
    candidates.Show(all);
    if (all.empty()) SetActive(ui.coupleView, false);
  }
  const Friends* Chosen() const {
    auto found = std::ranges::find(candidates.Rows(), rGuidID, &Friends::role);
    return found == candidates.Rows().end() ? nullptr : &*found;
  }
  void ShowChosen() {
    const Friends* who = Chosen();
    SetText(ui.coupleName, who ? PlainText(who->name) : GetLanguageText("LoveTreasureBoxPanel_1"));
    if (who) {
      Couple::ShowSex(ui.coupleHeadPhoto, Couple::SexOf(*who));
    } else {
      SetPhoto(ui.coupleHeadPhoto, "icon_role_0");
    }
  }
  void ShowCandidates() {
    FindCandidates();
    ShowChosen();
    if (candidates.Count() == 0) {
      GameItemUtil::ShowSystemMessageByLanguage("system_92002003");
      return TellWhatIsMissing();
    }
    SetActive(ui.coupleView, true);
  }
  // With whoever is closest to him, while nobody can be asked.
  static void TellWhatIsMissing() {
    std::optional<Friends> closest;
    for (const Friends& who : Friends::Of(MainPlayer()))
      if (Couple::SexOf(who) != Couple::Own("Sex") && (!closest || who.intimacy > closest->intimacy)) closest = who;
    if (!closest) return;
    const Variant name = PlainText(closest->name);
    if (closest->online != 1) GameItemUtil::ShowSystemMessageByLanguage("team_away", {name});
    else if (closest->level < fromLevel) GameItemUtil::ShowSystemMessageByLanguage("marriage_level", {name, fromLevel});
    else GameItemUtil::ShowSystemMessageByLanguage("marriage_points", {name, closest->intimacy, closeEnough});
  }
  void HideCandidates() { SetActive(ui.coupleView, false); }
  void OnClickCoupleListButton(int, Ref<Node> row) {
    if (auto who = candidates.At(row)) rGuidID = who->role;
    HideCandidates();
    ShowChosen();
  }

  // ---- how

  Ref<Rect> PlaceOf(int grade) const {
    return std::array{ui.itemCost1, ui.itemCost2, ui.itemCost3}.at(size_t(grade - 1));
  }
  void ShowGrade(int grade) {
    auto row = ConfigManager::Get<MarryMainCfgLoader>()->GetItemInfoByID(grade);
    if (!row) return;
    ShowItems({PlaceOf(grade)->node, "raward"}, row->Gifts());
    SetText({PlaceOf(grade)->node, "value/num"}, row->Price().count);
    SetPhoto({PlaceOf(grade)->node, "value/coin"}, FindLook(row->Price().thing).photo);
  }
  void OnChooseMarriageType(int grade) {
    marryType = grade;
    for (int each = 1; each <= 3; ++each) SetActive({PlaceOf(each)->node, "select"}, each == grade);
  }

  // ---- the question

  int Price() const {
    auto row = ConfigManager::Get<MarryMainCfgLoader>()->GetItemInfoByID(marryType);
    return row ? int(row->Price().count) : 0;
  }
  void Propose() {
    const int price = Price();
    if (!Chosen()) return GameItemUtil::ShowSystemMessageByLanguage("system_92002001");
    if (marryType != 1) {
      if (!GameItemUtil::ifNeedPopupRecharge(price, false)) Ask();
    } else if (Couple::Own("BindGoldCoin") >= price) {
      Ask();
    } else {
      GameItemUtil::CommonMessage({this,
                                      [this, price] {
        if (!GameItemUtil::ifNeedPopupRecharge(price, true)) Ask();
      }},
          GetLanguageText("system_91000179"));
    }
  }
  void Ask() {
    if (Chosen()) Send(ProposeMarriage{rGuidID, marryType});
  }

  void OpenGiveHuaPanel() { OpenPanel(SeeFriends{.page = "GiveHua"}); }
  void SeekForHelpBtnClick() { Explain(GetLanguageText("Engagement_Rule_1")); }
};
REGISTER(MarryMeetPanel);
