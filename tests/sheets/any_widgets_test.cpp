#include "tests/sheets/sheet_bundle.h"

#include "ui/lists/loop_view_pool.h"

// Classes with all kinds of widgets and many names. The packer must be able to arrange a screen for each of them.
namespace {
constexpr std::string_view kinds[] = {"Rect", "Image", "SImage", "RawImage", "SRawImage", "Text", "UGUIRichText",
    "InputField", "Toggle", "Slider", "Dropdown", "ScrollRect", "LoopViewPool", "LoopVerticalScrollView",
    "LoopHorizontalScrollView", "TriggerListener", "TriggerListenerGroup", "SimpleTween", "CanvasGroup"};
constexpr std::string_view names[] = {"title", "m_name", "content", "tips", "level", "count", "gold_value", "costValue",
    "icon", "frame", "item_bg", "photobg", "bgImage", "star", "rankLevel", "select", "lockTrans", "rise", "redPoint",
    "prompt_tween", "rewardList", "needItem", "modelView", "effect", "taskContent", "closeBtn", "tab_1", "m_loginbtn",
    "plusBtn", "minusBtn", "deleteBtn", "expSlider", "m_WorldToggle", "mask", "m_mainView", "x",
    // nodes of the arranged parts have these names, too
    "Spine", "Paper", "Text", "Tabs", "View", "Bar", "Fill", "On"};

// Widgets of one kind with all names, or of all kinds with one name. The packer doesn't pack these classes with the
// game.
template <class Base, int N>
struct Anything : Base {
  Anything() {
    if (!Members::listing) return;
    auto add = [](std::string_view name, std::string_view kind) {
      static auto& texts = *new std::set<std::string>;
      Members::listing->widgets.push_back(
          {*texts.insert(std::string(name) + (N < std::size(kinds) ? "" : "_" + std::string(kind))).first, kind});
    };
    if constexpr (N < int(std::size(kinds)))
      for (std::string_view name : names) add(name, kinds[N]);
    else
      for (std::string_view kind : kinds) add(names[N - std::size(kinds)], kind);
  }
};
template <class Base, int N>
std::string Add(const std::string& name) {
  static const std::string known = name + std::to_string(N);
  using Class = Anything<Base, N>;
  AddClass({known, &typeid(Class), &typeid(Class), sizeof(Class), [](void* place) -> Object* {
    return place ? ::new (place) Class : new Class;
  }, [](const Object& object) { return dynamic_cast<const Class*>(&object) != nullptr; }});
  return known;
}
template <class Base, size_t... N>
std::vector<std::string> AddAll(const std::string& name, std::index_sequence<N...>) {
  return {Add<Base, int(N)>(name)...};
}
constexpr auto all = std::make_index_sequence<std::size(kinds) + std::size(names)>();
const std::vector<std::string> panels = AddAll<UIBase>("AnythingPanel", all);
}  // namespace

TEST(ArrangedSheets, HoldWhateverAClassDeclares) {
  for (const std::string& panel : panels) EXPECT_EQ(MistakesIn(panel, ""), "") << panel;
}
