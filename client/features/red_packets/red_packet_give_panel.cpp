#include "net/network_manager.h"
#include "ui/buttons/keypad.h"
#include "ui/panel.h"

enum class REDPACKET_INPUTFIELD_TYPE { All = 0, TOTALMONEY = 1, TOTALNUM = 2 };

struct RedPacketGivePanelManifest {
  WIDGET(Text, totalMoney);
  WIDGET(Text, totalNum);
  WIDGET(Keypad, keypad);
  WIDGET(Rect, moneyChosen);  // which of them the keys write
  WIDGET(Rect, numChosen);
};

// A red packet for the guild: how much is in it, and for how many.
class RedPacketGivePanel : public UIBase {
  HANDLER(Edit);
  HANDLER(Increase);
  HANDLER(Reduce);
  HANDLER(Give);

  RedPacketGivePanelManifest ui;
  int totalMoney = 100, totalNum = 1;
  REDPACKET_INPUTFIELD_TYPE m_InputType = REDPACKET_INPUTFIELD_TYPE::All;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    totalMoney = 100;
    totalNum = 1;
    m_InputType = REDPACKET_INPUTFIELD_TYPE::All;
    ui.keypad->Close();
    Show();
  }
  void Show() {
    totalMoney = std::max(0, totalMoney);
    totalNum = std::max(0, totalNum);
    SetText(ui.totalMoney, totalMoney);
    SetText(ui.totalNum, totalNum);
    SetActive(ui.moneyChosen, m_InputType == REDPACKET_INPUTFIELD_TYPE::TOTALMONEY);
    SetActive(ui.numChosen, m_InputType == REDPACKET_INPUTFIELD_TYPE::TOTALNUM);
  }
  void Set(int value) {
    if (m_InputType == REDPACKET_INPUTFIELD_TYPE::TOTALMONEY) totalMoney = value;
    if (m_InputType == REDPACKET_INPUTFIELD_TYPE::TOTALNUM) totalNum = value;
    Show();
  }
  int Value() const { return m_InputType == REDPACKET_INPUTFIELD_TYPE::TOTALMONEY ? totalMoney : totalNum; }

  void Edit(int field) {
    m_InputType = REDPACKET_INPUTFIELD_TYPE(field);
    ui.keypad->Open({this, &RedPacketGivePanel::Set});
    Show();
  }
  void Increase(int field) {
    m_InputType = REDPACKET_INPUTFIELD_TYPE(field);
    Set(Value() < INT_MAX ? Value() + 1 : Value());
  }
  void Reduce(int field) {
    m_InputType = REDPACKET_INPUTFIELD_TYPE(field);
    Set(Value() - 1);
  }

  void Give() {
    if (MainPlayer()->GetPropInt("GoldCoin") < totalMoney) {
      OpenPanel("RechargePromptUIPanel");
      return;
    }
    if (totalMoney < 1) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_redpocket_4");
    if (totalNum < 1) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_redpocket_5");
    if (totalMoney < totalNum) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_redpocket_6");
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQ_SEND_REDBAG, {totalMoney, totalNum});
    Close();
  }
};
REGISTER(RedPacketGivePanel);
