#include "devtools/check/complaints.h"

#include <regex>
#include <set>

#include "base/text.h"
#include "core/texts/language.h"
#include "devtools/check/comes_by_itself.h"
#include "devtools/check/exceptions.h"
#include "devtools/check/grounds.h"
#include "devtools/check/seen_texts.h"
#include "entity/plates/ui_follow_target.h"
#include "figures/ui_model.h"
#include "platform/text/input_field.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/describe.h"
#include "platform/widgets/layout_groups.h"
#include "platform/widgets/scroll_rect.h"
#include "platform/widgets/selectable.h"
#include "platform/widgets/slider.h"
#include "ui/look/book_frame.h"
#include "ui/look/pulled_row.h"
#include "ui/panels/ui_base.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/areas.h"

namespace {
constexpr float thumb = 100, thumbInGrids = 70, smallestText = 32, slack = 6, blank = 5;  // in canvas units

class Judge {
 public:
  explicit Judge(const Ref<Node>& panel) : panel_(panel), canvas_(Canvas::Of(*panel)), unit_(canvas_->PixelsPerUnit()) {
    const Vec2 pixels = canvas_->GetCamera()->PixelSize();
    screen_ = {0, 0, pixels.x, pixels.y};
  }

  std::vector<std::string> All() {
    for (const WidgetNote& widget : DescribeWidgets(panel_)) {
      if (IsClear(*widget.node)) continue;
      Ref<Selectable> button = widget.node->Get<Selectable>();
      if (button && button->interactable) Press(widget);
      if (Ref<PictureByName> picture = widget.node->Get<PictureByName>()) Look(*picture);
    }
    texts_ = SeenTexts([this](const Text& text) { return text.node->IsBelow(panel_.get()); });
    for (const SeenText& text : texts_) Read(text);
    for (size_t i = 0; i < texts_.size(); ++i)
      for (size_t k = 0; k < i; ++k) Compare(texts_[i], texts_[k]);
    for (const Ref<ScrollRect>& list : panel_->GetAllBelow<ScrollRect>(false))
      if (list->IsRunning() && list->node->GetRect()->Area().height < blank)
        Say(Ref<Node>(list->node), "",
            "has no height, so its content is invisible. Add a height in its sheet, such as height=400");
    LookForOverhangs();
    LookUnderPoints(panel_);
    std::erase_if(found_, [this](const std::string& complaint) { return IsMeant(panel_->name, complaint); });
    return std::move(found_);
  }

 private:
  std::string NameOf(const Ref<Node>& node) const {
    std::string path;
    for (Ref<Node> at = node; at && at != panel_; at = at->Parent())
      if (!at->name.empty()) path = at->name + (path.empty() ? "" : "/") + path;
    return path.empty() ? panel_->name : path;
  }
  void Say(const Ref<Node>& node, const std::string& text, const std::string& what) {
    const std::string shown = CharCount(text) > 30 ? SubText(text, 0, 30) + "…" : text;
    if (told_.emplace(NameOf(node), what).second)
      found_.push_back(NameOf(node) + (shown.empty() ? " " : " \"" + shown + "\" ") + what);
  }
  bool Leaves(const Box2& area, const Box2& frame) const {
    const float room = slack * unit_;
    return area.x < frame.x - room || area.y < frame.y - room || area.Right() > frame.Right() + room ||
        area.Top() > frame.Top() + room;
  }

  bool IsGroundOfAll(const Box2& area) const {
    return area.width * area.height > 0.5f * screen_.width * screen_.height;
  }
  // Returns true for a cover that is only there for a moment and has its own background. On other screens, only panels
  // that open by themselves count.
  bool IsLeafOver(const Ref<Node>& cover, const Ref<Node>& node) const {
    if (!cover->IsBelow(panel_.get())) {
      if (cover->GetAbove<UIFollowTarget>()) return true;  // a speech bubble
      const Ref<UIBase> other = cover->GetAbove<UIBase>();
      return other && ComesByItself(other->uiName);
    }
    const auto goesByAnyTap = [&](const Ref<Node>& at) {  // an open dropdown list closes with a tap anywhere
      return IsGroundOfAll(ScreenArea(*at->GetRect())) && Pointers::Receiver(at, PointerKind::Click) == at;
    };
    for (Ref<Node> at = cover; at && at != panel_ && !node->IsBelow(at.get()); at = at->Parent())
      if (Grounds::LiesOnPages(*at) || goesByAnyTap(at)) return true;
    return false;
  }

