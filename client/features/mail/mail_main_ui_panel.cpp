/*
 * Shows the player's letters in a list with the selected one beside it, and sends the requests to
 * mark letters as read, take their items and delete them. Record changes set flags in Follow;
 * OnLateUpdate then reads the record once and redraws what the flags ask for. Selecting and
 * ticking are separate: letters_ holds the one selected letter, ticked_ the ids for taking or
 * deleting. ShowRow draws the ticks from ticked_, so ShowTicks must follow a change to it.
 */
#include "core/texts/numbers.h"
#include "features/mail/letters.h"
#include "net/network_manager.h"
#include "platform/widgets/toggle.h"
#include "records/letters.h"
#include "tables/equipment.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct MailListCellManifest {
  WIDGET(Text, title);
  WIDGET(Text, date);
  WIDGET(Rect, attachment);  // shown if there are items to take
  WIDGET(Rect, read);
  WIDGET(Rect, unread);
  WIDGET(Toggle, tick);
};
class MailListCell : public CellOf<MailListCellManifest> {};
REGISTER(MailListCell);

struct MailMainUIPanelManifest {
  WIDGET(LoopVerticalScrollView, list, MailListCell);
  WIDGET(Text, sender);
  WIDGET(Text, letterTitle);
  WIDGET(Text, content);
  WIDGET(Toggle, selectAll);
  WIDGET(TriggerListener, takeBtn);
};

// The player's letters. A letter counts as read when it is shown. The player takes its items here, and can only delete
// letters without items.
class MailMainUIPanel : public UIBase {
  HANDLER(ClickLetter);
  HANDLER(ClickTick);
  HANDLER(ClickThing);
  HANDLER(OnTake);
  HANDLER(OnDelete);

  MailMainUIPanelManifest ui;
  ChosenRows<E_Letter, &E_Letter::letter_id> letters_;  // the selected letter is shown beside the list
  // Ids rather than pointers, because each update replaces the rows.
  std::vector<int64_t> ticked_;
  // Filled in slot order, so the index of a slot is the index of its thing.
  std::vector<int> things_;     // the items in the slots
  bool hasChanged_ = false, showsLetter_ = false;  // the list, or also the selected letter, must be shown again

  void Init() override {
    ReadManifest(ui);
    letters_.Use(ui.list, {this, &MailMainUIPanel::ShowRow});
    ui.selectAll->changed.Add({this, &MailMainUIPanel::OnSelectAll});
  }
  void OnStart() override {
    ticked_.clear();
    ui.selectAll->SetSilently(false);
    // The place of the letter that was shown last.
    const int place = Shown() ? letters_.IndexOf(Shown()->letter_id) : 0;
    // The old place is worked out before this call, since the new rows replace those that Shown()
    // points into.
    letters_.Open(ReadLetters());
    // If the list has become shorter, the last row is chosen: place 7 in a list of 5 becomes 4. An
    // empty list gives -1.
    letters_.ChooseAt(std::min(place, letters_.Count() - 1));
    ShowLetter();
  }
  void Register() override { Listen<Letters>(MainPlayer(), {this, &MailMainUIPanel::Follow}); }
  void Follow(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
    if (change == NetObjectRecordChangeTypes::AddRow)
      ui.selectAll->SetSilently(false);  // the new letter isn't selected
    // A changed value in another letter's row leaves the shown letter as it is. Any other change,
    // such as an added row, draws it again.
    const bool isOther = change == NetObjectRecordChangeTypes::SetValue && Shown() &&
        Letters::Of(MainPlayer())[row].letter != Shown()->letter_id;
    hasChanged_ = true;
    // Gathered over the frame: a later change to another letter must not cancel an earlier one to
    // the shown letter.
    showsLetter_ |= !isOther;
  }
  void OnLateUpdate() override {  // once for all changes of a frame, because there may be thousands of letters
    if (!std::exchange(hasChanged_, false)) return;
    letters_.Show(ReadLetters());
    // Runs after the new rows are in place, so the ticks of letters that have gone are dropped.
    std::erase_if(
        ticked_, [this](int64_t id) { return !std::ranges::count(letters_.Rows(), id, &E_Letter::letter_id); });
    ShowTicks();
    if (std::exchange(showsLetter_, false)) ShowLetter();
  }

  bool IsTicked(const E_Letter& letter) const { return std::ranges::count(ticked_, letter.letter_id) > 0; }
  const E_Letter* Shown() const { return letters_.Chosen(); }
  void ShowTicks() {  // also whether the player can take anything from the selected letters or the shown one
    letters_.Show();
    // Comparing addresses relies on Shown() pointing into these same rows.
    ui.takeBtn->disabled = std::ranges::none_of(
        letters_.Rows(), [this](auto& letter) { return letter.HasMore() && (IsTicked(letter) || &letter == Shown()); });
  }

  void ShowRow(Ref<LoopViewPoolCell> cell, const E_Letter& letter) {
    auto& row = cell.As<MailListCell>()->ui;
    SetText(row.title, LetterText(letter.letter_title, false));
    SetText(row.date, letter.letter_date);
    SetActive(row.attachment, letter.HasMore());
    SetActive(row.read, letter.read_flag != 0);
    SetActive(row.unread, letter.read_flag == 0);
    row.tick->SetSilently(IsTicked(letter));
  }
  void ClickLetter(int, Ref<Node> row) {
    letters_.Choose(row);
    ShowLetter();
  }

  // ---- the selected letter

