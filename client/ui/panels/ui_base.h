#pragma once  // To follow one property, or how many of a thing the player has: Listen; to do more when a panel closes: OnCloseEvent
#include "core/opening.h"
#include "net/net_object_manager.h"
#include "net/subscriptions.h"
#include "ui/bindings/property_binding.h"
#include "ui/bindings/record_binding.h"
#include "ui/widgets/shortcuts.h"

class Canvas;

// Base of every panel. The panel manager finds the class that is registered under the panel's name
// and takes it through its life:
//
//   Init         once, before anything else
//   OnStart      at every opening, with its arguments in Data()
//   Register     after it: subscriptions with Listen
//   OnUpdate     every frame while it is shown, and OnLateUpdate
//   OnClose      when it is closed. It stays in the cache and goes on hearing what it listens to.
//   UnRegister   before the next opening, and at the end
//   Destroy      once, at the end
//
// What Register has subscribed with Listen ends where UnRegister is called. A step that throws ends
// the opening; the error goes to whoever opened the panel.
class UIBase : public Component {
 public:
  using Family = UIBase;
  FIELD(std::string, panelData);  // the manifest text of the panel's template
  FIELD(Refs<TriggerListener>, m_helpButtons);  // each shows its text of the table "commond_help_cfg"

  std::string uiName;
  UILAYER uiLayer = UILAYER::NORMAL;
  int sortingOrder = 0;  // of its canvas
  bool nocshape = false;  // no class is registered under its name
  bool isOutOfSight = false;  // it would be seen if nobody had a reason to hide it, see OutOfSight
  Ref<Canvas> cacheCanvas;  // its own, with an order among those of the other panels

  // What the latest opening has brought, Given<BuyThing>(), see core/opening.h. What only sheets, tables or servers open
  // needs no struct: auto [song] = Given<int>(); where the number of values matters, Data().
  template <class... T>
    requires(!IsOpening<T> && ...)
  auto Given() const {
    return ArgumentsAs<T...>(*data_);
  }
  template <IsOpening Opening>
  Opening Given() const {
    if (uiName != Opening::Panel) throw std::logic_error(uiName + " doesn't open with what is for " + Opening::Panel);
    return ReadOpening<Opening>(*data_);
  }
  QuickVarList& Data() { return *data_; }

  // An opening. The arguments are copied.
  void Refresh(const PooledList& args = {});

  // How a panel goes when the player or the panel itself ends it, for buttons of the sheet too. One that has more
  // to do then overrides them, and calls these.
  HANDLER(OnCloseEvent);
  HANDLER(OnDestroyEvent);
  virtual void OnCloseEvent() { ClosePanel(node->name); }
  virtual void OnDestroyEvent() { DestroyPanel(node->name); }
  void Close() { OnCloseEvent(); }

  void ClearRenderTexture();  // the pictures of figures that were made for this panel
  std::string GetLanguageText(std::string_view key) const;
  Ref<Node> GetTargetNode(std::string_view path) const { return node->Find(path); }
  template <class T>
  Ref<T> GetTargetComponent(std::string_view path) const {
    return GetComponentInChildren<T>(node, path);
  }
  template <class T>
  static Ref<T> GetComponentInChildren(const Ref<Node>& parent, std::string_view path) {
    Ref<Node> found = parent ? parent->Find(path) : nullptr;
    return found ? WidgetOn<T>(found) : nullptr;
  }

  // ---- for who judges screens

  // Does once more what it does when something has changed that it follows. On a screen that follows all that it shows,
  // nothing becomes another.
  void ShowAnew() const;
  static inline std::function<void(const UIBase&)> closes;  // hears of each that does, while it is still as it was

  // ---- for the panel manager

  void UIClose();
  void UIDestroy();

 protected:
  virtual void Init() {}
  virtual void OnStart() {}
  virtual void Register() {}
  virtual void UnRegister() {}  // only for what Register did without Listen
  virtual void OnClose() {}
  virtual void Destroy() {}

  template <class Manifest>
  void ReadManifest(Manifest& ui) {
    ::ReadManifest(ui, panelData, *node);
  }

