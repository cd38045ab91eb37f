#include "records/market.h"
#include "ui/panel.h"

struct ExchangesLockUIPanelManifest {
  WIDGET(Text, InputField, "coded_lock/InputField");  // the code so far; the player taps the keys or types
};

// Asks for a code of six digits, which may be empty. After opening the panel, the caller calls Ask with a callback for
// the code and with the initial text:
//
//   CallPanel("ExchangesLockUIPanel", "Ask", {New<Box<Callback<void(const std::string&)>>>(take), ""});
class ExchangesLockUIPanel : public UIBase {
  HANDLER(EnterPassword);  // for the keys "0" to "9", "C" and "OK"
  OPERATION(Ask);
  OPERATION(InitPassword);
  OPERATION(RetuenPassword);

  ExchangesLockUIPanelManifest ui;
  Callback<void(const std::string&)> getPassword_;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { InitPassword(""); }
  void Ask(Ref<Box<Callback<void(const std::string&)>>> take, const std::string& code) {
    if (take) getPassword_ = take->value;
    InitPassword(code);
  }
  void InitPassword(const std::string& code) { SetText(ui.InputField, code); }
  std::string RetuenPassword() const { return ui.InputField->text; }
  void EnterPassword(int, Ref<Node> key) {
    const std::string password = RetuenPassword();
    const auto name = FindAround(market::Keys, key);
    if (name == std::end(market::Keys)) return;
    if (*name == "C") return InitPassword("");
    if (*name != "OK") {
      if (password.size() < size_t(market::CodeLength)) InitPassword(password + std::string(*name));
      return;
    }
    if (!password.empty() && password.size() != size_t(market::CodeLength))
      return GameItemUtil::ShowSystemMessageByLanguage("test_ui_tradepassword");
    const auto take = std::exchange(getPassword_, {});
    Close();
    take(password);
  }
};
REGISTER(ExchangesLockUIPanel);