  // ---- buttons

  bool IsReached(const Ref<Node>& button, Vec2 place) const {
    const Ref<Node> met = Pointers::At(place);
    if (!met) return false;
    return met->IsBelow(button.get()) || Pointers::Receiver(met, PointerKind::Click) == button ||
        IsLeafOver(met, button);
  }
  // Returns true if the button has neither text nor picture.
  static bool IsBlank(const Node& button) {
    const auto texts = button.GetAllBelow<Text>(false);
    const auto isEmpty = [](const Ref<Text>& text) { return text->Caption().empty(); };
    const auto isSign = [&](const Ref<Image>& image) {
      return image->node != &button && !Grounds::SpriteOf(*image->node).empty();
    };
    return !texts.empty() && std::ranges::all_of(texts, isEmpty) &&
        std::ranges::none_of(button.GetAllBelow<Image>(false), isSign);
  }
  void Press(const WidgetNote& button) {
    const Box2 whole = ScreenArea(*button.node->GetRect());
    if (button.node->Get<Scrollbar>()) return;  // players drag the list itself
    const Ref<Node> around = button.node->Parent();
    const bool moves =
        Pointers::Receiver(around, PointerKind::Drag) || Pointers::Receiver(around, PointerKind::EndDrag);
    const bool isCut = button.area.width < whole.width - 1 || button.area.height < whole.height - 1;
    if (moves && isCut) return;  // it can be scrolled into view
    if (IsBlank(*button.node)) return Say(button.node, "", "is a button without text or picture");
    if (Leaves(whole, screen_)) return Say(button.node, button.text, "leaves the screen");
    if (!button.obstacle.empty()) {
      if (Ref<Node> cover = Pointers::At(button.Middle()); cover && IsLeafOver(cover, button.node)) return;
      if (IsGroundOfAll(whole))  // the background around a dialog closes it
        for (Vec2 at : {Vec2(0.1f, 0.1f), {0.9f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.9f}})
          if (IsReached(button.node, Vec2(whole.x, whole.y) + at * Vec2(whole.width, whole.height))) return;
      return Say(button.node, button.text, "is " + button.obstacle);
    }
    // the last row of a list may lie at its edge
    const float least = button.node->GetAbove<GridLayout>() ? thumbInGrids : moves ? thumb - 2 * slack : thumb;
    // it may be the last thing in its row
    const Vec2 middle = button.Middle(), words(button.area.x + button.area.width / 4, middle.y);
    for (bool across : {true, false}) {
      const Vec2 way = Vec2(across, !across) * (least / 2 - 1) * unit_;
      auto hasRoom = [&](Vec2 at) { return IsReached(button.node, at - way) && IsReached(button.node, at + way); };
      if (hasRoom(middle) || hasRoom(words)) continue;
      const Ref<Node> beside = Pointers::At(IsReached(button.node, middle - way) ? middle + way : middle - way);
      Say(button.node, button.text,
          Format("is less than {0} units {1}", {int(least), across ? "wide" : "high"}) +
              (beside ? ", beside " + NameOf(beside) : ""));
    }
  }

  // ---- pictures

  void Look(const PictureByName& picture) {
    if (!picture.Name().empty() && IconManager::GetBundlePath(picture.Name()).empty())
      Say(Ref<Node>(picture.node), "", "shows the picture \"" + picture.Name() + "\", which does not exist");
  }

  // ---- texts