  void ShowLetter() {
    // All lines and slots are emptied first, since the next letter may fill fewer of them.
    things_.clear();
    for (int line = 0; line < 3; ++line) SetActive(MoneyLine(line), false);
    for (size_t place = 0; place < places; ++place) ShowItem(Slot(place), nullptr);
    SetActive(Attachment(), false);
    // Runs before the early return, so the take button is also updated when no letter is selected.
    ShowTicks();
    const E_Letter* letter = Shown();
    if (!letter) {
      for (const Ref<Text>& text : {ui.sender, ui.letterTitle, ui.content}) SetText(text, "");
      return;
    }
    const std::string sender = LetterText(letter->letter_sender, false);
    SetText(ui.sender, sender == "system" ? GetLanguageText("system_mail_system") : sender);
    SetText(ui.letterTitle, LetterText(letter->letter_title, false));
    SetText(ui.content, LetterText(letter->letter_content, true));
    if (letter->HasMore()) ShowThings(ReadAppendix(letter->letter_appendix));
    // The flag keeps a letter already read from being reported each time it is drawn again.
    if (letter->read_flag != 1) Send(ReadLetter{letter->letter_id});
  }
  static constexpr size_t places = 5;
  Ref<Node> Attachment() const { return node->Find("insignificance/Attachment"); }
  Ref<Node> MoneyLine(int currency) const {
    return node->Find(Format("insignificance/Attachment/money/money{0}", {currency}));
  }
  Ref<Node> Slot(size_t place) const {
    return node->Find(Format("insignificance/Attachment/equip/equip{0}", {int(place) + 1}));
  }
  void ShowThings(const Things& things) {
    SetActive(Attachment(), !things.empty());
    for (const auto& [thing, count] : things) {
      if (const int line = MoneyLineOf(thing); line >= 0) {
        SetActive(MoneyLine(line), true);
        SetText({MoneyLine(line), "value"}, GameItemUtil::FormatMoneyToString(count, 0));
        continue;
      }
      if (things_.size() >= places) continue;
      // A count is written for things in the item table; others get an empty text.
      const bool isItem = bool(GameItemUtil::GetItemMainCfg(thing));
      const ItemLook look = FindLook(thing);
      ShowItem(Slot(things_.size()), look, isItem ? std::to_string(count) : "");
      SetEquipRankNum({Slot(things_.size()), "JieNum"}, look.rank);
      // Added last, because until here the size of things_ is the number of the slot being filled.
      things_.push_back(thing);
    }
  }
  void ClickThing(int place) {
    // Empty slots have a place at or beyond the end of things_.
    if (place >= int(things_.size()) || !Shown()) return;
    const int thing = things_[size_t(place)];
    // The document describes this very piece.
    if (FindPiece(thing)) TipsUtil::OnlyShowTipsByID(thing, {Shown()->letter_appendix});
    else TipsUtil::OnlyShowTipsByID(thing);
  }

  // ---- selecting letters for deletion

  void ClickTick(int, Ref<Node> row) {
    const E_Letter* letter = letters_.At(row);
    if (!letter) return;
    // The erase returns how many it removed, so 0 means the letter wasn't ticked and is added now.
    if (!std::erase(ticked_, letter->letter_id)) ticked_.push_back(letter->letter_id);
    // Set silently, because OnSelectAll would clear the ticks of the other letters when the toggle
    // goes off.
    ui.selectAll->SetSilently(int(ticked_.size()) == letters_.Count());
    ShowTicks();
  }
  void OnSelectAll(bool on) {
    ticked_.clear();
    if (on)
      for (const E_Letter& letter : letters_.Rows()) ticked_.push_back(letter.letter_id);
    ShowTicks();
  }

  // ---- taking items and deleting letters

  void OnTake() {
    if (ui.selectAll->isOn) return Send(TakeLetterThings{.all = true});
    const E_Letter* shown = Shown();
    // The shown letter is sent first and skipped in the loop, so a letter both shown and ticked is
    // asked for once.
    if (shown && shown->HasMore()) Send(TakeLetterThings{.letter = shown->letter_id});
    for (int64_t id : ticked_) {
      const auto letter = std::ranges::find(letters_.Rows(), id, &E_Letter::letter_id);
      if (letter != letters_.Rows().end() && &*letter != shown && letter->HasMore())
        Send(TakeLetterThings{.letter = id});
    }
    Untick();
  }
  void OnDelete() {
    std::vector<int64_t> gone;
    for (const E_Letter& letter : letters_.Rows()) {
      // Without ticks the shown letter is meant, otherwise just the ticked ones.
      if (ticked_.empty() ? &letter != Shown() : !IsTicked(letter)) continue;
      if (letter.HasMore()) GameItemUtil::ShowSystemMessageByLanguage("system_mail_delfail");
      else gone.push_back(letter.letter_id);
    }
    constexpr size_t atOnce = 500;  // a command can hold this number of letters for certain
    // 1200 letters go out as commands of 500, 500 and 200; an empty list sends none.
    for (std::span<const int64_t> rest = gone; !rest.empty(); rest = rest.subspan(std::min(atOnce, rest.size()))) {
      const auto part = rest.first(std::min(atOnce, rest.size()));
      Send(ThrowAwayLetters{{part.begin(), part.end()}});
    }
    Untick();
    ui.selectAll->SetSilently(false);
  }
  void Untick() {
    ticked_.clear();
    ShowTicks();
  }
};
REGISTER(MailMainUIPanel);
