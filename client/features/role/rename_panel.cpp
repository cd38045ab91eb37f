/*
 * Asks for a new name and sends it with the card that pays for it, or without one if the change is
 * free. OnStart takes the kind of name and the slot from the opening arguments; ShowPrice then
 * decides whether the change is free and ShowCard which card to show. Both run again while the
 * panel is open, as the level, the free change or the bag may change. Confirm sends one request at
 * a time, and OnAnswer allows the next.
 */
#include "net/network_manager.h"
#include "net/things_in.h"
#include "platform/text/input_field.h"
#include "properties/bag.h"
#include "records/things.h"
#include "things/compound_utils.h"
#include "ui/items/quality.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"

struct RenamePanelManifest {
  WIDGET(InputField, m_roleNameInput);
  WIDGET(Rect, m_role);            // the title for a player's name; `m_guild`: for a guild's
  WIDGET(Rect, m_guild);
  WIDGET(Rect, m_freeTitle);       // shown if the change is free
  WIDGET(Rect, m_itemChangeName);  // the card that it costs
  WIDGET(SImage, icon, "renameCard/icon");
  WIDGET(SImage, bg, "renameCard/bg");
  WIDGET(SImage, frame, "renameCard/frame");
  WIDGET(Text, value, "renameCard/value");
};

// Renames the player's character (1) or guild (2) for a card. The second argument is the card's slot in the bag; -1
// finds one. Below a certain level, the first change of a character's name is free.
class RenamePanel : public UIBase {
  enum { Role = 1, Guild = 2 };
  static constexpr int freeChangeNameLimitLevel = 150, kindOfCards = 3400;
  RenamePanelManifest ui;
  int itemSubType_ = -1;
  Ref<NetObject> card_;
  bool canFreeChange_ = false, canChangeName_ = true;  // canChangeName: the server has answered the last request

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(node->FindBelow("confirm_button"), {this, &RenamePanel::Confirm});
    const TriggerListener::Action leave{this, [this] { Close(); }};
    SetBtnClick(node->FindBelow("cancle_button"), leave);
    SetBtnClick(node->FindBelow("esc"), leave);
  }
  void OnStart() override {
    const auto given = Given<ChooseName>();
    // Without a slot argument the panel closes at once. A slot below 1, such as -1, leaves card_
    // null, and ShowCard searches the bag.
    if (!given.card) return Close();
    canChangeName_ = true;
    itemSubType_ = given.what;
    card_ = *given.card > 0 ? NetObjectManager::GetNetObject(VIEW_ID_EQUIP_BAG, *given.card) : nullptr;
    ui.m_roleNameInput->text = "";
    SetActive(ui.m_role, itemSubType_ == Role);
    SetActive(ui.m_guild, itemSubType_ == Guild);
    ShowPrice();
  }
  void ShowPrice() {  // may change while the player types
    // Level 150 itself still counts, and FreeChangeName must be below 1. A guild's name is never
    // free.
    canFreeChange_ = itemSubType_ == Role && MainPlayer()->Get(prop::Level) <= freeChangeNameLimitLevel &&
        MainPlayer()->Get(prop::FreeChangeName) < 1;
    SetActive(ui.m_freeTitle, canFreeChange_);
    SetActive(ui.m_itemChangeName, !canFreeChange_ && (itemSubType_ == Role || itemSubType_ == Guild));
    ShowCard();
  }
  void Register() override {
    for (const char* property : {"Level", "FreeChangeName"})
      Listen(MainPlayer(), property, {this, &RenamePanel::ShowPrice});
    Listen(VIEW_ID_EQUIP_BAG, {this, &RenamePanel::ShowCard});
    Listen<RoleRenamed>({this, [this](const RoleRenamed& renamed) { OnAnswer(renamed.isDone, "system_92002115"); }});
    Listen<GuildRenamed>({this, [this](const GuildRenamed& renamed) { OnAnswer(renamed.isDone, "system_92002116"); }});
  }

  bool IsCard(const Row<ItemMainCfg>& row) const {
    // The table keeps the subtype as text. It must equal the kind of name, so a card for
    // characters does not serve for a guild.
    return row && row->Type == kindOfCards && ParseInt(row->SubType) == itemSubType_;
  }
  Ref<NetObject> FindCard() const {
    for (auto& thing : ThingsIn(VIEW_ID_EQUIP_BAG))
      if (IsCard(GameItemUtil::GetItemMainCfg(thing->ConfigID()))) return thing;
    return nullptr;
  }
  // Gives an ID to draw even if the player has no card: the first fitting one in the item table,
  // shown with a red 0.
  int CardShown() const {
    int id = card_ ? card_->ConfigID() : 0;
    for (auto& [item, row] : ConfigManager::Get<ItemMainCfgLoader>()->GetData())
      if (id == 0 && IsCard(&row)) id = item;
    return id;
  }
  void ShowCard() {  // the player may get a card meanwhile
    // An index below 1 means that the card has left the bag, so another one is looked for.
    if (!card_ || NetObjectManager::GetViewObjectIndex(card_) < 1) card_ = FindCard();
    const int id = CardShown();
    if (id == 0) return;
    const int count = CompoundUtils::FindItemCount(id, {VIEW_ID_EQUIP_BAG});
    FillSlot({ui.icon, ui.bg, ui.frame, ui.value}, id,
        Format("<color={0}>{1}</color>", {count > 0 ? "#FFFFFF" : "#FF0000", count}));
  }

  void Confirm() {
    // Must come before the flag is cleared. Otherwise a refusal here would block the button, as no
    // request goes out and no answer would set the flag again.
    if (!canFreeChange_ && !card_) return GameItemUtil::ShowSystemMessageByLanguage("Composite_4");
    // Clears the flag and reads its old value in one step, so further taps are ignored until the
    // server answers.
    if (!std::exchange(canChangeName_, false)) return;
    Send(TakeNewName{.bag = VIEW_ID_EQUIP_BAG,
        .card = card_ && !canFreeChange_ ? ThingPlace(card_) : ThingPlace(-1),
        .name = ui.m_roleNameInput->text.Get(),
        .whose = itemSubType_});
  }
  void OnAnswer(bool isDone, const char* text) {
    // Set before anything can return, so the player can try another name after a refusal. The
    // panel stays open in that case.
    canChangeName_ = true;
    if (!isDone || !PanelManager::IsOpen(uiName)) return;
    Close();
    GameItemUtil::ShowSystemMessageByLanguage(text);
  }
};
REGISTER(RenamePanel);