  // Subscriptions for Register. A hidden panel goes on hearing, and so does a closed one. What would then pay, ask the
  // server or open something is heard only until it closes: whileOpen.Listen<PrizesWon>({this, &WishPanel::OnWon}).
  Subscriptions whileOpen;
  void Listen(GameEventTypes event, GameEventCallback callback);
  void Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback);
  // Of such an event only that it has come: Listen(GameEventTypes::ActivityStatusChange, {this, &WishPanel::ShowDay}),
  // which a new day is, too.
  void Listen(GameEventTypes event, Callback<void()> callback);
  // A message of client/records: Listen<WishHeard>({this, &WishPanel::OnHeard}); the method takes it, or nothing.
  template <IsMessage Message>
  void Listen(Callback<void(const Message&)> callback) {
    subscriptions_.Listen<Message>(std::move(callback));
  }
  template <IsMessage Message>
  void Listen(Callback<void()> callback) {
    subscriptions_.Listen<Message>(WhenHeard(std::move(callback)));
  }
  void Listen(Ref<NetObject> object, NetObject::PropCallback callback);
  void Listen(Ref<NetObject> object, const std::string& record, NetObject::RecordCallback callback);
  void Listen(Ref<NetView> view, NetView::ViewCallback callback);
  // What a screen shows most: one property, or a record by its name, and how many of a thing there are. The same method
  // shows it at first, and again at the end of a frame in which it has changed:
  //
  //   void OnStart() override { ShowPrice(); }
  //   void Register() override {
  //     Listen(player, prop::Level, {this, &ForgePanel::ShowPrice});
  //     Listen(VIEW_ID_EQUIP_BAG, ironOre, {this, &ForgePanel::ShowPrice});
  //     Listen(VIEW_ID_EQUIP_BAG, {this, &ForgePanel::ShowPrice});  // of any thing, where the player chooses which
  //   }
  //   void ShowPrice() { ... CountOf(ironOre) ... }
  void Listen(Ref<NetObject> object, const std::string& property, Callback<void()> callback);
  void Listen(E_VIEW_ID_DEF view, int configId, Callback<void()> callback);
  void Listen(E_VIEW_ID_DEF view, Callback<void()> callback) { Listen(view, 0, std::move(callback)); }
  // Any change of a record of client/records: Listen<Titles>(player, {this, &TitlePanel::ShowTitles}). Who has to know
  // which row and column takes them as arguments.
  template <class Record>
  void Listen(Ref<NetObject> object, Callback<void()> callback) {
    shows_.push_back(callback);
    subscriptions_.Listen<Record>(std::move(object), WhenHeard(std::move(callback)));
  }
  template <class Record>
  void Listen(Ref<NetObject> object, NetObject::RecordCallback callback) {
    Listen(std::move(object), Record::Record, std::move(callback));
  }

  // Widgets that follow an object by themselves, from now to the end of the panel. Values are written as
  // BoundValue says: BindingPropsToText(ui.power, player, "{0}/{1}", {"@Power", "100"}).
  void BindingPropsToText(
      WidgetOf<Text> text, Ref<NetObject> object, const std::string& format, const std::vector<std::string>& values);
  // lasting
  void BindingPropToSlider(WidgetOf<Slider> slider, Ref<NetObject> object, float scale, const std::string& value);
  void BindingRecordToView(Ref<LoopScrollView> list, Ref<NetObject> object, const std::string& record,
      RecordBindingCallback fill, int maxRow = 0);
  void UnBindingRecordToView(const Ref<NetObject>& object, std::string_view record);

 private:
  void OnDestroy() final { UIDestroy(); }
  Callback<void()> WhenHeard(Callback<void()> callback);
  void EndRegistration();

  Ref<QuickVarList> data_;
  void SetHelpButton();
  void OnHelpClick(int, Ref<Node> button);

  Subscriptions subscriptions_;
  std::vector<Callback<void()>> shows_;  // what Listen calls
  std::vector<Ref<PropertyBinding>> propertyBindings_;
  std::vector<Ref<RecordBinding>> recordBindings_;
  int openings_ = 0;
  bool destroyed_ = false;
};
