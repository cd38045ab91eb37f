/*
 * Lets the player write a paid message in one panel and confirm its price in a second one, which
 * receives the text when it is opened. The first panel stays open behind the second until the
 * message is sent, so the player can go back and change the text. The price is one item from the
 * bag, or gold if there is none and the player has allowed it. That permission is kept in the
 * device's preferences and applies to later messages too.
 */
#include "core/config/system_cfg.h"
#include "kits/talk/chat_line.h"
#include "platform/device/preferences.h"
#include "platform/widgets/toggle.h"
#include "records/notices.h"
#include "services/chat/chat_markup.h"
#include "services/chat/chat_module_manager.h"
#include "tables/chat.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"
#include "ui/openings/chat.h"
#include "ui/panel.h"
#include "ui/text/ugui_rich_text.h"

static int Setting(const char* key) { return ParseInt(SystemValue("ChatTrumpet", key)); }

struct TrumpetInpurtPanelManifest {
  WIDGET(InputField, input);
  WIDGET(Text, count);           // the number of letters left
  WIDGET(UGUIRichText, echo);    // a preview of the message
  WIDGET(Rect, faces);
  WIDGET(LoopVerticalScrollView, faceList, FaceCell);
};

// A paid message to all players. The player writes it here, and sends it in the next panel.
class TrumpetInpurtPanel : public UIBase {
  static constexpr int kMost = 30;
  HANDLER(OnConfirm);
  HANDLER(ShowFaces);

  TrumpetInpurtPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    ui.input->changed.Add({this, &TrumpetInpurtPanel::OnTyped});
  }
  void OnStart() override {
    ui.input->text = "";
    // Called directly so that the counter starts at 30 and the preview is empty, whether or not
    // setting the text raises the event.
    OnTyped("");
    SetActive(ui.faces, false);
  }
  void OnTyped(const std::string& text) {
    // Counts down from the limit: 12 typed letters leave 18.
    SetLanguageTextFormat(ui.count, "text_word_001", {kMost - CharCount(text)});
    ui.echo->SetText(ChatMarkup::Clean(text, int(CHAT_CHANNEL::Paid)));
  }
  void ShowFaces() {
    SetActive(ui.faces, !ui.faces->node->IsActiveSelf());
    ::ShowFaces(ui.faceList, ui.input, ui.input->limit, nullptr);
  }
  void OnConfirm() {
    if (ui.input->text->empty()) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_title_001");
    OpenPanel(SendByTrumpet{.line = ui.input->text.Get()});
  }
};
REGISTER(TrumpetInpurtPanel);

struct TrumpetTittlePanelManifest {
  WIDGET(Rect, item);
  WIDGET(Text, held);
  WIDGET(Text, description);
  WIDGET(Text, price);
  WIDGET(Toggle, payToggle);  // allows to pay with gold if there is no trumpet
};

// Shows the price: a trumpet from the bag, or gold if the player allows that.
class TrumpetTittlePanel : public UIBase {
  static constexpr const char* MayPay = "ToggleStatus";
  HANDLER(OnConfirm);

  TrumpetTittlePanelManifest ui;
  std::string content_;
  // The item that pays for a message, and the amount of gold that can replace it. Both are read
  // from the settings when the panel object is created.
  int item_ = Setting("Expand"), price_ = Setting("GoldNum");

  void Init() override {
    ReadManifest(ui);
    ui.payToggle->changed.Add({this, [this](bool on) {
      Preferences::SetInt(MayPay, on);
      // Written out at once, so that the choice isn't lost if the game ends abruptly.
      Preferences::Flush();
      ShowHeld();
    }});
  }
  void OnStart() override {
    content_ = Given<SendByTrumpet>().line;
    if (!Preferences::Has(MayPay)) Preferences::SetInt(MayPay, 0);
    if (content_.empty()) return;
    // Set without its event, which would only write the same value back to the preferences.
    ui.payToggle->SetSilently(Preferences::GetInt(MayPay) == 1);
    SetLanguageTextFormat(ui.description, "text_paidtitle_1", {1, GetLanguageText("name_" + std::to_string(item_))});
    ShowHeld();
  }
  void Register() override { Listen(VIEW_ID_EQUIP_BAG, item_, {this, &TrumpetTittlePanel::ShowHeld}); }
  int64_t Held() const { return CountOf(item_, VIEW_ID_EQUIP_BAG); }
  void ShowHeld() {
    ShowItem(ui.item, item_);
    const int64_t held = Held();
    // A zero is shown in red, as a sign that only gold can pay now.
    SetText(ui.held, held > 0 ? std::to_string(held) : "<color=#ff0000>0</color>");
    SetLanguageTextFormat(ui.price, "text_paidtitle_2", {price_});
  }

  void OnConfirm() {
    Ref<NetObject> player = MainPlayer();
    if (content_.empty()) return;
    // With a trumpet in the bag, neither the switch nor the gold matters. Without one, the switch
    // must be on and one kind of gold must cover the price alone. At a price of 50, a player with
    // 30 bound gold and 30 gold is refused, because the two aren't added together.
    if (Held() < 1) {
      if (!ui.payToggle->isOn) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_title_003");
      if (player->GetPropLong(prop::BindGoldCoin) < price_ && player->GetPropLong(prop::GoldCoin) < price_)
        return GameItemUtil::ShowSystemMessageByLanguage("text_ui_title_002");
    }
    // The command carries only the channel and the text, not the way of paying.
    Send(SpeakInChat{.channel = int(CHAT_CHANNEL::Paid), .text = content_});
    ClosePanel("TrumpetInpurtPanel");
    Close();
  }
};
REGISTER(TrumpetTittlePanel);