  // Returns the key of a text that is shown instead of its words.
  static std::string KeyIn(const std::string& caption) {
    static const std::regex likeKeys("[a-z][a-z0-9]*(_[a-zA-Z0-9]+){2,}"), words("[a-zA-Z0-9]+(_[a-zA-Z0-9]+)+");
    if (caption.find('_') == caption.npos) return "";
    if (std::regex_match(caption, likeKeys)) return caption;
    for (std::sregex_iterator word(caption.begin(), caption.end(), words), end; word != end; ++word)
      if (!GameItemUtil::GetLanguage(word->str()).empty()) return word->str();
    return "";
  }
  // Returns the list or row around a node that players can scroll.
  static Ref<Node> ScrolledAround(Ref<Node> node) {
    for (; node; node = node->Parent())
      if (const Ref<PulledRow> row = node->Get<PulledRow>(); node->Get<ScrollRect>() || (row && row->IsPulled())) break;
    return node;
  }
  void Read(const SeenText& seen) {
    static const std::regex rawItem("\\{[0-9]+(:[^}]*)?\\}"), longNumber("[0-9]\\.[0-9]{6}");
    const Ref<Text>& text = seen.text;
    const Ref<Node> node(text->node);
    const std::string caption = text->Caption();
    // empty, or it can be scrolled into view
    const Ref<Node> view = ScrolledAround(node);
    if (seen.letters.empty() && (!seen.hidden || view)) return;
    const bool isTyped = bool(text.As<InputField>());
    const std::string key = isTyped ? "" : KeyIn(caption);
    if (!key.empty())
      Say(node, caption, key == caption ? "is the key of a text" : "contains the key of a text, " + key);
    if (!isTyped && std::regex_search(caption, rawItem)) Say(node, caption, "has a placeholder that nothing fills");
    if (!isTyped && std::regex_search(caption, longNumber))
      Say(node, caption, "has too many decimals. Format(\"{0:F1}\", {share}) shows one");
    if (text->Arranged().IsCut()) Say(node, caption, "is cut off, because it has too little room");

    const Vec2 up = Vec2(Vec3(node->WorldMatrix()[1])) / Vec2(Vec3(canvas_->Outermost()->node->WorldMatrix()[1])).y;
    const float size = text->fontSize * text->Arranged().Shrunk() * glm::length(up);
    if (size < smallestText - 0.5f) Say(node, caption, Format("is only {0} units high", {int(size + 0.5f)}));

    if (seen.cover && seen.cover->IsBelow(panel_.get()) && seen.hidden * 5 > int(seen.letters.size())) {
      if ((!view || seen.cover->IsBelow(view.get())) && !IsLeafOver(seen.cover, node))
        Say(node, caption, "lies under " + NameOf(seen.cover));
      // labels of characters may leave the screen with them
    } else if (!seen.cover && seen.hidden && !view && !node->GetAbove<UIFollowTarget>()) {
      Say(node, caption, "is cut off at an edge");
    } else if (Ref<Node> frame = FrameOf(node);
        frame && !isTyped && !seen.letters.empty() && Leaves(seen.Around(), ScreenArea(*frame->GetRect()))) {
      Say(node, caption, "doesn't fit into " + NameOf(frame));
    }
    if (Ref<Slider> bar = node->GetAbove<Slider>(); bar && !seen.letters.empty()) {
      const Box2 letters = seen.Around(), around = ScreenArea(*bar->node->GetRect());
      const bool isInside = around.Contains({letters.x + letters.width / 2, letters.y + letters.height / 2});
      if (isInside && (letters.y < around.y || letters.Top() > around.Top()))
        Say(node, caption, "is higher than its bar");
    }
    if (Ref<BookFrame> book = node->GetAbove<BookFrame>(); book && book->tabs && node->IsBelow(book->tabs.get()))
      if (seen.Around().Right() > ScreenArea(*book->paper->GetRect()).x - slack * unit_)
        Say(node, caption, "reaches from its tab into the page");
  }

