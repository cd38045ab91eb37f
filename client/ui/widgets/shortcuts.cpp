/*
 * Fills widgets for panels and cells, makes nodes into buttons, and finds out from a pressed node
 * which entry it belongs to. Parameters arrive as WidgetOf, which may be empty, so the functions
 * test it before they touch the widget. Several text functions go through Write, which turns off a
 * PlayerLabel on the same node. Grey is kept nowhere but in the material: SetGrey puts it on, and
 * IsGrey reads it back from there.
 */
#include "ui/widgets/shortcuts.h"

#include "core/texts/numbers.h"
#include "platform/text/readable.h"
#include "things/worn_things.h"
#include "ui/bindings/player_label.h"
#include "ui/look/button_face.h"
#include "ui/widgets/named_node.h"

// Also stops a label that follows properties, because it would overwrite the text.
static void Write(WidgetOf<Text>& text, const Variant& value) {
  if (!text) return;
  if (Ref<PlayerLabel> label = text->node->Get<PlayerLabel>()) label->SetEnabled(false);
  text->SetText(value);
}

void SetText(WidgetOf<Text> text, const Variant& value) {
  // An empty value skips Write, so a PlayerLabel on the node stays enabled and can fill the text
  // again.
  if (value.IsEmpty() && text) return text->SetText("");
  Write(text, value);
}
void SetText(WidgetOf<Text> text, int value, bool) {
  if (text) text->SetText(value == 0 ? "0" : GameItemUtil::FormatMoneyToString(value, 1));
}
void SetTextFormat(WidgetOf<Text> text, const std::string& format, const std::vector<Variant>& args) {
  // Without arguments the format is shown as it is, so braces in it stay.
  Write(text, args.empty() ? format : FillFormat(format, args));
}
void SetLanguageTextFormat(WidgetOf<Text> text, std::string_view key, const std::vector<Variant>& args) {
  Write(text, GameItemUtil::FormatStringByLanguage(GameItemUtil::GetLanguage(key), args));
}
void SetTextForColor(WidgetOf<Text> text, const Variant& value, int colorIndex) {
  const std::string color = GameItemUtil::GetLanguage("color_" + std::to_string(colorIndex));
  if (text) text->SetText("<color=" + color + ">" + value.ToString() + "</color>");
}
static void ShowRank(const WidgetOf<Text>& text, int rank, const std::string& format) {
  if (!text) return;
  text->node->SetActive(rank > 0);
  SetActive({text->node->Parent(), "jie_bg"}, rank > 0);  // its background
  // The language text takes the number first; `format` then wraps the finished words, for example
  // in a colour tag.
  const std::string words = rank > 0 ? GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {rank}) : "";
  text->SetText(rank > 0 ? Format(format, {words}) : "");  // an empty text also hides its tag
}
void SetRankNum(WidgetOf<Text> text, int rank) { ShowRank(text, rank, "{0}"); }
void SetEquipRankNum(WidgetOf<Text> text, int rank) { ShowRank(text, rank, "<color=#4D4034FF>{0}</color>"); }
void SetEquipRankNum(WidgetOf<Text> text, int rank, int thing) {
  // A positive `thing` that isn't gear gets rank 0, which hides the text. With `thing` 0 or less
  // the rank is shown unchecked.
  SetEquipRankNum(text, thing > 0 && !GameItemUtil::IsPlayerEquip(thing) ? 0 : rank);
}
void SetCaption(WidgetOf<Node> button, const Variant& value) {
  if (button) SetText(button->GetBelow<Text>(), value);
}
void SetTextColor(WidgetOf<Text> text, Color color) {
  // The text's present colour goes into the result, so a second call starts from what the first
  // one left.
  if (text) text->color = Readable(color, text->color);
}

void SetPhoto(WidgetOf<SImage> image, const std::string& spriteName) {
  if (image) image->SetSpriteName(spriteName);
}
void SetRawPhoto(WidgetOf<SRawImage> image, const std::string& textureName) {
  if (image) image->SetSpriteName(textureName);
}
void SetSlider(WidgetOf<Slider> slider, float value) {
  if (slider) slider->value = value;
}
void SetActive(WidgetOf<Node> node, bool active) {
  if (!node) return;
  node->SetActive(active);
  // A NamedNode can point to another node that belongs to this one; both are switched together.
  if (const Ref<NamedNode> whole = node->Get<NamedNode>(); whole && whole->named) whole->named->SetActive(active);
}

