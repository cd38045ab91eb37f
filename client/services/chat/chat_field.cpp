/*
 * Replaces face codes and item or place tokens in the input field by what the reader will see,
 * while the text itself stays as typed. FindSigns reports which characters to replace and by what;
 * BuildSign then draws each sign into the room it got, as a picture or as an underline.
 */
#include "services/chat/chat_field.h"

#include "base/text.h"
#include "platform/draw/mesh.h"
#include "services/chat/chat_markup.h"
#include "ui/text/emoji_table.h"
#include "ui/text/ugui_rich_text.h"

REGISTER(ChatField);

static constexpr size_t faceCode = 4;  // bytes
static constexpr const char* roomForFace = "\u3000";  // as wide as high

// The scan counts bytes, but signs count characters. In "a.61.b" the face covers characters 1 to
// 5, the end excluded. "¥cit_20210001¥" is 16 bytes in UTF-8, but 14 characters. `add` returns the
// end in bytes, where the scan goes on.
std::vector<TextSign> ChatField::FindSigns(const std::string& written) const {
  if (faceCodes) LoadEmoji(*faceCodes);
  std::vector<TextSign> signs;
  auto add = [&](size_t first, size_t end, std::string shown) {
    const int before = CharCount(std::string_view(written).substr(0, first));
    signs.push_back(
        {before, before + CharCount(std::string_view(written).substr(first, end - first)), std::move(shown)});
    return end;
  };
  for (size_t at = 0; at < written.size();) {
    if (UGUIRichText::FindEmoji(written, at)) {
      at = add(at, at + faceCode, roomForFace);
      continue;
    }
    const size_t length = ChatMarkup::yen.size();
    const size_t end =
        written.compare(at, length, ChatMarkup::yen) == 0 ? written.find(ChatMarkup::yen, at + length) : written.npos;
    const std::string name =
        end == written.npos ? "" : ChatMarkup::NameOf(std::string_view(written).substr(at + length, end - at - length));
    // Without a name, the text stays as typed. NextCharacter steps over a whole character, so that
    // the scan doesn't continue in the middle of one.
    if (name.empty()) NextCharacter(written, at);
    else at = add(at, end + length, name);
  }
  return signs;
}

void ChatField::BuildSign(GraphicMesh& mesh, const std::string& written, const Box2& room) {
  const uint32_t white = 0xFFFFFFFF;
  const EmojiInfo* face = UGUIRichText::FindEmoji(written, 0);
  if (!face) {  // a name is underlined, as it will be
    mesh.Use(nullptr);
    // At font size 20 the line starts 11 below the middle and is 2 thick.
    const float low = room.y + room.height / 2 - fontSize * 0.55f, high = low + 2;
    const uint32_t ink = PackColor(color);
    return mesh.AddQuad({{{{room.x, high}, {0, 0}, ink}, {{room.Right(), high}, {0, 0}, ink},
        {{room.Right(), low}, {0, 0}, ink}, {{room.x, low}, {0, 0}, ink}}});
  }
  // The square takes its side from the width: a room 28 wide and 40 high leaves 6 free above and
  // below. The inset of 1/64 keeps filtering from mixing in neighbouring faces.
  const float half = room.width / 2, edge = face->size / 64;
  const Vec2 middle(room.x + half, room.y + room.height / 2), low = Vec2(face->x, face->y) + edge,
                                                              high = Vec2(face->x, face->y) + face->size - edge;
  mesh.Use(faces);
  mesh.AddQuad({{{{middle.x - half, middle.y + half}, {low.x, high.y}, white},
      {{middle.x + half, middle.y + half}, high, white}, {{middle.x + half, middle.y - half}, {high.x, low.y}, white},
      {{middle.x - half, middle.y - half}, low, white}}});
}