  // Returns the nearest picture around a text, such as a button's background.
  Ref<Node> FrameOf(const Ref<Node>& text) const {
    const Box2 own = ScreenArea(*text->GetRect());
    for (Ref<Node> at = text; at && at != panel_->Parent() && !at->Get<ScrollRect>(); at = at->Parent())
      if (Ref<Image> ground = at->Get<Image>(); ground && ground->IsRunning() && ground->color->a > 0 && at->GetRect())
        if (ScreenArea(*at->GetRect()).Contains({own.x + own.width / 2, own.y + own.height / 2})) return at;
    return nullptr;
  }

  // ---- widgets outside their background, or outside the screen

  void LookForOverhangs() {
    const Grounds grounds(panel_, unit_);
    std::set<const Node*> told;
    for (const Ref<Canvas>& canvas : Canvases::Shown())
      for (const CanvasDrawing::Item& item : canvas->Drawing().items) {
        if (!item.graphic || !item.graphic->node->IsBelow(panel_.get())) continue;
        if (!IsPicture(*item.graphic, item.scope.opacity)) continue;
        const Ref<Node> node(item.graphic->node);
        bool isKnown = false;
        for (Ref<Node> at = node; at && at != panel_; at = at->Parent()) isKnown |= told.contains(at.get());
        if (!isKnown && HangsOut(grounds, node, "", ScreenArea(*node->GetRect()))) told.insert(node.get());
      }
    for (const SeenText& text : texts_)
      if (!text.letters.empty() && !text.text->node->GetAbove<UIFollowTarget>()) {
        const Ref<Node> node(text.text->node);
        const std::string caption = text.text->Caption();
        if (HangsOut(grounds, node, caption, text.Around()) || text.text.As<InputField>()) continue;
        if (Ref<Node> ground = grounds.FilledBy(node, text.Around()))
          Say(node, caption, "touches the edge of " + NameOf(ground));
      }
  }
  // Returns true if the picture must stay inside its background. Excluded are shadows and red points, which are on
  // edges, characters, which may be higher, and everything that follows the world or a finger.
  static bool IsPicture(Graphic& graphic, float opacity) {
    static const std::set<std::string> onEdges{
        "", "clear", "shade", "dot", "badge", "binding", "stitch", "cloth", "weave", "slip"};
    constexpr float pale = 0.1f;
    const Node& node = *graphic.node;
    const bool isImage = dynamic_cast<Image*>(&graphic);
    if (opacity * graphic.color->a < pale || (!isImage && !dynamic_cast<RawImage*>(&graphic))) return false;
    if (isImage && onEdges.contains(Grounds::SpriteOf(node))) return false;
    if (node.Get<UIModel>() || node.GetAbove<UIFollowTarget>()) return false;
    for (const Node* at = &node; at; at = at->Parent().get())
      if (at->name == "redPoint" || IsCross(*at)) return false;
    return true;
  }
  static bool IsCross(const Node& node) {  // the close button, on the corner of a dialog
    return std::ranges::any_of(
        node.Children(), [](const Ref<Node>& child) { return Grounds::SpriteOf(*child) == "sign_cross"; });
  }
  bool HangsOut(const Grounds& grounds, const Ref<Node>& node, const std::string& text, const Box2& whole) {
    Box2 area = whole;
    for (Ref<Node> above = node->Parent(); above; above = above->Parent())
      if (Ref<RectMask> mask = above->Get<RectMask>(); mask && mask->IsRunning())
        area = Common(area, ScreenArea(*above->GetRect()));
    if (area.width <= 1 || area.height <= 1 || IsGroundOfAll(area)) return false;
    const bool isOffScreen = Leaves(area, screen_);
    const Ref<Node> ground = isOffScreen ? nullptr : grounds.LeftBy(node, area);
    if (!isOffScreen && !ground) return false;
    const std::string what = isOffScreen ? "hangs off the screen" : "hangs out of " + NameOf(ground);
    Say(node, text, what + By(area, isOffScreen ? screen_ : ScreenArea(*ground->GetRect())));
    return true;
  }
  // Returns the largest distance outside the frame, and its side.
  std::string By(const Box2& area, const Box2& frame) const {
    const std::pair<const char*, float> sides[] = {{"at the left", frame.x - area.x},
        {"at the right", area.Right() - frame.Right()}, {"below", frame.y - area.y},
        {"above", area.Top() - frame.Top()}};
    const auto most = std::ranges::max_element(sides, {}, [](auto& side) { return side.second; });
    return Format(", by {0} units {1}", {int(most->second / unit_), most->first});
  }