Ref<TriggerListener> ButtonOn(const Ref<Node>& node) {
  if (!node) return nullptr;
  const Ref<TriggerListener> button = node->GetBelow<TriggerListener>();
  return button ? button : TriggerListener::Get(node);
}
void SetButton(WidgetOf<Node> node, PointerKind event, TriggerListener::Action action, const Variant& argument) {
  const Ref<TriggerListener> button = ButtonOn(node);
  if (!button) return;
  // Empty arguments are added too, so positions in triggerArg follow the order of the calls on
  // this button.
  button->triggerArg.push_back(argument);
  button->AddListener(event, std::move(action));
}
void SetTabButton(WidgetOf<Node> node, Callback<void(bool on)> onChange, const Variant& argument) {
  const Ref<TriggerListener> button = ButtonOn(node);
  if (!button) return;
  button->triggerArg.push_back(argument);
  for (PointerKind event : {PointerKind::Select, PointerKind::Deselect})
    button->AddListener(event, {&*button, [onChange, event] { onChange(event == PointerKind::Select); }});
}

static Ref<Material> MakeGrey(float paper) {
  Ref<Material> made = New<Material>("UI/DefaultETC1-Gray");
  // IsGrey recognizes the material by this value; with another one, grey widgets would no longer
  // count as grey.
  made->SetFloat("_Gray", 1);
  made->SetFloat("_Paper", paper);
  return made;
}
// Returns the grey material. Buttons with dark text get the look of disabled ones.
static Ref<Material> GreyLook(const Node& node) {
  // Made once and shared by the grey widgets, so a change to one of these materials would show on
  // each widget that uses it.
  static const Ref<Material> grey = MakeGrey(0), paper = MakeGrey(1);
  const Ref<ButtonFace> face = node.Get<ButtonFace>();
  return face && !IsLight(face->color) ? paper : grey;
}

void SetGrey(WidgetOf<Node> node, bool grey) {
  if (!node) return;
  bool isSeen = false;
  for (auto& component : node->Components()) {
    Ref<Graphic> graphic = component.As<Graphic>();
    // A TouchArea is a Graphic but doesn't count as something seen, so a node with nothing else
    // passes the call on to its children.
    isSeen |= graphic && !graphic.As<TouchArea>();
    // Nodes already in the wanted state are left alone. So clearing grey keeps a special material
    // that isn't grey, while a grey one gives way to the default.
    if (graphic && IsGrey(*graphic) != grey) graphic->material = grey ? GreyLook(*graphic->node) : nullptr;
  }
  if (isSeen) return;
  // Children with their own TriggerListener are skipped together with what is below them, because
  // their grey is a state of their own.
  for (auto& child : node->Children())
    if (!child->Get<TriggerListener>()) SetGrey(child, grey);
}
bool IsGrey(const Graphic& graphic) {
  static const ValueName gray = "_Gray";
  const Ref<Material>& material = graphic.material;
  return material && material->GetFloat(gray) == 1;
}
bool IsGrey(WidgetOf<Node> node) {
  // The first graphic found speaks for the whole node.
  Ref<Graphic> graphic = node ? node->GetBelow<Graphic>() : nullptr;
  return graphic && IsGrey(*graphic);
}

int KeyOf(WidgetOf<Node> node, std::string_view before) {
  for (Ref<Node> at = node; at; at = at->Parent()) {
    const std::string_view name = at->name;
    const size_t begin = name.find(before);
    if (begin == name.npos) continue;
    // With "item_", the name "item_3" leaves "3" and gives 3. If the rest isn't a number, the
    // search goes on with the parent. An empty `before` matches at 0, so the whole name is tried.
    if (const auto key = ToNumber<int>(name.substr(begin + before.size()))) return *key;
  }
  return 0;
}
// Climbs until the parent is the row. The row itself, or a node outside it, runs out of parents
// and gives -1.
int PlaceInRow(WidgetOf<Node> row, Ref<Node> node) {
  while (row && node && node->Parent() != row) node = node->Parent();
  return row && node ? node->SiblingIndex() : -1;
}
