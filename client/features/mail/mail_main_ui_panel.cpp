#include <set>
#include <span>

#include "features/mail/letters.h"
#include "net/network_manager.h"
#include "platform/widgets/toggle.h"
#include "records/letters.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct MailListCellManifest {
  WIDGET(Text, title);
  WIDGET(Text, date);
  WIDGET(Rect, attachment);  // something to take
  WIDGET(Rect, unread);
  WIDGET(Rect, chosen);
  WIDGET(Toggle, tick);
};
class MailListCell : public CellOf<MailListCellManifest> {};
REGISTER(MailListCell);

struct MailMainUIPanelManifest {
  WIDGET(LoopVerticalScrollView, list, MailListCell);
  WIDGET(Rect, detail);
  WIDGET(Text, sender);
  WIDGET(Text, letterTitle);
  WIDGET(Text, content);
  WIDGET(Rect, appendix);
  WIDGET(Toggle, selectAll);
  WIDGET(TriggerListener, takeBtn);
  WIDGET(TriggerListener, deleteBtn);
};

// The player's letters. One that is shown counts as read; what came with it is taken here. A letter that still has
// something cannot be thrown away.
class MailMainUIPanel : public UIBase {
  HANDLER(ClickLetter);
  HANDLER(ClickTick);
  HANDLER(OnTake);
  HANDLER(OnDelete);

  MailMainUIPanelManifest ui;
  ChosenRows<E_Letter, &E_Letter::letter_id> letters;  // the chosen one is shown beside the list
  std::set<int64_t> ticked_, told_;  // told: the server knows that it has been read

  void Init() override {
    ReadManifest(ui);
    letters.Use(ui.list, {this, &MailMainUIPanel::ShowRow}, {this, &MailMainUIPanel::ShowLetter});
    ui.selectAll->changed.Add({this, &MailMainUIPanel::OnSelectAll});
  }
  void OnStart() override {
    ticked_.clear();
    letters.Open(ReadLetters());
  }
  void Register() override { Listen<Letters>(MainPlayer(), {this, &MailMainUIPanel::ReadAll}); }

  void ReadAll() {
    letters.Show(ReadLetters());
    std::erase_if(ticked_, [this](int64_t letter) { return letters.IndexOf(letter) < 0; });
    ShowButtons();
  }

  void ShowRow(Ref<LoopViewPoolCell> cell, const E_Letter& letter) {
    auto& row = cell.As<MailListCell>()->ui;
    SetText(row.title, LetterText(letter.letter_title, false));
    SetText(row.date, letter.letter_date);
    SetActive(row.attachment, letter.HasMore());
    SetActive(row.unread, letter.read_flag == 0);
    row.tick->SetSilently(ticked_.count(letter.letter_id) > 0);
  }
  void ClickLetter(int, Ref<Node> row) { letters.Choose(row); }

  void ShowLetter() {
    SetActive(ui.detail, letters.Chosen());
    ShowButtons();
    if (!letters.Chosen()) return;
    const E_Letter& letter = *letters.Chosen();
    const std::string sender = LetterText(letter.letter_sender, false);
    SetText(ui.sender, sender == "system" ? GetLanguageText("system_mail_system") : sender);
    SetText(ui.letterTitle, LetterText(letter.letter_title, false));
    SetText(ui.content, LetterText(letter.letter_content, true));
    const Things things = letter.HasMore() ? ReadAppendix(letter.letter_appendix) : Things();
    SetActive(ui.appendix, !things.empty());
    if (!things.empty()) {
      ShowItems(ui.appendix, things);
      TellOfPiece(letter, things);
    }
    if (letter.read_flag != 1 && told_.insert(letter.letter_id).second) Send(ReadLetter{letter.letter_id});
  }
  // A piece from an auction is described in its letter: its tips are about that one, not about what such pieces may
  // have.
  void TellOfPiece(const E_Letter& letter, const Things& things) {
    const Ref<Node> slot = SlotsOf(ui.appendix->node, int(things.size())).front();
    const Ref<TriggerListener> button = slot->GetBelow<TriggerListener>();
    if (!button) return;
    button->RemoveEventListener(PointerKind::Click);
    if (letter.letter_appendix.starts_with("<Table"))
      button->AddEventListener(
          PointerKind::Click, {this, [piece = things.front().thing, text = letter.letter_appendix](int, Ref<Node>) {
        TipsUtil::OnlyShowTipsByID(piece, {text});
      }});
  }
  // Those that are ticked, or the one that is shown.
  std::vector<const E_Letter*> Meant() const {
    std::vector<const E_Letter*> meant;
    for (const E_Letter& letter : letters.Rows())
      if (ticked_.empty() ? letters.IsChosen(letter) : ticked_.count(letter.letter_id) > 0) meant.push_back(&letter);
    return meant;
  }
  void ShowButtons() {
    bool hasMore = letters.Chosen() && letters.Chosen()->HasMore();
    for (const E_Letter* letter : Meant()) hasMore |= letter->HasMore();
    ui.takeBtn->disabled = !hasMore;
    ui.deleteBtn->disabled = letters.Count() == 0;
    ui.selectAll->SetSilently(letters.Count() > 0 && int(ticked_.size()) == letters.Count());
  }

  // ---- ticks

  void ClickTick(int, Ref<Node> row) {
    const int64_t letter = letters.At(row) ? letters.At(row)->letter_id : 0;
    if (!ticked_.erase(letter)) ticked_.insert(letter);
    ui.list->Refresh();
    ShowButtons();
  }
  void OnSelectAll(bool on) {
    ticked_.clear();
    if (on)
      for (const E_Letter& letter : letters.Rows()) ticked_.insert(letter.letter_id);
    ui.list->Refresh();
    ShowButtons();
  }

  // ---- what is done with them

  void OnTake() {
    if (ui.selectAll->isOn) return Send(TakeLetterThings{.all = true});
    for (const E_Letter& letter : letters.Rows())
      if (letter.HasMore() && (letters.IsChosen(letter) || ticked_.contains(letter.letter_id)))
        Send(TakeLetterThings{.letter = letter.letter_id});
    Untick();
  }
  void OnDelete() {
    std::vector<int64_t> gone;
    bool isRefused = false;
    for (const E_Letter* letter : Meant())
      if (letter->HasMore()) isRefused = true;
      else gone.push_back(letter->letter_id);
    if (isRefused) GameItemUtil::ShowSystemMessageByLanguage("system_mail_delfail");
    constexpr size_t atOnce = 500;  // one command holds no more than these for certain
    for (std::span<const int64_t> rest = gone; !rest.empty(); rest = rest.subspan(std::min(atOnce, rest.size()))) {
      const auto part = rest.first(std::min(atOnce, rest.size()));
      Send(ThrowAwayLetters{{part.begin(), part.end()}});
    }
    Untick();
  }
  void Untick() {
    ticked_.clear();
    ui.list->Refresh();
    ShowButtons();
  }
};
REGISTER(MailMainUIPanel);
