/*
 * Gathers a partner and a grade of wedding and sends them as a proposal. OnStart draws the grades,
 * finds the friends who qualify and selects the first of them with grade 3. Clicks on the list or
 * on a grade then change coupleName_, partner_ and grade_, which Propose checks and Ask sends.
 * FindCandidates has to run before SetCoupleInfo, which looks up the chosen name in candidates_.
 * When the player's lover_id changes, the panel closes itself.
 */
#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"
#include "ui/openings/friends.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct MarryMeetPanelManifest {
  WIDGET(SImage, selfHeadPhoto);
  WIDGET(SImage, coupleHeadPhoto);
  WIDGET(Text, selfName);
  WIDGET(Text, coupleName);
  WIDGET(Rect, itemCost1);  // `itemCost1` to `itemCost3` are the grades of a wedding
  WIDGET(Rect, itemCost2);
  WIDGET(Rect, itemCost3);
  WIDGET(TriggerListener, confirmMarry);
  WIDGET(TriggerListener, chooseCoupleFromTeamBtn);
  WIDGET(Rect, coupleView);  // contains a row for each possible partner
};

// Lets the player propose marriage. The partner must be a friend who is online, with enough intimacy. The player
// chooses one of three grades.
class MarryMeetPanel : public UIBase {
  HANDLER(OnChooseMarriageType);
  HANDLER(OnClickCoupleListButton);
  HANDLER(OnCloseThisPanel);
  HANDLER(OpenGiveHuaPanel);
  HANDLER(SeekForHelpBtnClick);
  MarryMeetPanelManifest ui;
  // A snapshot: the rows on the screen are matched to it by place, so whoever fills it again while
  // the list is visible has to redraw the rows too.
  std::vector<Friends> candidates_;  // possible partners when the list was last made, each name once
  std::string coupleName_;
  int64_t partner_ = 0;
  int grade_ = 1;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.confirmMarry, {this, [this] { Propose(); }});
    SetBtnClick(ui.chooseCoupleFromTeamBtn, {this, [this] { ShowCandidates(); }});
  }
  void OnStart() override {
    Couple::ShowSex(ui.selfHeadPhoto, Couple::Own("Sex"));
    SetText(ui.selfName, PlainText(MainPlayer()->Get(prop::Name)));
    for (int grade = 1; grade <= 3; ++grade) ShowGrade(PlaceOf(grade), grade);
    FindCandidates();
    // If nobody qualifies when the panel first opens, the name stays empty, SetCoupleInfo returns
    // at once, and Propose refuses until a partner is chosen.
    if (!candidates_.empty()) coupleName_ = candidates_.front().name;
    SetCoupleInfo(coupleName_);
    // The mark and grade_ have to agree, so a different default must be changed in both lines.
    for (int grade = 1; grade <= 3; ++grade) SetActive({PlaceOf(grade), "select"}, grade == 3);
    grade_ = 3;
  }
  void Register() override {
    Listen(MainPlayer(), prop::lover_id, {this, [] {
      ClosePanel("MarryMeetPanel");
      ClosePanel("MatchMakerPanel");
    }});
  }
  void OnCloseThisPanel() { DestroyPanel("MarryMeetPanel"); }

  // ---- the partner

  void FindCandidates() {
    // Both limits are inclusive: level 80 with intimacy 520 qualifies, level 79 or intimacy 519
    // doesn't.
    constexpr int fromLevel = 80, closeEnough = 520;
    candidates_.clear();
    // The tests run from left to right and stop at the first failure, so the intimacy is looked up
    // just for online friends of sufficient level and the other sex.
    for (const Friends& who : Friends::Of(MainPlayer()))
      if (who.online == 1 && who.level >= fromLevel && Couple::SexOf(who) != Couple::Own("Sex") &&
          Friends::Find(MainPlayer(), &Friends::name, who.name)->intimacy >= closeEnough &&
          !std::ranges::count(candidates_, who.name, &Friends::name))
        candidates_.push_back(who);
  }
  void ShowCandidates() {
    // Searches again at each click, because friends may have come online or left since the last
    // time.
    FindCandidates();
    if (candidates_.empty()) return GameItemUtil::ShowSystemMessageByLanguage("system_92002003");
    SetActive(ui.coupleView, true);
    const auto& rows = ui.coupleView->node->Children();
    // The number of rows is fixed by the layout. With 5 rows and 7 candidates the last two aren't
    // listed; with 3 candidates the last two rows are hidden.
    for (size_t i = 0; i < rows.size(); ++i) {
      rows[i]->SetActive(i < candidates_.size());  // hides old names, which would belong to other players now
      if (i < candidates_.size()) SetText({rows[i], "name"}, PlainText(candidates_[i].name));
    }
  }
  void SetCoupleInfo(const std::string& name) {
    if (name.empty()) return;
    // In OnStart `name` is coupleName_ itself. Assigning a string to itself leaves it unchanged,
    // so the lookup below still has the name.
    coupleName_ = name;
    SetText(ui.coupleName, PlainText(name));
    const auto who = std::ranges::find(candidates_, name, &Friends::name);
    if (who == candidates_.end()) return;
    Couple::ShowSex(ui.coupleHeadPhoto, Couple::SexOf(*who));
    SetActive(ui.coupleHeadPhoto, true);
    SetActive(ui.coupleView, false);
    partner_ = who->role;
  }
  void OnClickCoupleListButton(int, Ref<Node> row) {
    // Rows and candidates share their order. A negative place becomes a huge number here and fails
    // the comparison.
    const auto place = size_t(PlaceInRow(ui.coupleView, row));
    if (place < candidates_.size()) SetCoupleInfo(std::string(candidates_[place].name));
  }

  // ---- the grade of the wedding

  Ref<Node> PlaceOf(int grade) const {
    // Grades count from 1 and the array from 0. A grade outside 1 to 3 makes at() throw.
    return std::array{ui.itemCost1, ui.itemCost2, ui.itemCost3}.at(size_t(grade - 1))->node;
  }
  static void ShowGrade(const Ref<Node>& place, int grade) {
    auto row = ConfigManager::Get<MarryMainCfgLoader>()->GetItemInfoByID(grade);
    if (!row) return;
    // The amount is the second part of Coin: "2,520" would show "520". With a single part the text
    // is left empty.
    const auto price = Split(row->Coin, ',');
    SetText({place, "value/num"}, std::string(price.size() > 1 ? price[1] : ""));
    SetPhoto({place, "title/title_photo"}, "");
    const auto gifts = SplitList(row->item, ';');
    const auto slots = ShowChildren(place->Find("raward"), int(gifts.size()), 1);  // the first child isn't a slot
    for (size_t i = 0; i < slots.size(); ++i) {
      const int gift = ParseInt(gifts[i]);
      // Gifts without a photo are hidden, and the next line reads that state back, so ShowItem is
      // called just for visible slots.
      slots[i]->SetActive(!FindLook(gift).photo.empty());
      if (slots[i]->IsActiveSelf()) ShowItem(slots[i], gift);
    }
  }
  void OnChooseMarriageType(int, Ref<Node> grade) {
    grade_ = KeyOf(grade, "betrothall_");
    for (int type = 1; type <= 3; ++type) SetActive({PlaceOf(type), "select"}, type == grade_);
  }

  // ---- the proposal

  void Propose() {
    if (grade_ < 1 || coupleName_.empty()) return GameItemUtil::ShowSystemMessageByLanguage("system_92002001");
    // For grades 3 and 2 a true result from the recharge check ends the proposal here.
    if (grade_ == 3 && GameItemUtil::ifNeedPopupRecharge(ProposeMarriage::grand, false)) return;
    if (grade_ == 2 && GameItemUtil::ifNeedPopupRecharge(ProposeMarriage::fine, false)) return;
    // Grades 2 and 3 that passed their checks leave through the first condition, and grade 1
    // leaves here if BindGoldCoin covers the price. What remains is grade 1 with too little of it:
    // the player is asked first, and the recharge check follows on agreement.
    if (grade_ != 1 || Couple::Own("BindGoldCoin") >= ProposeMarriage::simple) return Ask();
    GameItemUtil::CommonMessage({this,
                                    [this] {
      if (!GameItemUtil::ifNeedPopupRecharge(ProposeMarriage::simple, true)) Ask();
    }},
        GetLanguageText("system_91000179"));
  }
  // Reads partner_ and grade_ at the moment of sending. After the dialog for grade 1 these are the
  // current values, not copies from when it opened.
  void Ask() { Send(ProposeMarriage{partner_, grade_}); }

  void OpenGiveHuaPanel() { OpenPanel(SeeFriends{.page = "GiveHua"}); }
  void SeekForHelpBtnClick() { Explain(GetLanguageText("Engagement_Rule_1")); }
};
REGISTER(MarryMeetPanel);
