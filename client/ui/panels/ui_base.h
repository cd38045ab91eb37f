#pragma once  // To follow a property, or how many of an item the player has: Listen
// To do more when a panel closes: OnCloseEvent
#include "core/opening.h"
#include "net/net_object_manager.h"
#include "net/subscriptions.h"
#include "ui/bindings/property_binding.h"
#include "ui/bindings/record_binding.h"
#include "ui/widgets/shortcuts.h"

class Canvas;

// Base of all panels. PanelManager finds the class that is registered under the panel's name, and calls these steps:
//
//   Init         once, before all others
//   OnStart      each time the panel is opened, with the arguments in Data()
//   Register     after OnStart; subscribe here with Listen
//   OnUpdate     every frame while it is shown, and OnLateUpdate
//   OnClose      when it is closed; it stays in the cache, and its subscriptions go on
//   UnRegister   before it is opened again, and before Destroy
//   Destroy      once, at the end
//
// Subscriptions made in Register with Listen end with UnRegister. If a step throws, the opening ends there, and the
// caller gets the error.
class UIBase : public Component {
 public:
  using Family = UIBase;
  FIELD(std::string, panelData);  // the manifest text of the panel's template
  FIELD(Refs<TriggerListener>, m_helpButtons);  // each opens its text from the table "commond_help_cfg"

  std::string uiName;
  UILAYER uiLayer = UILAYER::NORMAL;
  int sortingOrder = 0;  // the order of its canvas
  bool nocshape = false;  // true if no class is registered under its name
  bool isOutOfSight = false;  // hidden only by an OutOfSight
  Ref<Canvas> cacheCanvas;  // its own canvas, ordered among those of the other panels

  // The arguments of the latest opening: Given<BuyThing>(), see core/opening.h. Panels that only sheets, tables or
  // servers open need no struct: auto [song] = Given<int>(). If the number of values matters, use Data().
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

  // Opens the panel, or opens it again. The arguments are copied.
  void Refresh(const PooledList& args = {});

  // Called when the player or the panel itself closes it, also by buttons in the sheet. Override them to do more, and
  // call these, too.
  HANDLER(OnCloseEvent);
  HANDLER(OnDestroyEvent);
  virtual void OnCloseEvent() { ClosePanel(node->name); }
  virtual void OnDestroyEvent() { DestroyPanel(node->name); }
  void Close() { OnCloseEvent(); }

  void ClearRenderTexture();  // deletes the pictures of characters made for this panel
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

  // ---- for tests of screens

  // Calls everything that the panel calls when data that it follows has changed. If the panel follows all that it
  // shows, nothing on it changes.
  void ShowAnew() const;
  static inline std::function<void(const UIBase&)> closes;  // called before a visible panel closes

  // ---- for PanelManager

  void UIClose();
  void UIDestroy();

 protected:
  virtual void Init() {}
  virtual void OnStart() {}
  virtual void Register() {}
  virtual void UnRegister() {}  // only needed for what Register did without Listen
  virtual void OnClose() {}
  virtual void Destroy() {}

  template <class Manifest>
  void ReadManifest(Manifest& ui) {
    ::ReadManifest(ui, panelData, *node);
  }

  // Subscriptions for Register. They go on while the panel is hidden, and even when it is closed. If a handler pays,
  // calls the server or opens something, subscribe it only until the panel closes: whileOpen.Listen<PrizesWon>({this,
  // &WishPanel::OnWon}).
  Subscriptions whileOpen_;
  void Listen(GameEventTypes event, GameEventCallback callback);
  void Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback);
  // Ignores the arguments of the event: Listen(GameEventTypes::ActivityStatusChange, {this, &WishPanel::ShowDay}). That
  // event also comes with each new day.
  void Listen(GameEventTypes event, Callback<void()> callback);
  // Subscribes to a message of client/records: Listen<WishHeard>({this, &WishPanel::OnHeard}). The method takes the
  // message, or no argument.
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
  // Follows a property, a record by its name, or how many of an item there are. Call the method yourself to show the
  // first value. It is called again at the end of each frame in which the value has changed:
  //
  //   void OnStart() override { ShowPrice(); }
  //   void Register() override {
  //     Listen(player, prop::Level, {this, &ForgePanel::ShowPrice});
  //     Listen(VIEW_ID_EQUIP_BAG, ironOre, {this, &ForgePanel::ShowPrice});
  //   Listen(VIEW_ID_EQUIP_BAG, {this, &ForgePanel::ShowPrice});  // for any item, if the player chooses which
  //   }
  //   void ShowPrice() { ... CountOf(ironOre) ... }
  void Listen(Ref<NetObject> object, const std::string& property, Callback<void()> callback);
  void Listen(E_VIEW_ID_DEF view, int configId, Callback<void()> callback);
  void Listen(E_VIEW_ID_DEF view, Callback<void()> callback) { Listen(view, 0, std::move(callback)); }
  // Follows all changes of a record of client/records: Listen<Titles>(player, {this, &TitlePanel::ShowTitles}). If the
  // method needs to know the row and column, it takes them as arguments.
  template <class Record>
  void Listen(Ref<NetObject> object, Callback<void()> callback) {
    shows_.push_back(callback);
    subscriptions_.Listen<Record>(std::move(object), WhenHeard(std::move(callback)));
  }
  template <class Record>
  void Listen(Ref<NetObject> object, NetObject::RecordCallback callback) {
    Listen(std::move(object), Record::Record, std::move(callback));
  }

  // Binds widgets to an object until the panel is destroyed; they then update by themselves. BoundValue explains how to
  // write values: BindingPropsToText(ui.power, player, "{0}/{1}", {"@Power", "100"}).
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
  std::vector<Callback<void()>> shows_;  // the callbacks given to Listen that show something
  std::vector<Ref<PropertyBinding>> propertyBindings_;
  std::vector<Ref<RecordBinding>> recordBindings_;
  int openings_ = 0;
  bool destroyed_ = false;
};
