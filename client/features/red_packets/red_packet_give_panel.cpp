/*
 * Keeps an amount, a number of receivers and a mark for which of the two is being edited. The
 * buttons, the keypad and the typed text of both groups are wired by the same code and end in Set,
 * which stores the value in the marked number and redraws. The mark must therefore be set before
 * Set or Value is called. Give checks the numbers in a fixed order and sends them only when no
 * check fails.
 */
#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "records/red_packets.h"
#include "tables/red_packets.h"
#include "ui/buttons/keypad.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

enum class REDPACKET_INPUTFIELD_TYPE { All = 0, TOTALMONEY = 1, TOTALNUM = 2 };

struct RedPacketGivePanelManifest {
  WIDGET(Rect, amount);  // `amount` and `num`, the number of receivers, contain their buttons
  WIDGET(Rect, num);
  WIDGET(Keypad, keypad);
  WIDGET(Rect, moneyChosen);  // `moneyChosen` and `numChosen` mark the number that the keys change
  WIDGET(Rect, numChosen);
  WIDGET(TriggerListener, give);
};

// Gives a red packet to the guild. The player sets the amount and the number of receivers.
class RedPacketGivePanel : public UIBase {
  RedPacketGivePanelManifest ui;
  int totalMoney_ = 100, totalNum_ = 1;
  REDPACKET_INPUTFIELD_TYPE inputType_ = REDPACKET_INPUTFIELD_TYPE::All;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.give, {this, &RedPacketGivePanel::Give});
    BindField(ui.amount, REDPACKET_INPUTFIELD_TYPE::TOTALMONEY);
    BindField(ui.num, REDPACKET_INPUTFIELD_TYPE::TOTALNUM);
  }
  void OnStart() override {
    totalMoney_ = 100;
    totalNum_ = 1;
    // All stands for neither number: both marks are hidden, and Set would change nothing until the
    // player touches a field.
    inputType_ = REDPACKET_INPUTFIELD_TYPE::All;
    ui.keypad->Close();
    Show();
  }
  void Show() {
    // Drawing also keeps the numbers from going negative. Reduce at 0 passes -1 to Set, which
    // stores it, and this step turns it back into 0 before it is shown. Zero can be shown; Give
    // refuses it.
    totalMoney_ = std::max(0, totalMoney_);
    totalNum_ = std::max(0, totalNum_);
    SetText({ui.amount->node, "InputField"}, totalMoney_);
    SetText({ui.num->node, "InputField"}, totalNum_);
    SetActive(ui.moneyChosen, inputType_ == REDPACKET_INPUTFIELD_TYPE::TOTALMONEY);
    SetActive(ui.numChosen, inputType_ == REDPACKET_INPUTFIELD_TYPE::TOTALNUM);
  }
  void Give() {
    if (GameItemUtil::ifNeedPopupRecharge(totalMoney_, false)) return;
    // The first check that fails picks the message. An amount of 5 for 10 receivers passes the
    // first two and fails the third, since it would leave less than 1 for each.
    const char* why = totalMoney_ < 1 ? "text_ui_redpocket_4"
        : totalNum_ < 1               ? "text_ui_redpocket_5"
        : totalMoney_ < totalNum_     ? "text_ui_redpocket_6"
                                      : nullptr;
    if (why) return GameItemUtil::ShowSystemMessageByLanguage(why);
    Send(GiveRedPacket{totalMoney_, totalNum_});
    Close();
  }
  void Set(int value) {
    if (inputType_ == REDPACKET_INPUTFIELD_TYPE::TOTALMONEY) totalMoney_ = value;
    if (inputType_ == REDPACKET_INPUTFIELD_TYPE::TOTALNUM) totalNum_ = value;
    Show();
  }
  // Anything but TOTALMONEY reads the number of receivers, All included. Increase and Reduce run
  // after their button has set the field.
  int Value() const { return inputType_ == REDPACKET_INPUTFIELD_TYPE::TOTALMONEY ? totalMoney_ : totalNum_; }

  void BindField(const Ref<Rect>& group, REDPACKET_INPUTFIELD_TYPE field) {
    auto bind = [&](const char* button, void (RedPacketGivePanel::*action)()) {
      // The inner function outlives this call, so it copies the field and the action and doesn't
      // refer to them.
      SetBtnClick({group->node, button}, {this, [this, field, action] {
        inputType_ = field;
        (this->*action)();
      }});
    };
    bind("InputField", &RedPacketGivePanel::Edit);
    bind("increase_button", &RedPacketGivePanel::Increase);
    bind("reduce_button", &RedPacketGivePanel::Reduce);
    const Ref<Node> number = group->node->Find("InputField");
    const Ref<InputField> typed = number ? number->GetBelow<InputField>() : nullptr;
    if (typed)  // the event comes when the player leaves the field, and not when Show writes into it
      typed->endEdit.Add({this, [this, field](const std::string& text) {
        inputType_ = field;
        Set(ParseInt(text));
      }});
  }
  void Edit() {
    ui.keypad->Open({this, &RedPacketGivePanel::Set});
    Show();
  }
  // At INT_MAX the value stays as it is, because adding 1 would overflow a signed int.
  void Increase() { Set(Value() < INT_MAX ? Value() + 1 : Value()); }
  void Reduce() { Set(Value() - 1); }
};
REGISTER(RedPacketGivePanel);
