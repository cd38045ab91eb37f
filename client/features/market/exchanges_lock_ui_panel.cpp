#include "records/market.h"
#include "ui/panel.h"

struct ExchangesLockUIPanelManifest {
  WIDGET(Text, what);        // that it is for, and its price
  WIDGET(Text, InputField);  // the code so far
  WIDGET(Rect, keys);        // "0" to "9", "C" and "OK"
};

// A code of six digits, or none. Whoever wants it calls Ask after the opening, with who gets the code, what stands
// there at first, and what "OK" pays for, if it does:
//
//   CallPanel("ExchangesLockUIPanel", "Ask", {New<Box<Callback<void(const std::string&)>>>(take), "", "Robe: 99 gold"});
class ExchangesLockUIPanel : public UIBase {
  OPERATION(Ask);

  ExchangesLockUIPanelManifest ui;
  Callback<void(const std::string&)> m_getPassword;
  std::string password;

  void Init() override {
    ReadManifest(ui);
    ui.keys->node->SetActive(true);
    for (auto& key : ui.keys->node->Children()) SetBtnClick(key, {this, &ExchangesLockUIPanel::EnterPassword});
  }
  void OnStart() override { Show(""); }
  void Ask(Ref<Box<Callback<void(const std::string&)>>> take, const std::string& code, const std::string& what) {
    if (take) m_getPassword = take->value;
    SetActive(ui.what, !what.empty());
    SetText(ui.what, what);
    Show(code);
  }
  void Show(std::string code) {
    password = std::move(code);
    SetText(ui.InputField, password);
  }
  void EnterPassword(int, Ref<Node> key) {
    if (key->name == "C") return Show("");
    if (key->name != "OK") {
      if (password.size() < size_t(market::CodeLength)) Show(password + key->name);
      return;
    }
    if (!password.empty() && password.size() != size_t(market::CodeLength))
      return GameItemUtil::ShowSystemMessageByLanguage("test_ui_tradepassword");
    const auto take = std::exchange(m_getPassword, {});
    Close();
    take(password);
  }
};
REGISTER(ExchangesLockUIPanel);
