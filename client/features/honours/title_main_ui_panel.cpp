/*
 * Lists titles in four tabs and sends the player's choices to the server. A tab click stores its
 * index and runs OnStart, which builds the rows with TitlesToShow; ShowTitle then fills a cell for
 * each visible row. Clicks on a title's buttons only send a request or open the details. The marks
 * move once the player's records or properties change, which brings ShowTitles into play.
 */
#include "net/network_manager.h"
#include "properties/honours.h"
#include "records/honours.h"
#include "tables/honours.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/honours.h"
#include "ui/panel.h"

struct TitleCellManifest {
  WIDGET(SImage, m_title_photo);
  WIDGET(Text, m_no_acquire);  // tells whether the player has the title
  WIDGET(Rect, m_function);    // buttons for titles that the player has
  WIDGET(TriggerListener, m_property_button);
  WIDGET(TriggerListener, m_display_button);
};
class TitleCell : public CellOf<TitleCellManifest> {};
REGISTER(TitleCell);

struct TitleMainUIPanelManifest {
  WIDGET(TriggerListener, m_esc_button);
  WIDGET(TriggerListener, m_have_button);
  WIDGET(TriggerListener, m_activity_button);
  WIDGET(TriggerListener, m_vip_button);
  WIDGET(TriggerListener, m_achievement_button);
  WIDGET(LoopVerticalScrollView, m_verticalScrollView, TitleCell);
  WIDGET(Rect, m_no_prompt);
};

// The player's titles, and all titles by kind. The player chooses one title whose bonus counts, and one that others
// see. The server decides.
class TitleMainUIPanel : public UIBase {
  HANDLER(ClickTitle);  // for the buttons of each title
  HANDLER(FixUsePropTitle);
  HANDLER(FixShowTitle);

  TitleMainUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<TitleMainCfgLoader> titles_ = ConfigManager::Get<TitleMainCfgLoader>();
  int curSelectShowType_ = 0;  // 0: the player's titles, otherwise a kind of title; kept for the next opening
  ChosenRows<Row<TitleMainCfg>> visible_;  // the scroll position stays when the server changes the titles

  void Init() override {
    ReadManifest(ui);
    visible_.Use(ui.m_verticalScrollView, {this, &TitleMainUIPanel::ShowTitle});
    const auto tabs = Tabs();
    for (int type = 0; type < int(tabs.size()); ++type)
      SetBtnClick(tabs[size_t(type)], {this, [this, type] {
        curSelectShowType_ = type;
        // OnStart doubles as the change of tab: it opens the list anew and moves the selection.
        OnStart();
      }});
    SetBtnClick(ui.m_esc_button, {this, [this] { Close(); }});
  }
  void OnStart() override {
    visible_.Open(TitlesToShow());
    SetActive(ui.m_no_prompt, curSelectShowType_ == 0 && visible_.Count() == 0);
    // All tabs are deselected because curSelectShowType_ already holds the new tab, and the one
    // selected before is no longer known.
    for (auto& tab : Tabs()) tab->DoDeselect();
    Tabs()[size_t(curSelectShowType_)]->DoSelect();
  }
  void Register() override {
    Listen<Titles>(player_, {this, &TitleMainUIPanel::ShowTitles});
    // These two choices are properties, not Titles records, so a change to them needs listeners of
    // its own to redraw the marks.
    for (const char* choice : {"UsePropTitleID", "ShowTitleID"})
      Listen(player_, choice, {this, &TitleMainUIPanel::ShowTitles});
  }

  // The order matters: the position of a tab is also the TitleType it shows, from 1 for
  // m_activity_button to 3 for m_achievement_button. Position 0 is the player's own titles. A new
  // tab must fit this numbering.
  std::array<Ref<TriggerListener>, 4> Tabs() const {
    return {ui.m_have_button, ui.m_activity_button, ui.m_vip_button, ui.m_achievement_button};
  }

  std::vector<Row<TitleMainCfg>> TitlesToShow() const {
    std::vector<Row<TitleMainCfg>> found;
    if (curSelectShowType_ == 0) {
      // An owned title without a row in the table is left out, so the list can be shorter than the
      // player's records.
      for (const Titles& own : Titles::Of(player_))
        if (auto title = titles_->GetConfig(own.title)) found.push_back(title);
    } else {
      // The reference is needed: the address of the table's own row is stored, and the address of
      // a loop copy would dangle.
      for (auto& [id, title] : titles_->GetData())
        if (title.TitleType == curSelectShowType_) found.push_back(&title);
    }
    return found;
  }
  // Redraws after a change from the server. It calls Show where OnStart calls Open, so the player
  // isn't thrown back to the top of the list. The prompt is checked again, because the last own
  // title may have gone or the first one come.
  void ShowTitles() {
    visible_.Show(TitlesToShow());
    SetActive(ui.m_no_prompt, curSelectShowType_ == 0 && visible_.Count() == 0);
  }

  void ShowTitle(Ref<LoopViewPoolCell> cell, const Row<TitleMainCfg>& row) {
    const TitleMainCfg& title = *row;
    auto& widgets = cell.As<TitleCell>()->ui;
    cell->node->name = std::to_string(title.TitleID);
    SetPhoto(widgets.m_title_photo, title.TitlePhoto);

    // The own tab offers the buttons; the others show the text instead, which says whether the
    // player has that title.
    const bool isOwn = curSelectShowType_ == 0;
    SetActive(widgets.m_no_acquire, !isOwn);
    SetActive(widgets.m_function, isOwn);
    widgets.m_no_acquire->SetText(
        GameItemUtil::GetLanguage(Titles::Has(player_, title.TitleID) ? "already_get_1" : "not_get_1"));
    // The two marks are independent, so one title can carry both.
    SetActive({widgets.m_property_button->node, "Image"}, player_->Get(prop::UsePropTitleID) == title.TitleID);
    SetActive({widgets.m_display_button->node, "Image"}, player_->Get(prop::ShowTitleID) == title.TitleID);
  }

  // A button that belongs to no row gives 0 in place of an ID.
  int TitleOf(const Ref<Node>& button) const { return visible_.At(button) ? (*visible_.At(button))->TitleID : 0; }
  void ClickTitle(int, Ref<Node> cell) { OpenPanel(SeeTitle{.title = TitleOf(cell)}); }
  // Nothing is redrawn here. The mark follows when UsePropTitleID changes, so it shows what the
  // server accepted.
  void FixUsePropTitle(int, Ref<Node> button) { Send(WearTitle{TitleOf(button)}); }
  void FixShowTitle(int, Ref<Node> button) { Send(ShowOwnTitle{TitleOf(button)}); }
};
REGISTER(TitleMainUIPanel);
