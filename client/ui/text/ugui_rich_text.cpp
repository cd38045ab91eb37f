#include "ui/text/ugui_rich_text.h"

#include "base/text.h"
#include "platform/scene/scene.h"
#include "ui/text/emoji_table.h"

REGISTER(UGUIRichText);

// ---- the table of emoji

namespace {
struct EmojiTable {
  int run = 0;  // the game run that loaded it; the next run loads it again
  bool loaded = false;
  std::map<std::string, EmojiInfo, std::less<>> byCode;
};
}  // namespace

static EmojiTable& EmojiIndex() {
  static EmojiTable table;
  if (table.run != Scene::Run()) table = {.run = Scene::Run()};
  return table;
}

static constexpr size_t codeLength = 4;
static bool BeginsWithCode(std::string_view text) {
  return text.size() >= codeLength && text[0] == '.' && text[codeLength - 1] == '.';
}

// The first line has the column names. Columns are separated by tabs: 1 is the code, 3 to 5 are x, y and size.
void LoadEmoji(const TextAsset& asset) {
  EmojiTable& table = EmojiIndex();
  if (std::exchange(table.loaded, true)) return;
  std::vector<std::string_view> lines = Split(asset.text, '\n');
  for (size_t i = 1; i < lines.size(); ++i) {
    if (Trim(lines[i]).empty()) continue;
    std::vector<std::string_view> fields = Split(lines[i], '\t');
    EmojiInfo info;
    if (fields.size() >= 6)
      info = {float(ParseDouble(fields[3])), float(ParseDouble(fields[4])), float(ParseDouble(fields[5]))};
    const bool isCode = info.size > 0 && fields[1].size() == codeLength && BeginsWithCode(fields[1]);
    if (!isCode || !table.byCode.emplace(fields[1], info).second)
      LogError(Format("emoji table {0}, line {1}: wants a new code, x, y and size", {asset.name, int(i) + 1}));
  }
}

const EmojiInfo* UGUIRichText::FindEmoji(std::string_view source, size_t at) {
  auto& byCode = EmojiIndex().byCode;
  if (!BeginsWithCode(source.substr(at))) return nullptr;
  auto found = byCode.find(source.substr(at, codeLength));
  return found == byCode.end() ? nullptr : &found->second;
}

// ---- links

// Reads the attributes of "<href color=7FFF00FF content=3,42". Returns none if one is missing or empty.
static std::optional<LinkText::RHref> GetHref(std::string_view tag) {
  LinkText::RHref link;
  for (std::string_view word : Split(tag, ' ')) {
    if (word.starts_with("color=") && word.size() > 6) link.color = word.substr(6);
    if (word.starts_with("content=") && word.size() > 8) link.content = word.substr(8);
  }
  if (link.color.empty() || link.content.empty()) return std::nullopt;
  return link;
}

// Skips the beginning or end of a link. Returns false if there is none at `at`.
bool UGUIRichText::ParseSymbol(std::string_view source, size_t& at, int letter) {
  std::string_view rest = source.substr(at);
  if (rest.starts_with("</href>")) {
    if (!hrefList_.empty()) hrefList_.back().end = letter;
    at += 7;
    return true;
  }
  if (!rest.starts_with("<href ") || rest.size() < 7) return false;
  size_t end = rest.find('>');
  if (end == rest.npos) {  // the message was cut off inside the tag; hide the rest
    at = source.size();
    return true;
  }
  std::optional<RHref> link = GetHref(rest.substr(6, end - 6));
  if (!link) return false;
  link->first = letter;
  hrefList_.push_back(*link);
  at += end + 1;
  return true;
}

std::string UGUIRichText::Read(std::string_view source) {
  if (m_emojiTextAsset) LoadEmoji(*m_emojiTextAsset);
  emojiDic_.clear();
  const std::string place = Format(quadpix, {fontSize + 2});
  std::string shown;
  int letter = 0;
  auto add = [&](std::string_view part) {
    shown += part;
    letter += CharCount(part);
  };
  for (size_t at = 0; at < source.size();) {
    if (source[at] == '<' && ParseSymbol(source, at, letter)) continue;
    if (const EmojiInfo* emoji = FindEmoji(source, at)) {
      emojiDic_[letter] = *emoji;
      add(place);
      at += codeLength;
      continue;
    }
    size_t first = at;
    NextCharacter(source, at);
    add(source.substr(first, at - first));
  }
  return shown;
}

// ---- size and drawing

Vec2 UGUIRichText::PreferredSize() {
  Vec2 size = Text::PreferredSize();
  return {std::min(size.x, maxPreferredWidth.Get()), size.y};
}

float UGUIRichText::GetStringLen(std::string_view text) {
  TextLayout layout;
  layout.Set(text, Settings());
  return layout.Width() / PixelsPerUnit();
}

void UGUIRichText::Build(GraphicMesh& mesh) {
  LinkText::Build(mesh);
  const TextLayout& layout = Arranged();
  for (auto& [letter, emoji] : emojiDic_) {
    if (!layout.IsPicture(letter)) continue;  // the text is cut off before it
    mesh.Use(emojiSheet);
    std::array<TextLayout::Corner, 4> quad = layout.Quad(letter);
    float edge = emoji.size / 64;  // half a pixel of a 32-pixel picture, so that its neighbours don't show at the edges
    float low = edge, high = emoji.size - edge;
    const Vec2 corners[] = {{low, low}, {high, low}, {high, high}, {low, high}};
    for (size_t i = 0; i < 4; ++i) {
      quad[i].at /= mesh.pixelsPerUnit;
      quad[i].uv = Vec2(emoji.x, emoji.y) + corners[i];
      quad[i].color |= 0xFFFFFF;  // keeps the emoji's own colours
    }
    mesh.AddQuad(quad);
  }
}