  // Red points are on the corners of buttons and rows. They must not cover letters, even if they aren't shown now. The
  // same is true for locks.
  void LookUnderPoints(const Ref<Node>& node) {
    constexpr float touched = 0.12f;  // the part of a letter
    const bool isLock = Grounds::SpriteOf(*node) == "locked";
    if (node->GetRect() && (isLock || node->name == "redPoint")) {
      const Ref<Node> owner = isLock && node->Parent()->name == "locked" ? node->Parent()->Parent() : node->Parent();
      const Box2 point = ScreenArea(*node->GetRect());
      for (const SeenText& text : texts_)
        for (const Box2& letter : text.text->node->IsBelow(owner.get()) ? text.letters : std::vector<Box2>())
          if (const Box2 both = Common(letter, point);
              both.width > 0 && both.height > 0 && both.width * both.height > touched * letter.width * letter.height)
            Say(Ref<Node>(text.text->node), text.text->Caption(), "lies under " + NameOf(node));
      return;
    }
    for (const Ref<Node>& child : node->Children())
      if (child->IsActiveSelf() || child->name == "redPoint") LookUnderPoints(child);
  }

  void Compare(const SeenText& upper, const SeenText& lower) {
    const Box2 own = upper.Around(), other = lower.Around(), common = Common(own, other);
    if (common.width <= 0 || common.height <= 0) return;
    int met = 0;
    for (const Box2& letter : upper.letters)
      met += std::ranges::any_of(lower.letters, [&](const Box2& other) {
        const Box2 both = Common(letter, other);
        return both.width * both.height > 0.25f * std::min(letter.width * letter.height, other.width * other.height);
      });
    if (met > 0) Say(Ref<Node>(upper.text->node), upper.text->Caption(), "lies on \"" + lower.text->Caption() + "\"");
  }

  const Ref<Node> panel_;
  const Ref<Canvas> canvas_;
  const float unit_;  // in pixels
  Box2 screen_;
  std::vector<SeenText> texts_;
  // Reported once, because all cells of a list have the same faults.
  std::set<std::pair<std::string, std::string>> told_;
  std::vector<std::string> found_;
};
}  // namespace

std::vector<std::string> Complaints(const Ref<Node>& panel) { return Judge(panel).All(); }

bool IsUnseen(const Ref<Node>& panel) {
  const std::vector<WidgetNote> widgets = DescribeWidgets(panel);
  return !widgets.empty() &&
      std::ranges::all_of(widgets, [](const WidgetNote& widget) { return IsClear(*widget.node); });
}

bool PicturesHaveCome() {
  for (const Ref<Canvas>& canvas : Canvases::Shown()) {
    for (const Ref<UIModel>& figure : canvas->node->GetAllBelow<UIModel>(false)) {
      const Ref<RawImage> picture = figure->node->Get<RawImage>();
      if (figure->modelEntity() && picture && !picture->texture) return false;
    }
    for (const Ref<PictureByName>& picture : canvas->node->GetAllBelow<PictureByName>(false)) {
      if (picture->Name().empty() || IconManager::GetBundlePath(picture->Name()).empty()) continue;
      const Ref<Image> image = picture->node->Get<Image>();
      const Ref<RawImage> raw = picture->node->Get<RawImage>();
      const Ref<Asset> shown = image ? Ref<Asset>(image->sprite.Get()) : raw ? Ref<Asset>(raw->texture.Get()) : nullptr;
      if ((image || raw) && (!shown || shown->name != picture->Name())) return false;
    }
  }
  return true;
}
