/*
 * Works out which letters of the drawn texts can be seen. SeenTexts goes through the canvases in
 * drawing order, turns each letter into a box in screen pixels and asks CoverOf whether something
 * drawn later hides its middle. The result keeps the boxes of visible letters and counts the
 * others. Around and PlaceOf then turn a result into places on the screen.
 */
#include "devtools/check/seen_texts.h"

#include "base/text.h"
#include "platform/text/input_field.h"
#include "platform/widgets/canvas.h"

Box2 SeenText::Around() const {
  // Without letters the starting limits below would remain and give a huge negative size.
  if (letters.empty()) return {};
  Vec2 low(1e9f), high(-1e9f);
  for (const Box2& box : letters) {
    low = glm::min(low, {box.x, box.y});
    high = glm::max(high, {box.Right(), box.Top()});
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

namespace {
constexpr float pale = 0.1f, dense = 0.7f;  // opacities

// All four corners are projected, so a turned or scaled letter gets the upright box around it.
Box2 BoxOf(const std::array<TextLayout::Corner, 4>& quad, const Text& text, const Camera& camera) {
  Vec2 low(1e9f), high(-1e9f);
  for (const TextLayout::Corner& corner : quad) {
    const Vec2 at(camera.WorldToScreen(text.node->ToWorld(Vec3(corner.at / text.PixelsPerUnit(), 0))));
    low = glm::min(low, at);
    high = glm::max(high, at);
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Returns the first node that covers a place, from all that is drawn after this item of the canvas.
Ref<Node> CoverOf(Vec2 place, std::span<const Ref<Canvas>> canvases, size_t item) {
  for (const Ref<Canvas>& canvas : canvases) {
    const CanvasDrawing& drawing = canvas->Drawing();
    const std::optional<Vec2> point = ScreenToLocal(*canvas->node, place, *canvas->GetCamera());
    for (; point && item < drawing.items.size(); ++item) {
      // A picture covers only if it is more than 70% opaque at this point, so a half transparent
      // shade leaves letters visible. Texts don't count as covers.
      const CanvasDrawing::Item& later = drawing.items[item];
      if (later.graphic && later.around.Contains(*point) && !later.graphic.As<Text>() &&
          drawing.OpacityAt(later, *point) > dense)
        return Ref<Node>(later.graphic->node);
    }
    // The given start applies to the text's own canvas only. Those after it are searched from
    // their first item.
    item = 0;
  }
  return nullptr;
}
}  // namespace

// Counts characters, not bytes. For "Go" in "Let's Go", 6 characters come before and half of 2 is
// added, so letter 7, the "o", is taken. If the words aren't found, the middle of the visible
// letters is returned.
Vec2 SeenText::PlaceOf(std::string_view words) const {
  const std::string_view marked = text->Shown();
  const size_t begin = marked.find(words);
  Box2 box = Around();
  if (begin != marked.npos) {
    const TextLayout& layout = text->Arranged();
    int letter = CharCount(marked.substr(0, begin)) + CharCount(words) / 2;
    while (letter + 1 < layout.LetterCount() && !layout.IsSeen(letter)) ++letter;  // not a space
    box = BoxOf(layout.Quad(letter), *text, *Canvas::Of(*text->node)->GetCamera());
  }
  return {box.x + box.width / 2, box.y + box.height / 2};
}

std::vector<SeenText> SeenTexts(const std::function<bool(const Text&)>& wanted) {
  std::vector<SeenText> seen;
  const std::vector<Ref<Canvas>> canvases = Canvases::Shown();
  for (size_t c = 0; c < canvases.size(); ++c) {
    const Canvas& canvas = *canvases[c];
    const Ref<Camera> camera = canvas.GetCamera();
    const Box2 screen{0, 0, camera->PixelSize().x, camera->PixelSize().y};
    const std::vector<CanvasDrawing::Item>& items = canvas.Drawing().items;
    for (size_t i = 0; i < items.size(); ++i) {
      Ref<Text> text = items[i].graphic.As<Text>();
      // Both opacities are multiplied: 0.3 for the text and 0.3 for its scope make 0.09, which is
      // below the limit.
      if (!text || text->color->a * items[i].scope.opacity < pale || !wanted(*text)) continue;
      SeenText& found = seen.emplace_back();
      found.text = text;
      const TextLayout& layout = text->Arranged();
      const bool isTyped = bool(text.As<InputField>());  // an input field shows as much as fits around the cursor
      for (int letter = 0; letter < layout.LetterCount(); ++letter) {
        if (!layout.IsSeen(letter)) continue;
        Box2 box = BoxOf(layout.Quad(letter), *text, *camera);
        if (isTyped) box = Common(box, ScreenArea(*text->node->GetRect()));
        // Letters beyond the sides of an input field count neither as seen nor as hidden, so a
        // long entry doesn't pass for a covered text.
        if (box.width <= 0) continue;
        const Vec2 middle(box.x + box.width / 2, box.y + box.height / 2);
        const std::optional<Vec2> point = ScreenToLocal(*canvas.node, middle, *camera);
        const Ref<Node> cover = CoverOf(middle, std::span(canvases).subspan(c), i + 1);
        // Later letters replace this, so of several covers the last one found is kept.
        if (cover) found.cover = cover;
        if (cover || !point || !items[i].scope.clip.Contains(*point) || !screen.Contains(middle)) ++found.hidden;
        else found.letters.push_back(box);
      }
    }
  }
  return seen;
}
