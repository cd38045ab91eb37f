#pragma once  // To have a field for a line that others will read, with faces, things and places in it: ChatField, the part talk_field
#include "platform/assets/kinds.h"
#include "platform/text/input_field.h"

// The field in which a line of a talk is written. Its text holds what will be sent, such as ".61." for a face and
// "¥cit_20210001¥" for a thing; the player sees the face and the name, and removes each at one stroke.
class ChatField : public InputField {
 public:
  FIELD(Ref<TextAsset>, faceCodes);  // see UGUIRichText
  FIELD(Ref<Texture>, faces);

 protected:
  std::vector<TextSign> FindSigns(const std::string& written) const override;
  void BuildSign(GraphicMesh& mesh, const std::string& written, const Box2& room) override;
};
