/*
 * Takes a purchase from the tap to the payment channel in two steps, with the server's answer in
 * between. Buy shows the content of a pack first and then calls Ask, which remembers product and
 * asker and requests an order. The answer arrives in OnBill, which pairs it with the remembered
 * product and calls Pay, where the channel's ID decides which details are handed over. As the
 * answer is matched only through product_, a second request must not replace it while the first is
 * pending.
 */
#include "kits/shop/payment_orders.h"

#include "core/open_with.h"
#include "core/texts/language.h"
#include "login/platform/platform_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "things/things.h"

REGISTER(PaymentOrders);

void PaymentOrders::InitManager() { messages_.Listen<ProductOrdered>({this, &PaymentOrders::OnBill}); }

static std::string ContentsOf(const RechargePropCfg& product) {
  std::string things;
  // Two of item 101 and one of item 205 give "101,2;205,1".
  for (const ItemInfo& item : product.ItemList)
    things += Format(things.empty() ? "{0},{1}" : ";{0},{1}", {item.configid, item.number});
  return things;
}

std::string PaymentOrders::PriceOf(const RechargePropCfg& product) {
  return GameItemUtil::GetLanguage(product.PayUnit) + NumberText(product.PayMoney);
}

void PaymentOrders::Buy(Row<RechargePropCfg> product, const Ref<Node>& asker) {
  Ref<PaymentOrders> self = Instance();
  if (!product || !self) return;
  // Products of types other than 0 and 1 are ignored without a message.
  if (product->Type < 0 || product->Type > 1) return;
  if (!product->IsPack()) return self->Ask(product, asker);
  // Runs only when the preview calls it. The asker is held weakly, so the open preview doesn't
  // keep its node alive.
  const GameItemUtil::Action ask{
      self.get(), [self = self.get(), product, asker = Weak<Node>(asker)] { self->Ask(product, asker); }};
  OpenWith("BoxPreviewPanel", "Init",
      {GameItemUtil::GetLanguage(product->Name), GameItemUtil::GetLanguage("market_7"), ContentsOf(*product),
          New<Box<GameItemUtil::Action>>(ask), GameItemUtil::GetLanguage("FirstRecharge03")});
}

void PaymentOrders::Ask(Row<RechargePropCfg> product, const Weak<Node>& asker) {
  // Must come before product_ is set, or a second tap would attach the pending order to another
  // product.
  if (patience_.Lasts()) return;
  product_ = product;
  asker_ = asker;
  LogInfo(Format("a bill is asked for: command {0}, type {1}, product {2}",
      {int(OrderProduct::Number), product->Type, product->ID}));
  Send(OrderProduct{.type = product->Type, .product = product->ID});
  patience_.Begin();
}

void PaymentOrders::OnBill(const ProductOrdered& ordered) {
  LogInfo("order " + ordered.order);
  // Ends the wait even if the payment is then dropped, so that the next purchase can be ordered at
  // once.
  patience_.End();
  // A null asker below can mean that none was given or that its node is gone. Only in the first
  // case may the payment go on, so the two are told apart here.
  const bool hasAsker = !asker_.SameOrigin(Weak<Node>());
  const Ref<Node> asker = asker_.Get();
  // After Forget there is no product, and the order is dropped.
  if (product_ && (!hasAsker || (asker && asker->IsActive()))) Pay(*product_, ordered);
}

// ---- passing the order to the channel

std::string PaymentOrders::NameOf(const RechargePropCfg& product) {
  // A missing or unreadable amount counts as 0 and gives the plain name. With "60", the name is a
  // pattern that takes the amount.
  const int gold = ToNumber<int>(product.Gold).value_or(0);
  return gold < 1 ? GameItemUtil::GetLanguage(product.Name)
                  : GameItemUtil::GetLanguageThenFormat(product.Name, {product.Gold});
}

static PayInfo ShortOrder(const RechargePropCfg& product, const std::string& order) {
  const ServerListCfg& server = User::Current().Server();
  return {.Extn = order,
      .goodsId = std::to_string(product.ID),
      .goodsName = PaymentOrders::NameOf(product),
      .serverName = server.sname,
      .serverId = server.sid,
      .roleName = MainPlayer()->Get(prop::Name),
      .roleId = std::to_string(MainPlayer()->Get(prop::RGuid)),
      .roleLevel = std::to_string(MainPlayer()->Get(prop::Level)),
      .amount = NumberText(product.PayMoney)};
}
// Starts from the short order and replaces goodsId with the channel's own product ID. The order
// number then stands in both Extn and cpOrderId.
static PayInfo FullOrder(const RechargePropCfg& product, const std::string& order, bool withUnit) {
  PayInfo info = ShortOrder(product, order);
  info.goodsId = product.Productid;
  // Whole amounts get a decimal part: "6" becomes "6.0", while "12.50" stays as it is.
  if (info.amount.find('.') == info.amount.npos) info.amount += ".0";
  info.cpOrderId = order;
  info.count = product.Gold;
  info.vipLevel = std::to_string(MainPlayer()->Get(prop::VIPLevel));
  info.roleBalance = std::to_string(MainPlayer()->Get(prop::GoldCoin));
  if (withUnit) info.partyName = product.PayUnit;
  return info;
}

void PaymentOrders::Pay(const RechargePropCfg& product, const ProductOrdered& ordered) {
  if (!MainPlayer()) return;
  const std::string& order = ordered.order;
  // Set before a channel is called, so that WhatIsPaid already describes this purchase if the
  // channel asks for it.
  Instance()->paid_ = Format("{0}, {1}", {NameOf(product), PriceOf(product)});
  const std::string& channel = PlatformManager::Instance()->platformId;
  // Must be tested before the plain "zorb" branch, which would otherwise take these accounts too.
  if (channel == "zorb" && PlatformManager::Instance()->m_account.As<IOSAccount>()) {
    PlatformManager::Pay(IOSPayInfo{.openId = User::Current().account,
        .money = NumberText(product.PayMoney),
        .extra = order,
        .orderId = order,
        .pro_info = GameItemUtil::GetLanguage(product.Name)});
  } else if (channel == "zorb") {
    PlatformManager::Pay(ShortOrder(product, order));
  } else if (channel == "tarn") {
    const SignedBill bill = ordered.bill.value_or(SignedBill());
    PlatformManager::Pay(TarnPayInfo{.callBackInfo = bill.callback,
        .notifyUrl = bill.notifyUrl,
        .amount = bill.amount,
        .cpOrderId = order,
        .accountId = bill.account,
        .signType = bill.signType,
        .sign = bill.sign});
  } else if (channel == "Vek" || channel == "iOS") {
    PlatformManager::Pay(FullOrder(product, order, channel == "iOS"));
  } else if (channel == "google") {
    HostBridge::Call("Pay", {product.Productid, order});
  } else if (channel == "onestore") {
    HostBridge::Call(
        "Pay", {product.OnestoreProductid, product.Name, std::to_string(MainPlayer()->Get(prop::RGuid)), order});
  } else {
    LogWarning("the channel \"" + channel + "\" takes no payments");
  }
}
