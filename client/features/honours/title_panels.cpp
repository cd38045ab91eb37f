/*
 * Two panels that show one title with its picture, description and two lists of bonuses. The first
 * gives details of a title by its ID, with the time left if the player has it for a limited time.
 * The second finds the title that an item unlocks and sends the request to unlock it. Both read
 * the arguments of their opening in OnStart and close at once if no title fits.
 */
#include "core/texts/numbers.h"
#include "ui/items/property_lines.h"
#include "net/network_manager.h"
#include "records/honours.h"
#include "ui/openings/honours.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct TitleDetailedUIPanelManifest {
  WIDGET(TriggerListener, m_bg_close);
  WIDGET(SImage, m_title_photo);
  WIDGET(Text, m_describe_text);
  WIDGET(Text, m_permanent_text);
  WIDGET(LoopVerticalScrollView, m_wear_verticalscrollview, GradeAttributeCell);
  WIDGET(LoopVerticalScrollView, m_active_verticalscrollview, GradeAttributeCell);
};

// The details of a title: its permanent bonus, its bonus while it is in use, and how long the player has it.
class TitleDetailedUIPanel : public UIBase {
  TitleDetailedUIPanelManifest ui;
  Ref<PropertyLines> worn_, owned_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_bg_close, {this, [this] { Close(); }});
    worn_ = New<PropertyLines>(ui.m_wear_verticalscrollview);
    owned_ = New<PropertyLines>(ui.m_active_verticalscrollview);
  }

  void OnStart() override {
    const int wanted = Given<SeeTitle>().title;
    auto title = ConfigManager::Get<TitleMainCfgLoader>()->GetConfig(wanted);
    if (!title) return Close();
    SetPhoto(ui.m_title_photo, title->TitlePhoto);
    ui.m_describe_text->SetText(GameItemUtil::GetLanguage(title->Describe));
    worn_->Show(title->UsePropID);
    owned_->Show(title->ActivePropID);

    const auto own = Titles::Find(MainPlayer(), title->TitleID);
    // Three cases: owned with an end above 0 gets a running countdown, owned without one gets the
    // text ending in 1, and not owned gets the text ending in 2.
    if (own && own->until > 0)
      ShowTimeLeft(ui.m_permanent_text, own->until, {.write = [](int64_t left) {
        return GameItemUtil::GetLanguageThenFormat("TitleDetailedUIPanel_3", {GameTools::FormatTimeBySceond(left)});
      }});
    else {
      // A countdown from an earlier pass may still write to this text and would replace the fixed
      // words, so it is stopped first.
      StopTime(ui.m_permanent_text);
      ui.m_permanent_text->SetText(
          GameItemUtil::GetLanguage(own ? "TitleDetailedUIPanel_1" : "TitleDetailedUIPanel_2"));
    }
  }
  // Runs OnStart again when the player's titles change, so gaining or losing this title while the
  // panel is open updates the time and the text. The arguments of the opening are read anew each
  // time.
  void Register() override { Listen<Titles>(MainPlayer(), {this, &TitleDetailedUIPanel::OnStart}); }
};
REGISTER(TitleDetailedUIPanel);

struct TitleObtainUIPanelManifest {
  WIDGET(TriggerListener, m_bg_close);
  WIDGET(TriggerListener, m_open_button);
  WIDGET(SImage, m_title_photo);
  WIDGET(Text, m_notice_text);
  WIDGET(Text, m_describe_text);
  WIDGET(LoopVerticalScrollView, m_wear_verticalscrollview, GradeAttributeCell);
  WIDGET(LoopVerticalScrollView, m_active_verticalscrollview, GradeAttributeCell);
};

// Shows the title that an item gives. Opened with the item's config ID, its bag and its slot there.
class TitleObtainUIPanel : public UIBase {
  TitleObtainUIPanelManifest ui;
  Ref<PropertyLines> worn_, owned_;
  UnlockTitle unlock_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_bg_close, {this, [this] { Close(); }});
    SetBtnClick(ui.m_open_button, {this, &TitleObtainUIPanel::ClickOpenBtn});
    worn_ = New<PropertyLines>(ui.m_wear_verticalscrollview);
    owned_ = New<PropertyLines>(ui.m_active_verticalscrollview);
  }

  void OnStart() override {
    const auto given = Given<OfferTitle>();
    Row<TitleMainCfg> title;
    for (auto& [id, row] : ConfigManager::Get<TitleMainCfgLoader>()->GetData())
      if (!title && given.thing > 0 && row.ActiveItemID == given.thing) title = &row;
    if (!title) return Close();
    // The request is prepared now, with the object that lies in the slot at opening. If the item
    // moves later, the button still refers to that object and not to whatever took its place.
    unlock_ = {title->TitleID, given.bag, NetObjectManager::GetNetObject(given.bag, given.slot)};
    SetPhoto(ui.m_title_photo, title->TitlePhoto);
    ui.m_describe_text->SetText(GameItemUtil::GetLanguage(title->Describe));
    // The key is built from the ID: title 12 looks up "title_name_12".
    const std::string name = GameItemUtil::GetLanguage("title_name_" + std::to_string(title->TitleID));
    ui.m_notice_text->SetText(Format(GameItemUtil::GetLanguage("TitleObtainUIPanel_1"), {name}));
    worn_->Show(title->UsePropID);
    owned_->Show(title->ActivePropID);
  }

  void ClickOpenBtn() {
    // If no object was found in the slot, the button only closes the panel.
    if (unlock_.thing) Send(unlock_);
    Close();
  }
};
REGISTER(TitleObtainUIPanel);
