#include <set>

#include "features/mail/letters.h"
#include "net/network_manager.h"
#include "platform/widgets/toggle.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"

struct MailListCellManifest {
  WIDGET(Text, title);
  WIDGET(Text, date);
  WIDGET(Rect, attachment);  // something to take
  WIDGET(Rect, unread);
  WIDGET(Rect, chosen);
  WIDGET(Toggle, tick);
};
class MailListCell : public LoopViewPoolCell {
 public:
  MailListCellManifest ui;
  void Init() override { ReadManifest(ui); }
};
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
  std::vector<E_Letter> letterList;
  int64_t shown_ = 0;             // the letter beside the list
  std::set<int64_t> ticked_, told_;  // told: the server knows that it has been read

  void Init() override {
    ReadManifest(ui);
    ui.list->SetHandler({this, &MailMainUIPanel::ShowRow});
    ui.selectAll->changed.Add({this, &MailMainUIPanel::OnSelectAll});
  }
  void OnStart() override {
    ticked_.clear();
    shown_ = 0;
    ReadAll();
  }
  void Register() override {
    Listen(MainPlayer(), "RecvLetterRec", {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) { ReadAll(); }}, Hears::WhileShown);
  }

  int IndexOf(int64_t letter) const {
    auto found = std::ranges::find(letterList, letter, &E_Letter::letter_id);
    return found == letterList.end() ? -1 : int(found - letterList.begin());
  }
  // The same letter stays shown; when it has gone, the one that stands in its place.
  void ReadAll() {
    const int before = std::max(IndexOf(shown_), 0);
    const size_t count = letterList.size();
    letterList = ReadLetters();
    std::erase_if(ticked_, [this](int64_t letter) { return IndexOf(letter) < 0; });
    if (IndexOf(shown_) < 0) shown_ = letterList.empty() ? 0 : letterList[std::min(size_t(before), letterList.size() - 1)].letter_id;
    if (count == letterList.size()) ui.list->Refresh();
    else ui.list->Resume(int(letterList.size()));
    ShowLetter();
  }

  void ShowRow(Ref<LoopViewPoolCell> cell, int index) {
    const E_Letter& letter = letterList[size_t(index)];
    auto& row = cell.As<MailListCell>()->ui;
    SetText(row.title, LetterText(letter.letter_title, false));
    SetText(row.date, letter.letter_date);
    SetActive(row.attachment, letter.HasMore()), SetActive(row.unread, letter.read_flag == 0);
    SetActive(row.chosen, letter.letter_id == shown_);
    row.tick->SetSilently(ticked_.count(letter.letter_id) > 0);
  }
  void ClickLetter(int, Ref<Node> row) {
    shown_ = letterList.at(size_t(ui.list->GetIndex(row))).letter_id;
    ui.list->Refresh();
    ShowLetter();
  }

  void ShowLetter() {
    const int index = IndexOf(shown_);
    SetActive(ui.detail, index >= 0);
    ShowButtons();
    if (index < 0) return;
    const E_Letter& letter = letterList[size_t(index)];
    const std::string sender = LetterText(letter.letter_sender, false);
    SetText(ui.sender, sender == "system" ? GetLanguageText("system_mail_system") : sender);
    SetText(ui.letterTitle, LetterText(letter.letter_title, false));
    SetText(ui.content, LetterText(letter.letter_content, true));
    const Things things = letter.HasMore() ? ReadAppendix(letter.letter_appendix) : Things();
    SetActive(ui.appendix, !things.empty());
    if (!things.empty()) ShowItems(ui.appendix, things);
    if (letter.read_flag != 1 && told_.insert(letter.letter_id).second) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_READ_LETTER, {letter.letter_id});
  }
  // Those that are ticked, or the one that is shown.
  std::vector<const E_Letter*> Meant() const {
    std::vector<const E_Letter*> letters;
    for (const E_Letter& letter : letterList) if (ticked_.empty() ? letter.letter_id == shown_ : ticked_.count(letter.letter_id) > 0) letters.push_back(&letter);
    return letters;
  }
  void ShowButtons() {
    const int index = IndexOf(shown_);
    bool hasMore = index >= 0 && letterList[size_t(index)].HasMore();
    for (const E_Letter* letter : Meant()) hasMore |= letter->HasMore();
    ui.takeBtn->disabled = !hasMore;
    ui.deleteBtn->disabled = letterList.empty();
    ui.selectAll->SetSilently(!letterList.empty() && ticked_.size() == letterList.size());
  }

  // ---- ticks

  void ClickTick(int, Ref<Node> row) {
    const int64_t letter = letterList.at(size_t(ui.list->GetIndex(row))).letter_id;
    if (!ticked_.erase(letter)) ticked_.insert(letter);
    ui.list->Refresh();
    ShowButtons();
  }
  void OnSelectAll(bool on) {
    ticked_.clear();
    if (on) for (const E_Letter& letter : letterList) ticked_.insert(letter.letter_id);
    ui.list->Refresh();
    ShowButtons();
  }

  // ---- what is done with them

  void OnTake() {
    if (ui.selectAll->isOn) return NetworkManager::SendCustom(CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, {1});
    std::set<int64_t> letters = ticked_;
    letters.insert(shown_);
    for (int64_t letter : letters)
      if (const int index = IndexOf(letter); index >= 0 && letterList[size_t(index)].HasMore()) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, {0, letter});
    ticked_.clear();
    ui.list->Refresh();
    ShowButtons();
  }
  void OnDelete() {
    PooledList letters;
    bool isRefused = false;
    for (const E_Letter* letter : Meant()) letter->HasMore() ? void(isRefused = true) : letters->Add(letter->letter_id);
    if (isRefused) GameItemUtil::ShowSystemMessageByLanguage("system_mail_delfail");
    ticked_.clear();
    if (const int count = letters->Count(); count > 0) {
      letters->Insert(0, count);
      NetworkManager::SendCustom(CLIENT_CUSTOMMSG_DEL_LETTER, letters);
    }
    ui.list->Refresh();
    ShowButtons();
  }
};
REGISTER(MailMainUIPanel);
